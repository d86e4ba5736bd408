import { useState } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import { useModalState } from '@/components/hooks/hooks';
import type { PrivacyLevels } from '@/domain/constants';
import { alertCommonError } from '@/domain/platform/alerts';
import { t } from '@/i18n';

interface PrivacySheet {
  privacy: PrivacyLevels;
  save: (privacy: PrivacyLevels) => Promise<unknown>;
  /** Choosing what is set already closes the sheet instead of saving it again. */
  closeOnSame?: boolean;
  /** In place of the common alert. */
  onFailure?: () => void;
}

/** Drives `PrivacyOptions` where a choice is saved at once. */
export function usePrivacySheet({ privacy, save, closeOnSame, onFailure }: PrivacySheet) {
  const alert = useAlert();
  const [visible, toggle, setVisible] = useModalState();
  const [pendingPrivacy, setPendingPrivacy] = useState<PrivacyLevels>();

  const onSelect = async (chosen: PrivacyLevels) => {
    if (pendingPrivacy) return;
    if (closeOnSame && chosen === privacy) return setVisible(false);
    setPendingPrivacy(chosen);
    await save(chosen).catch(onFailure ?? (() => alertCommonError(alert, t)));
    setPendingPrivacy(undefined);
  };
  return {
    open: toggle(true),
    props: { visible, onRequestClose: toggle(false), selectedPrivacy: privacy, pendingPrivacy, onSelect },
  };
}
