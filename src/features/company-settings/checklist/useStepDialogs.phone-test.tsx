import { NavigationContainer } from '@react-navigation/native';
import { act, renderHook } from '@testing-library/react-native';
import { Provider } from 'react-redux';
import { BackPressContext } from '@/components/hooks/useBackPress';
import { CompanyOnboardingChecklistSteps as Steps } from '@/domain/constants';
import { lockWritesWhile } from '@/services/server/writeLock';
import { createStore } from '@/store/createStore';
import { editSettings } from '../form/settingsEdit';
import { useStepDialogs } from './useStepDialogs';

afterEach(() => jest.useRealTimers());

test('the back button leaves a step only once its save has failed', async () => {
  jest.useFakeTimers();
  lockWritesWhile(() => true);
  const store = createStore();
  const listeners = new Set<() => void>();
  const listen = (onPress: () => void) => {
    listeners.add(onPress);
    return () => void listeners.delete(onPress);
  };
  const { result } = renderHook(useStepDialogs, {
    wrapper: ({ children }) => (
      <Provider store={store}>
        <NavigationContainer>
          <BackPressContext value={listen}>{children}</BackPressContext>
        </NavigationContainer>
      </Provider>
    ),
  });
  const dialog = () => result.current.dialogOf(Steps.PAY_PERIOD);
  const run = (action: () => void) =>
    act(async () => {
      action();
      await jest.advanceTimersByTimeAsync(10);
    });
  const pressBack = () => run(() => listeners.forEach((onPress) => onPress()));

  await run(() => result.current.startStep(Steps.PAY_PERIOD));
  await pressBack();
  expect(dialog().visible).toBe(true);
  await run(() => dialog().onSave(editSettings({}, {})));
  await pressBack();
  expect(dialog().visible).toBe(false);
});
