import { createContext, use, useEffect, useState } from 'react';
import { Modal, Platform } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { DialogView } from './DialogView';
import type { DialogViewProps } from './dialogViewProps';
import { AppTheme } from '../theme';
import { BackPressContext, useWindowBackPress } from '../hooks/useBackPress';
import { createWindowTurns } from './windowTurns';

/** The turns of the windows that lie beside each other: those of the app, and inside each window its own. */
const TurnsContext = createContext(createWindowTurns());

/** A window over the whole app. It is open for as long as it is drawn. */
export function ModalWindow({ onRequestClose, onLeave, children, ...dialog }: DialogViewProps) {
  const back = useWindowBackPress(onLeave ?? onRequestClose);
  const [turnsInside] = useState(createWindowTurns);
  return (
    <Modal
      transparent
      statusBarTranslucent
      navigationBarTranslucent
      visible={useTurn()}
      animationType="none"
      supportedOrientations={['portrait', 'landscape']}
      onRequestClose={back.press}
    >
      <GestureHandlerRootView style={AppTheme.flex}>
        <DialogView {...dialog} onRequestClose={onRequestClose} onLeave={onLeave}>
          <TurnsContext value={turnsInside}>
            <BackPressContext value={back.listen}>{children}</BackPressContext>
          </TurnsContext>
        </DialogView>
      </GestureHandlerRootView>
    </Modal>
  );
}

function useTurn(): boolean {
  const takeTurn = use(TurnsContext);
  const [isShown, setShown] = useState(Platform.OS !== 'ios');
  useEffect(() => (Platform.OS === 'ios' ? takeTurn(() => setShown(true)) : undefined), [takeTurn]);
  return isShown;
}
