import { StyleSheet, View } from 'react-native';
import { RowSurface } from '@/components/surfaces/RowSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { t } from '@/i18n';

/** Reminds of the e-mail address that is still to be confirmed. */
export const VerifyEmailItem = ({ onPress }: { onPress: () => void }) => (
  <RowSurface onPress={onPress} style={styles.row}>
    <View style={styles.icon}>
      <View style={styles.dot} />
    </View>
    <View style={AppTheme.flex}>
      <Text style={AppTheme.subtitle}>{t('email_verification:verify_your_email')}</Text>
      <Text style={AppTheme.textSmallMeta}>{t('email_verification:secure_your_account')}</Text>
    </View>
  </RowSurface>
);

const DOT = 12;

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing('sm'),
    paddingStart: spacing('xl'),
    paddingEnd: spacing('lg'),
    paddingTop: spacing('xs'),
    paddingBottom: spacing('md'),
  },
  icon: { width: 25, paddingStart: 5 },
  dot: { width: DOT, height: DOT, borderRadius: DOT / 2, backgroundColor: colors.red },
});
