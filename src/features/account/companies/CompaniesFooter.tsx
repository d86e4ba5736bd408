/*
 * Shows a row with a link to write to support and a button to log out. Both actions come from
 * hooks, and messages of the mail hook go to the toast.
 */
import { StyleSheet, View } from 'react-native';
import { TextDot } from '@/components/surfaces/labels';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { useToast } from '@/components/feedback/toast';
import { useSupportMail } from '@/components/dialogs/useSupportMail';
import type { Lookup } from '@/i18n';
import { useAskToLogOut } from '../security/useAskToLogOut';

/** Help, and the way out. */
export function CompaniesFooter({ t }: { t: Lookup }) {
  const toast = useToast();
  const askToLogOut = useAskToLogOut(t, 'mcs_log_out');
  // This may come back without a function. The link and its dot are then left out together, so
  // that no separator stands alone before the logout button.
  const writeToSupport = useSupportMail(t, toast.show);
  return (
    <View style={styles.footer}>
      {writeToSupport && (
        <>
          <Text role="link" onPress={writeToSupport} style={AppTheme.textMeta}>
            {t('translation:contact_us')}
          </Text>
          <TextDot color={colors.textMeta} />
        </>
      )}
      <Text role="button" onPress={askToLogOut} style={AppTheme.text}>
        {t('common:logout')}
      </Text>
    </View>
  );
}

/**
 * Wrapping lets long translations move to a second line instead of being cut off.
 */
const styles = StyleSheet.create({
  footer: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing('md'),
    paddingVertical: spacing('md'),
  },
});
