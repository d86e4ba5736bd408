import { act, renderHook } from '@testing-library/react-native';
import { AppState, type AppStateStatus, Dimensions } from 'react-native';
import { setRootLayout, useDimensions } from './useDimensions';

const phone = { width: 400, height: 800, scale: 2, fontScale: 1 };
const turned = { ...phone, width: 800, height: 400 };

test('a turn in the background is seen when the app comes back', () => {
  let changeState: (state: AppStateStatus) => void = () => {};
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_event, listener) => {
    changeState = listener as typeof changeState;
    return { remove() {} } as ReturnType<typeof AppState.addEventListener>;
  });
  AppState.currentState = 'active';
  Dimensions.set({ window: phone, screen: phone });
  const { result } = renderHook(() => useDimensions());

  act(() => changeState('background'));
  act(() => Dimensions.set({ window: turned, screen: turned }));
  expect(result.current.orientation).toBe('PORTRAIT');
  act(() => changeState('active'));
  expect(result.current).toMatchObject({ width: 800, height: 400, orientation: 'LANDSCAPE' });
});

test('the first root layout stays the measure', () => {
  Dimensions.set({ window: phone, screen: phone });
  setRootLayout({ width: 400, height: 776 });
  setRootLayout({ width: 776, height: 400 });
  expect(renderHook(() => useDimensions()).result.current.height).toBe(776);
});
