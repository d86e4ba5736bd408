import type { StyleProp, ViewStyle } from 'react-native';
import { useModalState } from '@/components/hooks/hooks';
import { ModalTextInput, type ModalTextInputProps } from '@/components/inputs/ModalTextInput';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getClients } from '@/store/selectors/getters';
import { type ClientChoice, ClientPicker } from './ClientPicker';

interface ClientPickerInputProps extends ClientChoice {
  containerStyle?: StyleProp<ViewStyle>;
  inputProps?: ModalTextInputProps;
}

/** The field that names the chosen client, a deleted one too, and opens the picker. */
export function ClientPickerInput({ containerStyle, inputProps, ...choice }: ClientPickerInputProps) {
  const [picking, toggle] = useModalState();
  const name = useAppSelector((state) => getClients(state)[choice.selectedClient ?? '']?.name ?? '');
  return (
    <>
      <ModalTextInput
        placeholder={t('common:client')}
        value={name}
        onPress={toggle(true)}
        containerStyle={containerStyle}
        {...inputProps}
      />
      <ClientPicker {...choice} visible={picking} onRequestClose={toggle(false)} />
    </>
  );
}
