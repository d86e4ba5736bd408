import type { BottomSheetModalProps } from '@gorhom/bottom-sheet';
import { act, fireEvent, render, screen, within } from '@testing-library/react-native';
import {
  type ComponentType,
  createRef,
  type ReactNode,
  type Ref,
  useEffect,
  useImperativeHandle,
  useState,
} from 'react';
import { Alert, BackHandler, Modal, Text, View } from 'react-native';
import type { KeyboardAwareScrollViewProps } from 'react-native-keyboard-controller';
import Animated from 'react-native-reanimated';
import { useAlert } from '../dialogs/alert';
import { AlertProvider } from '../dialogs/AlertProvider';
import { AppCenterModal } from '../dialogs/AppCenterModal';
import { ReanimatedCenterModal } from '../dialogs/ReanimatedCenterModal';
import { SheetHost } from '../dialogs/SheetHost';
import type { ModalHandle } from '../dialogs/useModalRef';
import { openUncovered } from '../hooks/layers';
import { FullBottomSheetModal } from './FullBottomSheetModal';
import { OptionsModal } from '../pickers/OptionsModal';
import { RNModal } from '../dialogs/RNModal';
import { SheetModal } from './SheetModal';

type SheetProps = Omit<BottomSheetModalProps, 'children'> & { children?: ReactNode; ref: Ref<object> };

/** What stands in for the sheets that were drawn, in this order. */
const sheets: { present: jest.Mock; dismiss: jest.Mock; props: SheetProps }[] = [];

function mockSheet(props: SheetProps) {
  const [sheet] = useState(() => ({ present: jest.fn(), dismiss: jest.fn(), props }));
  useImperativeHandle(props.ref, () => sheet, [sheet]);
  useEffect(() => void sheets.push(sheet), [sheet]);
  return <View testID="sheet">{props.children}</View>;
}
function mockShared(Scroller: ComponentType) {
  return (props: object) => (
    <View testID="gesture">
      <Scroller {...props} />
    </View>
  );
}
/** As in the library, the view that scrolls lies within another one. */
function mockFramed({
  ScrollViewComponent: Scroller = Animated.ScrollView as never,
  ...props
}: KeyboardAwareScrollViewProps) {
  return (
    <View testID="frame">
      <Scroller {...props} />
    </View>
  );
}
jest.mock('react-native-keyboard-controller', () => ({
  ...jest.requireActual('react-native-keyboard-controller/jest'),
  KeyboardAwareScrollView: (props: KeyboardAwareScrollViewProps) => mockFramed(props),
}));
jest.mock('@gorhom/bottom-sheet', () => ({
  ...jest.requireActual('@gorhom/bottom-sheet/mock'),
  createBottomSheetScrollableComponent: (_type: string, Scroller: ComponentType) => mockShared(Scroller),
  BottomSheetModal: (props: SheetProps) => mockSheet(props),
  BottomSheetView: 'View',
}));

const backListeners: Parameters<typeof BackHandler.addEventListener>[1][] = [];
const pressBack = () => backListeners.at(-1)?.({ type: 'hardwareBackPress', timeStamp: 0 });

beforeEach(() => {
  jest.useFakeTimers();
  sheets.length = 0;
  backListeners.length = 0;
  jest.spyOn(BackHandler, 'addEventListener').mockImplementation((_event, listener) => {
    backListeners.push(listener);
    return { remove: () => void backListeners.splice(backListeners.indexOf(listener), 1) };
  });
});
afterEach(() => {
  jest.restoreAllMocks();
  jest.useRealTimers();
});

function move(sheet: number, ...way: number[]) {
  for (const index of way) {
    act(() => {
      sheets[sheet]?.props.animatedIndex?.set(index);
      jest.advanceTimersByTime(20);
    });
  }
}

test('the back button closes the topmost sheet, which tells its owner once', () => {
  const closeFirst = jest.fn();
  const closeSecond = jest.fn();
  const stack = (second: boolean) => (
    <>
      <SheetModal visible onRequestClose={closeFirst} />
      <SheetModal visible={second} onRequestClose={closeSecond} />
    </>
  );
  const { rerender } = render(stack(false));
  rerender(stack(true));
  expect(sheets[1]?.present).toHaveBeenCalledTimes(1);
  move(1, -0.5, 0);

  expect(pressBack()).toBe(true);
  expect(sheets[1]?.dismiss).toHaveBeenCalledTimes(1);
  expect(sheets[0]?.dismiss).not.toHaveBeenCalled();
  move(1, -0.5, -0.95, -1);
  expect(closeSecond).toHaveBeenCalledTimes(1);
  expect(closeFirst).not.toHaveBeenCalled();
});

