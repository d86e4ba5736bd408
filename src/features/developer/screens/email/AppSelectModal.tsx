/*
 * Puts a list of options into a centred dialog that a tap outside can dismiss. The dialog and the
 * list share one onRequestClose, so both close through the caller, who owns the visible flag.
 */
import { AppCenterModal } from '@/components/dialogs/AppCenterModal';
import type { OptionsModalOption } from '@/components/pickers/options';
import { OptionsList } from '@/components/pickers/OptionsList';
import { spacing } from '@/components/theme';

interface AppSelectModalProps {
  label: string;
  visible: boolean;
  onRequestClose: () => void;
  options: OptionsModalOption[];
}

/** A choice in the middle of the screen. */
export const AppSelectModal = ({ options, ...modal }: AppSelectModalProps) => (
  <AppCenterModal {...modal} tapToDismiss innerStyle={{ paddingVertical: spacing('sm') }}>
    <OptionsList options={options} onRequestClose={modal.onRequestClose} />
  </AppCenterModal>
);
