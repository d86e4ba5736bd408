import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { EmptyText } from '@/components/feedback/emptyStates';
import { Spinner } from '@/components/feedback/Spinner';
import { useToast } from '@/components/feedback/toast';
import { useModalState } from '@/components/hooks/hooks';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { OptionsModal } from '@/components/pickers/OptionsModal';
import { CardPage } from '@/components/screen/CardPage';
import { RowSurface } from '@/components/surfaces/RowSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { cancelCompanyEmailInvite, listenToPendingEmailInvites, resendCompanyEmailInvite } from '@/features/account';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';
import { describeInvited } from '../invitations/InviteResult';

const ACTIONS = [
  { text: 'common:resend_email', icon: SvgIds.send, run: resendCompanyEmailInvite, done: 'invite:invitation_sent' },
  {
    text: 'common:cancel_invite',
    icon: SvgIds.close,
    run: cancelCompanyEmailInvite,
    done: 'invite:invitation_canceled',
  },
] as const;
type Action = (typeof ACTIONS)[number];

/** The addresses that were invited and have not joined yet. */
export function PendingEmailInvitesScreen() {
  const toast = useToast();
  const { pin, name } = useAppSelector(getCompany);
  const [emails, setEmails] = useState<string[] | null>(null);
  const [chosen, setChosen] = useState('');
  const [optionsOpen, toggleOptions, setOptionsOpen] = useModalState();
  const [running, setRunning] = useState<Action>();

  useEffect(() => listenToPendingEmailInvites(pin, (record) => setEmails(record?.emails ?? [])), [pin]);

  const choose = (email: string) => {
    setChosen(email);
    setOptionsOpen(true);
  };
  const act = async (action: Action) => {
    if (running) return;
    setRunning(action);
    try {
      await action.run(pin, chosen);
      setOptionsOpen(false);
      toast.show(t(action.done));
    } catch {
      toast.show(t('errors:server'));
    }
    setRunning(undefined);
  };

  return (
    <CardPage>
      {!emails ? (
        <Spinner size="large" style={styles.notice} />
      ) : emails.length === 0 ? (
        <EmptyText svgId={SvgIds.mail} title={t('invite:no_email_invites')} style={styles.notice} />
      ) : (
        <Text style={[AppTheme.textMeta, AppTheme.section, AppTheme.borderLightBottom]}>
          {describeInvited(emails.length, name)}
        </Text>
      )}
      {emails?.map((email, index) => (
        <RowSurface
          key={`${email}-${index}`}
          onPress={() => choose(email)}
          style={[AppTheme.listItem, AppTheme.borderLightBottom]}
        >
          <Text numberOfLines={1} style={[AppTheme.subtitleMedium, AppTheme.flex]}>
            {email}
          </Text>
          <Icon svgId={SvgIds.moreDots} tint={colors.textMeta} />
        </RowSurface>
      ))}
      <OptionsModal
        visible={optionsOpen}
        onRequestClose={toggleOptions(false)}
        closeOnPress={false}
        title={chosen}
        options={ACTIONS.map((action) => ({
          value: action.text,
          text: t(action.text),
          icon: action.icon,
          loading: action === running,
          onPress: () => void act(action),
        }))}
      />
    </CardPage>
  );
}

const styles = StyleSheet.create({ notice: { alignSelf: 'center', marginVertical: spacing('xxl') } });
