import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { EmptyText } from '@/components/feedback/emptyStates';
import { Spinner } from '@/components/feedback/Spinner';
import { useModalState } from '@/components/hooks/hooks';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { CardPage } from '@/components/screen/CardPage';
import { RowSurface } from '@/components/surfaces/RowSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { listenToPendingEmailInvites } from '@/features/account';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';
import { describeInvited } from '../invitations/InviteResult';
import { PendingInviteOptions } from '../invitations/PendingInviteOptions';

/** The addresses that were invited and have not joined yet. */
export function PendingEmailInvitesScreen() {
  const { pin, name } = useAppSelector(getCompany);
  const [emails, setEmails] = useState<string[] | null>(null);
  const [chosen, setChosen] = useState('');
  const [optionsOpen, toggleOptions, setOptionsOpen] = useModalState();

  useEffect(() => listenToPendingEmailInvites(pin, (record) => setEmails(record?.emails ?? [])), [pin]);

  const choose = (email: string) => {
    setChosen(email);
    setOptionsOpen(true);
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
      <PendingInviteOptions email={chosen} visible={optionsOpen} onRequestClose={toggleOptions(false)} />
    </CardPage>
  );
}

const styles = StyleSheet.create({ notice: { alignSelf: 'center', marginVertical: spacing('xxl') } });
