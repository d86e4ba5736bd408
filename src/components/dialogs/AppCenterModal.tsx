import { useCallback, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { DismissView } from './DismissView';
import { EntryContext } from '../inputs/entryContext';
import { ModalBox, type ModalBoxProps } from './ModalBox';
import { RNModal, type RNModalProps } from './RNModal';
import { SheetHost } from './SheetHost';
import { spacing } from '../theme';
import { TipsHost } from '../hosts/TipsHost';
import { ToastProvider } from '../feedback/toast';
import { useOpenings } from './useOpenings';

export interface AppCenterModalProps
  extends ModalBoxProps, Pick<RNModalProps, 'visible' | 'onRequestClose' | 'onLeave' | 'onDismiss' | 'role' | 'label'> {
  /** A tap beside the box asks to close, unless what was entered would be lost. */
  tapToDismiss?: boolean;
  /** Its header wins over the property of that name. */
  modalProps?: Pick<ModalBoxProps, 'headerComponent'>;
  underlayStyle?: StyleProp<ViewStyle>;
  /** The style of the layer that centres the box. */
  wrapperStyle?: StyleProp<ViewStyle>;
  /** The style of the window. */
  modalStyle?: StyleProp<ViewStyle>;
}

/** A dialog in the middle of the screen, in a window of its own: what is opened from it shows over it. */
export function AppCenterModal(props: AppCenterModalProps) {
  const { visible, onRequestClose, onLeave, onDismiss, role, label, tapToDismiss, modalProps, ...rest } = props;
  const { underlayStyle, wrapperStyle, modalStyle, headerComponent, ...box } = rest;
  const { holdsEntry, enter } = useEntry(visible);
  return (
    <RNModal
      visible={visible}
      role={role}
      label={label}
      onRequestClose={onRequestClose}
      onLeave={onLeave}
      onDismiss={onDismiss}
      swipeDirection={null}
      backdropOpacity={0}
      style={modalStyle}
    >
      <DismissView
        enabled={tapToDismiss}
        onPress={onLeave ?? (holdsEntry ? undefined : onRequestClose)}
        style={underlayStyle}
      />
      <ToastProvider>
        <TipsHost>
          <SheetHost>
            <View pointerEvents="box-none" style={[StyleSheet.absoluteFill, styles.center, wrapperStyle]}>
              <EntryContext value={enter}>
                <ModalBox insideSafeArea headerComponent={modalProps?.headerComponent ?? headerComponent} {...box} />
              </EntryContext>
            </View>
          </SheetHost>
        </TipsHost>
      </ToastProvider>
    </RNModal>
  );
}

/** Whether something was entered since the dialog has opened. */
function useEntry(visible?: boolean) {
  const opening = useOpenings(visible);
  const [entered, setEntered] = useState(0);
  return { holdsEntry: entered === opening, enter: useCallback(() => setEntered(opening), [opening]) };
}

const styles = StyleSheet.create({
  center: { alignItems: 'center', justifyContent: 'center', padding: spacing('lg') },
});
