import { type FailureText, useWrite } from '@/components/dialogs/useWrite';
import { useModalState } from '@/components/hooks/hooks';
import type { PrivacyLevels } from '@/domain/constants';

interface PrivacySheet {
  privacy: PrivacyLevels;
  save: (privacy: PrivacyLevels) => Promise<unknown>;
  /** Choosing what is set already closes the sheet instead of saving it again. */
  closeOnSame?: boolean;
  /** In place of the common message. */
  failure?: FailureText;
}

/** Drives `PrivacyOptions` where a choice is saved at once. */
export function usePrivacySheet({ privacy, save, closeOnSame, failure }: PrivacySheet) {
  const [visible, toggle, setVisible] = useModalState();
  const { running: pendingPrivacy, write } = useWrite<PrivacyLevels>();

  const onSelect = (chosen: PrivacyLevels) => {
    if (closeOnSame && chosen === privacy && !pendingPrivacy) setVisible(false);
    else void write(() => save(chosen), { button: chosen, failure });
  };
  return {
    open: toggle(true),
    props: { visible, onRequestClose: toggle(false), selectedPrivacy: privacy, pendingPrivacy, onSelect },
  };
}
