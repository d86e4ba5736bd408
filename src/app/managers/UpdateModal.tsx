import { StyleSheet, View } from 'react-native';
import { AppButton } from '@/components/buttons/AppButton';
import { AppCenterModal } from '@/components/dialogs/AppCenterModal';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';

interface UpdateModalProps {
  visible: boolean;
  /** Left out when the app has no page in the store. */
  onUpdate?: () => void;
  /** Left out when the update cannot wait. */
  onLater?: () => void;
}

export const UpdateModal = ({ visible, onUpdate, onLater }: UpdateModalProps) => (
  <AppCenterModal visible={visible} onRequestClose={onLater}>
    <View style={styles.content}>
      <Text role="heading" style={[AppTheme.titleLarge, AppTheme.centerText]}>
        Update Available
      </Text>
      <Text style={AppTheme.centerText}>
        Your app is out of date. Please download the latest version from your app store.
      </Text>
      {onUpdate && <AppButton highlighted title="Update Now" onPress={onUpdate} style={styles.button} />}
      {onLater && <ButtonSmall lightStyle label="Remind me later" onPress={onLater} />}
    </View>
  </AppCenterModal>
);

const styles = StyleSheet.create({
  content: { alignItems: 'center', gap: spacing('md'), padding: spacing('xl') },
  button: { alignSelf: 'stretch', marginTop: spacing('sm') },
});
