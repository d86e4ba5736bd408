import type { ReactNode } from 'react';
import { Platform, View } from 'react-native';
import { BottomSheetConfirmButton } from '../dialogs/dialogButtons';
import { HeaderSlot, ModalTitleHeader } from '../dialogs/ModalTitleHeader';
import { AppTheme } from '../theme';
import { useDimensions } from '../theme/useDimensions';

interface PickerCardProps {
  /** Without one there is no header. */
  title?: string;
  onRequestClose?: () => void;
  addTitle: string;
  /** Without it there is no footer. */
  onAdd?: () => void;
  children: ReactNode;
}

const isWeb = Platform.OS === 'web';
/** Less than a centre modal may take, so that only the list scrolls. */
const MAX_HEIGHT_SHARE = 0.8;
/** Leaves some rows between header and footer. In a window that is too low for it, the modal scrolls them all. */
const LEAST_MAX_HEIGHT = 320;

/** A list between a header and a footer that stay where they are. Phones close it with the button under the card. */
export function PickerCard({ title, onRequestClose, addTitle, onAdd, children }: PickerCardProps) {
  const { height } = useDimensions();
  return (
    <View style={isWeb ? { maxHeight: Math.max(height * MAX_HEIGHT_SHARE, LEAST_MAX_HEIGHT) } : AppTheme.flex}>
      {!!title && (
        <HeaderSlot value="modal">
          <ModalTitleHeader title={title} onRequestClose={isWeb ? onRequestClose : undefined} />
        </HeaderSlot>
      )}
      {children}
      {onAdd && <BottomSheetConfirmButton title={addTitle} onPress={onAdd} />}
    </View>
  );
}
