import { useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { AppButton } from '@/components/buttons/AppButton';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import type { BoundLookup } from '@/i18n';
import { withNamespaces } from '@/i18n/withNamespaces';
import { useAppDispatch } from '@/store/hooks';
import { JoinPage } from '../companies/JoinPage';
import { PinInput } from '../companies/PinInput';
import { joinCompany } from '../operations/membership';

function JoinCompanyPin({ t }: { t: BoundLookup<'company'> }) {
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const [pin, setPin] = useState('');
  const [joiningCompany, setJoining] = useState(false);
  // The last digit sends the PIN before the next draw.
  const isBusy = useRef(false);

  const submit = async (text: string) => {
    if (isBusy.current) return;
    const invitePin = text.trim();
    if (!invitePin) {
      alert(t('invalid_pin'), t('short_pin'));
      return;
    }
    isBusy.current = true;
    setJoining(true);
    const { error } = await dispatch(joinCompany(invitePin));
    isBusy.current = false;
    setJoining(false);
    if (error) alert(t('error_joining'), error);
  };
  return (
    <JoinPage title={t('link_up_title')} message={t('link_up_message')}>
      <Text style={[AppTheme.subtitleMedium, AppTheme.centerText, styles.label]}>{t('enter_pin')}</Text>
      <PinInput
        accessibilityLabel={t('enter_pin')}
        onChangeText={setPin}
        onSubmitEditing={(text) => void submit(text)}
        inputStyle={styles.box}
      />
      <AppButton
        highlighted
        title={t('common:submit')}
        loading={joiningCompany}
        onPress={() => void submit(pin)}
        style={styles.button}
      />
      <Text style={[AppTheme.textMeta, AppTheme.centerText]}>{t('no_pin_help')}</Text>
    </JoinPage>
  );
}

/** Makes the person the member that an admin has prepared under a PIN. */
export const JoinCompanyPinScreen = withNamespaces('company')(JoinCompanyPin);

const styles = StyleSheet.create({
  label: { marginTop: spacing('xl'), marginBottom: spacing('md') },
  box: { borderWidth: 2, borderColor: colors.borderLight, backgroundColor: colors.lightGrey },
  button: { marginTop: spacing('xl'), marginBottom: spacing('lg') },
});
