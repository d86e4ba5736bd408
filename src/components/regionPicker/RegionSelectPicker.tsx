import { Platform } from 'react-native';
import { SheetModal } from '../sheets/SheetModal';
import { RegionSelect, type RegionSelectProps } from './RegionSelect';

interface RegionSelectPickerProps extends Omit<RegionSelectProps, 'onCancel'> {
  active: boolean;
  onRequestClose: () => void;
}

/** On phones the wheel needs every drag, so that only the buttons close the sheet. */
export function RegionSelectPicker({ active, onRequestClose, ...picker }: RegionSelectPickerProps) {
  return (
    <SheetModal
      visible={active}
      onRequestClose={onRequestClose}
      enablePanDownToClose={false}
      tapToDismiss={Platform.OS === 'web'}
    >
      <RegionSelect {...picker} onCancel={onRequestClose} />
    </SheetModal>
  );
}
