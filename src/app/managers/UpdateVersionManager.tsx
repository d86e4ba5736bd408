import { useEffect, useState } from 'react';
import { Linking, Platform } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { ownStorePage } from '@/features/onboarding/stores';
import { useAppSelector } from '@/store/hooks';
import { getActiveUser } from '@/store/selectors';
import { findUpdate, recordVersion } from './appVersions';
import { UpdateModal } from './UpdateModal';

/** Notes the version that each user runs, and asks for an update when the server needs a newer one. */
export const UpdateVersionManager = () => {
  const alert = useAlert();
  const userId = useAppSelector((state) => getActiveUser(state).id);
  const [visible, setVisible] = useState(false);
  const [required, setRequired] = useState(false);

  useEffect(() => {
    if (!userId) return;
    // Neither may disturb anybody when it fails.
    recordVersion(userId, Platform.OS).catch(() => undefined);
    findUpdate()
      .then((update) => {
        if (!update) return;
        setRequired(update === 'required');
        setVisible(true);
      })
      .catch(() => undefined);
  }, [userId]);

  const storeUrl = ownStorePage();
  const openStore = () =>
    Linking.openURL(storeUrl).catch(() =>
      alert("That didn't work...", 'Your app store failed to open. Please update Ovanto'),
    );

  return (
    <UpdateModal
      visible={visible}
      onUpdate={storeUrl ? openStore : undefined}
      onLater={required ? undefined : () => setVisible(false)}
    />
  );
};
