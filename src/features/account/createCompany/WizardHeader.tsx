import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { HeaderBackButton } from '@/components/screen/HeaderBackButton';
import { ProgressBar } from '@/components/feedback/ProgressBar';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, getHeaderHeight, HORIZONTAL_PADDING, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { t } from '@/i18n';
import { LAST_STEP } from './wizard';

/** How far the wizard is, and the way back. */
export function WizardHeader({ step, onBack }: { step: number; onBack: () => void }) {
  const { top } = useSafeAreaInsets();
  const { webLayout } = useDimensions();
  return (
    <View style={[styles.header, { paddingTop: top }]}>
      <View style={[AppTheme.row, styles.row, webLayout && styles.wideRow]}>
        <HeaderBackButton headerColor={colors.highlight} onPress={onBack} />
        <Text style={AppTheme.subtitle}>
          {t('common:step_count', { currentStep: step + 1, lastStep: LAST_STEP + 1 })}
        </Text>
      </View>
      <ProgressBar progress={step / LAST_STEP} />
    </View>
  );
}

const styles = StyleSheet.create({
  header: { backgroundColor: colors.white },
  row: { gap: spacing('xs'), height: getHeaderHeight(), paddingStart: HORIZONTAL_PADDING },
  wideRow: { paddingStart: spacing('xl') },
});
