import { StyleSheet, View } from 'react-native';
import { AppButton } from '@/components/buttons/AppButton';
import { AppCenterModal } from '@/components/dialogs/AppCenterModal';
import { useDialogTitleId } from '@/components/dialogs/dialogTitle';
import { AppIconSvg } from '@/components/icons/brand';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { t } from '@/i18n';

interface Answers {
  onYes: () => void;
  onNo: () => void;
}

/** It is left only by an answer. */
export const AskForRatingModal = ({ visible, ...answers }: Answers & { visible: boolean }) => (
  <AppCenterModal visible={visible}>
    <AskForRating {...answers} />
  </AppCenterModal>
);

const AskForRating = ({ onYes, onNo }: Answers) => (
  <View style={styles.content}>
    <AppIconSvg size={50} />
    <Text id={useDialogTitleId()} role="heading" style={[AppTheme.titleExtraLarge, AppTheme.centerText]}>
      {t('rating:confirm_title')}
    </Text>
    <Text style={[AppTheme.textMediumMeta, AppTheme.centerText, styles.message]}>
      {t('rating:confirm_message', { type: 'rating' })}
    </Text>
    <AppButton highlighted title={t('common:yes')} onPress={onYes} />
    <AppButton title={t('common:no')} onPress={onNo} />
  </View>
);

const styles = StyleSheet.create({
  content: { alignItems: 'center', gap: spacing('md'), padding: spacing('xl') },
  message: { marginBottom: spacing('sm') },
});
