import { type NavigationProp, type RouteProp, useNavigation, useRoute } from '@react-navigation/native';
import { useEffect } from 'react';
import type { BoundLookup } from '@/i18n';
import { withNamespaces } from '@/i18n/withNamespaces';
import type { Routes } from '@/services/navigation/routes';
import { useAppDispatch } from '@/store/hooks';
import { reloadUser } from '../operations/emailLinks';
import { CodeVerification } from '../verification/CodeVerification';
import { useBackToApp } from '../verification/useBackToApp';

function Verification({ t }: { t: BoundLookup<'verification'> }) {
  const { params } = useRoute<RouteProp<Routes, 'verification'>>();
  const { mode, oobCode } = params ?? {};
  const navigation = useNavigation<NavigationProp<Routes, 'verification'>>();
  const dispatch = useAppDispatch();
  const backToApp = useBackToApp();
  useEffect(
    () => () => {
      dispatch(reloadUser()).catch(() => {});
    },
    [dispatch],
  );
  return (
    <CodeVerification
      key={`${mode} ${oobCode}`}
      t={t}
      mode={mode}
      oobCode={oobCode}
      tap={params}
      onPasswordChanged={() => navigation.setParams({ isUsed: true })}
      backToApp={backToApp}
    />
  );
}

/** Where the links in our e-mails about the account lead. */
export const VerificationScreen = withNamespaces('verification')(Verification);
