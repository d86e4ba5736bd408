/*
 * Opens a see-through native window with a gesture root of its own and puts the dialog view inside
 * it. The close callback goes two ways: straight to the dialog view, and through the back press
 * hook to the window.
 */
import { Modal } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { DialogView } from './DialogView';
import type { DialogViewProps } from './dialogViewProps';
import { AppTheme } from './theme';
import { BackPressContext, useWindowBackPress } from './useBackPress';

/** A window over the whole app. It is open for as long as it is drawn. */
export function ModalWindow({ onRequestClose, children, ...dialog }: DialogViewProps) {
  // One object serves both ends: the window calls press, and children reach listen through the
  // context.
  const back = useWindowBackPress(onRequestClose);
  return (
    <Modal
      transparent
      statusBarTranslucent
      navigationBarTranslucent
      animationType="none"
      supportedOrientations={['portrait', 'landscape']}
      onRequestClose={back.press}
    >
      <GestureHandlerRootView style={AppTheme.flex}>
        <DialogView {...dialog} onRequestClose={onRequestClose}>
          <BackPressContext value={back.listen}>{children}</BackPressContext>
        </DialogView>
      </GestureHandlerRootView>
    </Modal>
  );
}
