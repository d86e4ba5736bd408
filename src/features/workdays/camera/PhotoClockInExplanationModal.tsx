import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppButton } from '@/components/buttons/AppButton';
import { AppCenterModal, type AppCenterModalProps } from '@/components/dialogs/AppCenterModal';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, iconSize, spacing } from '@/components/theme';
import { t } from '@/i18n';

type Props = Pick<AppCenterModalProps, 'visible' | 'onRequestClose' | 'onDismiss'>;

/** Comes before the first clock photo on a device. */
export const PhotoClockInExplanationModal = memo(function PhotoClockInExplanationModal(props: Props) {
  const title = t('work_day:photo_clock_in_explaination_title');
  return (
    <AppCenterModal {...props} tapToDismiss label={title} containerStyle={styles.box}>
      <View style={styles.content}>
        <Icon svgId={SvgIds.camera} size={iconSize('xl')} tint={colors.highlight} />
        <Text style={[AppTheme.titleLarge, AppTheme.centerText]}>{title}</Text>
        <Text style={[AppTheme.textMedium, AppTheme.centerText]}>
          {t('work_day:photo_clock_in_explaination_message')}
        </Text>
        <AppButton highlighted title={t('common:continue')} onPress={props.onRequestClose} style={styles.button} />
      </View>
    </AppCenterModal>
  );
});

const styles = StyleSheet.create({
  box: { maxWidth: 340 },
  content: { alignItems: 'center', gap: spacing('sm'), padding: spacing('xl') },
  button: { marginTop: spacing('lg') },
});