test('however often its owner draws it anew, a sheet that leaves is dismissed once for each time that it is closed', () => {
  const content = (visible: boolean) => <SheetModal visible={visible} onRequestClose={() => {}} />;
  const { rerender } = render(content(true));
  move(0, -0.5, 0);
  for (const times of [1, 2]) {
    rerender(content(false));
    rerender(content(false));
    expect(sheets[0]?.dismiss).toHaveBeenCalledTimes(times);
    // It is wanted again before it is gone.
    rerender(content(true));
  }
});

test('a sheet that nobody can close stays through the back button and every drag', () => {
  render(<SheetModal visible />);
  move(0, -0.5, 0);
  expect(pressBack()).toBe(true);
  expect(sheets[0]?.dismiss).not.toHaveBeenCalled();
  expect(sheets[0]?.props.enablePanDownToClose).toBe(false);
});

test('a sheet opened from a window takes the back button before the window does', () => {
  const closeWindow = jest.fn();
  const content = (visible: boolean) => (
    <RNModal visible onRequestClose={closeWindow}>
      <SheetModal visible={visible} onRequestClose={() => {}} />
    </RNModal>
  );
  const { rerender, UNSAFE_getByType } = render(content(true));
  const pressBackInWindow = () => fireEvent(UNSAFE_getByType(Modal), 'requestClose');
  pressBackInWindow();
  expect(sheets[0]?.dismiss).toHaveBeenCalledTimes(1);
  expect(closeWindow).not.toHaveBeenCalled();
  rerender(content(false));
  pressBackInWindow();
  expect(closeWindow).toHaveBeenCalledTimes(1);
});

test('a screen that opens from outside has menus leave, but not over a form, for which it waits', () => {
  const [closeForm, closeMenu, open] = [jest.fn(), jest.fn(), jest.fn()];
  const stack = (form: boolean, menu: boolean) => (
    <>
      <AppCenterModal visible={form} onRequestClose={closeForm} />
      <OptionsModal visible={menu} onRequestClose={closeMenu} options={[]} />
    </>
  );
  const { rerender } = render(stack(true, false));
  const seen = () => {
    jest.advanceTimersByTime(1000);
    return [closeForm, closeMenu, open].map(({ mock }) => mock.calls.length);
  };
  openUncovered(open);
  expect(seen()).toEqual([0, 0, 0]);
  rerender(stack(true, true));
  openUncovered(open);
  expect(seen()).toEqual([0, 0, 0]);
  rerender(stack(false, true));
  expect(seen()).toEqual([0, 0, 0]);
  openUncovered(open);
  expect(seen()).toEqual([0, 1, 0]);
  rerender(stack(false, false));
  expect(seen()).toEqual([0, 1, 1]);

  // Whoever has gone on in the form stays where they are after it.
  rerender(stack(true, false));
  openUncovered(open);
  jest.advanceTimersByTime(60_000);
  rerender(stack(false, false));
  expect(seen()).toEqual([0, 1, 1]);
});

test('full sheets and options sheets draw their content', () => {
  render(
    <>
      <FullBottomSheetModal visible headerComponent={() => <Text>Job</Text>}>
        <Text>Fields</Text>
      </FullBottomSheetModal>
      <OptionsModal visible options={[{ value: 1, text: 'Edit' }]} />
    </>,
  );
  expect(screen.getByText('Fields')).toBeTruthy();
  expect(screen.getByText('Edit')).toBeTruthy();
});

test('a dialog that a sheet opens has the whole window, however low the sheet is', () => {
  const dialog = createRef<ModalHandle>();
  render(
    <SheetHost>
      <SheetModal visible>
        <ReanimatedCenterModal ref={dialog}>
          <Text>When was it done?</Text>
        </ReanimatedCenterModal>
      </SheetModal>
    </SheetHost>,
  );
  act(() => dialog.current?.open());
  screen.getByText('When was it done?');
  expect(within(screen.getByTestId('sheet')).queryByText('When was it done?')).toBeNull();
});

test('phones show their own alert', () => {
  const system = jest.spyOn(Alert, 'alert').mockImplementation(() => {});
  const Caller = () => {
    const alert = useAlert();
    useEffect(() => alert('Saved', 'The job is saved.', undefined, { tapToDismiss: true }), [alert]);
    return null;
  };
  render(
    <AlertProvider>
      <Caller />
    </AlertProvider>,
  );
  expect(system.mock.calls[0]?.slice(0, 2)).toEqual(['Saved', 'The job is saved.']);
  expect(system.mock.calls[0]?.[2]).toHaveLength(1);
  expect(system.mock.calls[0]).toHaveLength(3);
});

test('the gesture that a sheet shares with its content lies on the view that scrolls', () => {
  render(
    <FullBottomSheetModal visible>
      <Text>Ada</Text>
    </FullBottomSheetModal>,
  );
  expect(within(screen.getByTestId('gesture')).queryByTestId('frame')).toBeNull();
});
