import { useState } from 'react';
import { StyleSheet } from 'react-native';
import type { BoundLookup } from '@/i18n';
import { withNamespaces } from '@/i18n/withNamespaces';
import { AccountCard, AccountChanged } from '../security/AccountCard';
import { ChangeEmail } from '../security/ChangeEmail';

function ChangeEmailPage({ t }: { t: BoundLookup<'account'> }) {
  const [done, setDone] = useState(false);
  return (
    <AccountCard>
      {done ? (
        <AccountChanged title={t('email_updated_title')} message={t('email_updated_message')} />
      ) : (
        <ChangeEmail t={t} onEmailUpdated={() => setDone(true)} inputStyle={styles.field} />
      )}
    </AccountCard>
  );
}

export const ChangeEmailScreen = withNamespaces('account')(ChangeEmailPage);

const styles = StyleSheet.create({ field: { marginTop: 0 } });
