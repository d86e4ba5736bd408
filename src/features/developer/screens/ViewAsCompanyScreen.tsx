/*
 * Looks up one company by the typed name and offers to view the app as it. The search ends in one
 * of three alerts: a proposal, nothing found or a failure. Only a Yes to the proposal dispatches
 * the change, with the company's owner.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { AppButton } from '@/components/buttons/AppButton';
import { useAlert } from '@/components/dialogs/alert';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { CardPage } from '@/components/screen/CardPage';
import { spacing } from '@/components/theme';
import type { Company } from '@/domain/records/company';
import { useAppDispatch } from '@/store/hooks';
import { explain } from '../failures';
import { findCompany, viewAsCompany } from '../operations/companies';

/** Finds a company by its name, to see it as its owner does. */
export function ViewAsCompanyScreen() {
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const [text, setText] = useState('');
  const [searching, setSearching] = useState(false);

  // The name is shown because the match may not be what was typed: 'Ac' finds 'Acme', but if no
  // name begins so, the next one in order is proposed, such as 'Beta'.
  const propose = ({ name, owner }: Company) =>
    alert('Company Found', `Do you want to view as ${name}`, [
      { text: 'No', style: 'cancel' },
      { text: 'Yes', onPress: () => dispatch(viewAsCompany(owner)) },
    ]);
  const search = async () => {
    // The keyboard's search key also comes here, so a second search is stopped by this check and
    // not only by the button.
    if (searching) return;
    setSearching(true);
    try {
      const company = await findCompany(text);
      if (company) propose(company);
      else alert('Company not found', 'Try again');
    } catch (error) {
      alert('Failure', explain(error, 'Query failed'));
    }
    // Reached after a failure too, since the catch handles it. It does not wait for the answer to
    // the proposal.
    setSearching(false);
  };

  return (
    <CardPage style={styles.page}>
      <ModalTextInput
        placeholder="Company Name"
        autoCorrect={false}
        returnKeyType="search"
        value={text}
        onChangeText={setText}
        onSubmitEditing={() => void search()}
      />
      <AppButton highlighted title="Search" loading={searching} onPress={() => void search()} />
    </CardPage>
  );
}

const styles = StyleSheet.create({ page: { padding: spacing('xl'), gap: spacing('xl') } });
