import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { BackHandler, Text } from 'react-native';
import type { PanGesture } from 'react-native-gesture-handler';
import { fireGestureHandler, getByGestureTestId } from 'react-native-gesture-handler/jest-utils';
import { PortalHost } from '../hosts/Portal';
import { SlidingDrawer } from './SlidingDrawer';

function App() {
  const [visible, setVisible] = useState(false);
  return (
    <PortalHost>
      <Text onPress={() => setVisible(true)}>menu</Text>
      <SlidingDrawer visible={visible} onClose={() => setVisible(false)} drawerWidth={270} windowWidth={390}>
        <Text>{visible ? 'open' : 'closing'}</Text>
      </SlidingDrawer>
    </PortalHost>
  );
}

const backListeners = new Set<Parameters<typeof BackHandler.addEventListener>[1]>();
const wait = (time: number) => act(() => jest.advanceTimersByTime(time));

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(BackHandler, 'addEventListener').mockImplementation((_event, listener) => {
    backListeners.add(listener);
    return { remove: () => backListeners.delete(listener) };
  });
  render(<App />);
});
afterEach(() => {
  jest.restoreAllMocks();
  jest.useRealTimers();
});

test('the back button closes the drawer once it is fully open, and leaves the screen before and after', () => {
  expect(screen.queryByText(/open|closing/)).toBeNull();
  fireEvent.press(screen.getByText('menu'));
  wait(150);
  screen.getByText('open');
  expect(backListeners.size).toBe(0);

  wait(400);
  const [pressBack] = backListeners;
  act(() => expect(pressBack?.({ type: 'hardwareBackPress', timeStamp: 0 })).toBe(true));
  screen.getByText('closing');
  expect(backListeners.size).toBe(0);

  wait(400);
  expect(screen.queryByText(/open|closing/)).toBeNull();
});

test('a swipe out of the window closes the drawer, a short one does not', () => {
  const swipe = (translationX: number) => {
    act(() => fireGestureHandler<PanGesture>(getByGestureTestId('drawer'), [{ translationX: 0 }, { translationX }]));
    wait(20);
  };
  fireEvent.press(screen.getByText('menu'));
  wait(400);
  swipe(80);
  screen.getByText('open');
  swipe(100);
  screen.getByText('closing');
});
