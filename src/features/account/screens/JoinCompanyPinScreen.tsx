import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { AppButton } from '@/components/buttons/AppButton';
import { useWrite } from '@/components/dialogs/useWrite';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import type { BoundLookup } from '@/i18n';
import { withNamespaces } from '@/i18n/withNamespaces';
import { useAppDispatch } from '@/store/hooks';
import { JoinPage } from '../companies/JoinPage';
import { PinInput } from '../companies/PinInput';
import { joinCompany, joinErrorText } from '../operations/membership';

function JoinCompanyPin({ t }: { t: BoundLookup<'company'> }) {
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const [pin, setPin] = useState('');
  const { busy, write } = useWrite();

  const submit = async (text: string) => {
    const invitePin = text.trim();
    if (!invitePin) {
      alert(t('invalid_pin'), t('short_pin'));
      return;
    }
    const failure = (error: unknown) => ({ title: t('error_joining'), message: joinErrorText(error) });
    await write(() => dispatch(joinCompany(invitePin)), { failure });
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
        loading={busy}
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
