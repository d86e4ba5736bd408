import { type Ref, useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import { AppButton, type AppButtonProps } from '@/components/buttons/AppButton';
import { useCombinedRefs } from '@/components/hooks/useCombinedRefs';
import { useWrite } from '@/components/dialogs/useWrite';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { emailInput } from '@/components/inputs/TextInput';
import { RowSurface } from '@/components/surfaces/RowSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, HORIZONTAL_PADDING, iconSize, spacing } from '@/components/theme';
import { isRTL } from '@/components/theme/direction';
import { isValidEmail } from '@/domain/platform/links';
import { inviteCompanyEmails } from '@/features/account';
import { t } from '@/i18n';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';
import { InviteResult, type SentEmails } from './InviteResult';
import { addLabel, collectEmails, createLabel, type Label, takeEmails } from './labels';
import { LabelSearch, type LabelSearchHandle } from './LabelSearch';
import { useInviteReport } from './useInviteReport';

interface EmailInviteProps {
  /** It stands in another screen, and so shows a title of its own. */
  disableNavigation?: boolean;
  onViewPendingEmailInvites: () => void;
  /** Where the invitation was started; told to the analytics. */
  placement?: string;
  fieldRef?: Ref<LabelSearchHandle>;
}

/** Invites people by their e-mail addresses. */
export function EmailInvite({ disableNavigation, onViewPendingEmailInvites, placement, fieldRef }: EmailInviteProps) {
  const dispatch = useAppDispatch();
  const report = useInviteReport('email', placement);
  const { pin } = useAppSelector(getCompany);
  const field = useCombinedRefs(fieldRef);
  const [labels, setLabels] = useState<Label[]>([]);
  const [text, setText] = useState('');
  /** Whatever is pasted and no address. While somebody types, it would be too early to say so. */
  const [refused, setRefused] = useState('');
  const { busy, write } = useWrite();
  const [result, setResult] = useState<SentEmails | null>(null);

  const addEmail = (label: Label) => {
    setText('');
    setLabels((held) => addLabel(held, label));
  };
  const changeText = (typed: string) => {
    const isPasted = typed.length > text.length + 1;
    const { emails, rest } = takeEmails(typed, isPasted);
    setLabels((held) => emails.map(createLabel).reduce(addLabel, held));
    setText(rest);
    setRefused(isPasted && !isValidEmail(rest.trim()) ? rest : '');
  };
  const deleteEmail = ({ id }: Label) => setLabels((held) => held.filter((label) => label.id !== id));
  const handleSend = async () => {
    const { emails, taken } = collectEmails(labels, text);
    if (busy || emails.length === 0) return;
    if (taken) addEmail(createLabel(taken));
    report.started();
    const sent = await write(() => dispatch(inviteCompanyEmails(pin, emails)), {
      failure: (error) => {
        report.failed(error);
        return { title: t('common:network_error'), message: t('email_invite:invite_failed_error_message') };
      },
    });
    if (!sent) return;
    setResult(sent.result);
    // Chips that were added meanwhile have not been sent.
    setLabels((held) => held.filter(({ label }) => !emails.includes(label.trim())));
    report.succeeded();
  };
  const viewPending = () => {
    Keyboard.dismiss();
    onViewPendingEmailInvites();
  };

  const canAdd = isValidEmail(text);
  const hint = refused
    ? t('translation:auth_invalid_email')
    : t(labels.length > 0 ? 'invite:enter_more_emails' : 'invite:enter_multiple_emails');
  return (
    <>
      {result ? (
        <View style={AppTheme.section}>
          <InviteResult {...result} onDone={() => setResult(null)} />
        </View>
      ) : (
        <>
          <View style={[AppTheme.section, styles.section]}>
            {disableNavigation && (
              <Text role="heading" style={AppTheme.titleLarge}>
                {t('invite:email')}
              </Text>
            )}
            <LabelSearch
              {...emailInput}
              ref={field}
              labels={labels}
              value={text}
              onChangeText={changeText}
              placeholder="name@example.com"
              accessibilityLabel={t('common:email')}
              validation={isValidEmail}
              onSubmit={addEmail}
              onDelete={deleteEmail}
              onSubmitEditing={handleSend}
            />
          </View>
          <RowSurface
            disabled={!canAdd}
            onPress={() => {
              addEmail(createLabel(text));
              field.current?.focus();
            }}
            style={[styles.row, AppTheme.borderLightBottom]}
          >
            <Icon svgId={SvgIds.send} tint={canAdd ? colors.highlight : colors.textMeta} />
            <Text numberOfLines={1} style={[canAdd ? AppTheme.altText : AppTheme.textMeta, AppTheme.flex]}>
              {canAdd ? `${t('common:add')} ${text}` : hint}
            </Text>
          </RowSurface>
          <View style={[AppTheme.section, styles.section]}>
            <InviteButton
              title={t('email_invite:link_employees')}
              disabled={labels.length === 0}
              loading={busy}
              onPress={handleSend}
            />
            <Text style={[AppTheme.textSmallMeta, styles.description]}>{t('email_invite:email_link_sub_text')}</Text>
          </View>
        </>
      )}
      <RowSurface onPress={viewPending} style={styles.row}>
        <Icon svgId={SvgIds.mail} tint={colors.highlight} />
        <Text style={AppTheme.flex}>{t('invite:view_pending_email_invites')}</Text>
        <Icon svgId={SvgIds.arrowRight} size={iconSize('xs')} tint={colors.textMeta} style={isRTL && styles.mirrored} />
      </RowSurface>
    </>
  );
}

const InviteButton = (props: AppButtonProps) => <AppButton highlighted icon={SvgIds.logo} {...props} />;

const styles = StyleSheet.create({
  section: { gap: spacing('md') },
  row: {
    ...AppTheme.row,
    ...AppTheme.borderLightTop,
    minHeight: 52,
    gap: spacing('md'),
    paddingHorizontal: HORIZONTAL_PADDING,
  },
  description: { alignSelf: 'center', maxWidth: 300, textAlign: 'center' },
  mirrored: { transform: [{ scaleX: -1 }] },
});
