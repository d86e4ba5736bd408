import { useState } from 'react';
import { View } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { useOpened } from '@/components/dialogs/useOpened';
import { useFormWrite } from '@/components/dialogs/useWrite';
import { withFreshStart } from '@/components/dialogs/withFreshStart';
import { useInputErrors } from '@/components/hooks/hooks';
import { useDelayedFocus } from '@/components/hooks/useDelayedFocus';
import { ModalTextInput, type ModalTextInputProps } from '@/components/inputs/ModalTextInput';
import { emailInput } from '@/components/inputs/TextInput';
import type { Client } from '@/domain/records/client';
import { t, type TextKey } from '@/i18n';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors/getters';
import { FormSection, FormSheet, type FormSheetFrame } from '@/components/sheets/FormSheet';
import { addClient } from '../operations/clients';
import { createNewClient } from './clientForm';

interface EditClientProps extends FormSheetFrame {
  /** Without one a new client is made. */
  client?: Client | null;
  /** The caller closes the form. */
  onClientAdded: (client: Client) => void;
}

type TextField = Exclude<keyof Client, 'id' | 'createdAt' | 'deleted'>;

export const EditClient = withFreshStart(function EditClient({ client, onClientAdded, ...sheet }: EditClientProps) {
  const alert = useAlert();
  const { pin } = useAppSelector(getCompany);
  const opened = useOpened(client ?? null);
  const [edited, setEdited] = useState(() => opened ?? createNewClient());
  const { errors, validate, clearError } = useInputErrors();
  const { busy: saving, write } = useFormWrite({ ...sheet, onRequestClose: () => onClientAdded(edited) });
  const nameField = useDelayedFocus(!opened);

  const save = async () => {
    const { name, email } = edited;
    validate({ name, email });
    if (!name) return alert(t('clients:missing_name_title'), t('clients:missing_name_message'));
    if (!email) return alert(t('clients:missing_email_title'), t('clients:missing_email_message'));
    if (!(await write(() => addClient(pin, edited, opened)))) return;
    trackAmplitude(AmplitudeEvents.add_client);
  };

  const field = (name: TextField, label: TextKey, settings?: ModalTextInputProps) => (
    <ModalTextInput
      {...settings}
      placeholder={t(label)}
      value={edited[name] ?? ''}
      error={errors[name]}
      onChangeText={(text) => {
        setEdited((current) => ({ ...current, [name]: text }));
        clearError(name);
      }}
    />
  );
  return (
    <FormSheet {...sheet} title={t(opened ? 'common:client' : 'clients:add')} saving={saving} onSave={save}>
      {field('name', 'common:name', { innerRef: nameField })}
      {field('businessName', 'common:company_name')}
      {field('description', 'common:description')}
      <FormSection title={t('common:contact')}>
        <View>
          {field('email', 'common:email', emailInput)}
          {field('phoneNumber', 'common:phone_number', { keyboardType: 'phone-pad' })}
        </View>
      </FormSection>
      <FormSection title={t('common:address')}>
        <View>
          {field('address1', 'common:address_line_1')}
          {field('address2', 'common:address_line_2')}
          {field('city', 'common:city')}
          {field('postalCode', 'common:postal_code')}
          {field('state', 'common:state')}
          {field('country', 'common:country')}
        </View>
      </FormSection>
    </FormSheet>
  );
});
