import { StyleSheet } from 'react-native';
import { AppButton } from '@/components/buttons/AppButton';
import { CardPage } from '@/components/screen/CardPage';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { useSupportMail } from '@/components/dialogs/useSupportMail';
import type { BoundLookup } from '@/i18n';
import { withNamespaces } from '@/i18n/withNamespaces';

function Support({ t }: { t: BoundLookup<'contact_us'> }) {
  const writeToSupport = useSupportMail(t);
  return (
    <CardPage style={styles.content}>
      <Text role="heading" style={AppTheme.titleExtraLarge}>
        {t('we_are_to_help')}
      </Text>
      <Text style={AppTheme.textMedium}>{t('contact_description')}</Text>
      {writeToSupport && (
        <>
          <Text style={AppTheme.textMedium}>
            <Text style={AppTheme.titleMedium}>{`${t('email_us')}: `}</Text>
            <Text selectable>{t('email')}</Text>
          </Text>
          <AppButton highlighted title={t('contact_us')} onPress={writeToSupport} style={styles.button} />
        </>
      )}
    </CardPage>
  );
}

/** Invites people to write to us. */
export const SupportScreen = withNamespaces('contact_us')(Support);

const styles = StyleSheet.create({
  content: { gap: spacing('lg'), padding: spacing('xl') },
  button: { marginTop: spacing('sm') },
});
