import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, fireEvent, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { AlertContext, type ShowAlert } from '@/components/dialogs/alert';
import { renderInScreen } from '@/components/renderInScreen';
import { addFirestoreListener, addGuardedDocumentListener } from '@/services/listeners/firestoreListener';
import { createStore } from '@/store/createStore';
import { initial, seenBy } from '@/store/selectors/seenBy';
import { createNewJob } from '../editor/jobForm';
import { updateJob } from '../operations/updateJobs';
import { JobDashboardScreen } from './JobDashboardScreen';

vi.mock('@/services/listeners/firestoreListener');
vi.mock('../operations/updateJobs');

const Stack = createNativeStackNavigator();
const alert = vi.fn<ShowAlert>();
let save: { resolve: () => void; reject: (error: Error) => void };

beforeEach(() => {
  vi.clearAllMocks();
  for (const listen of [addFirestoreListener, addGuardedDocumentListener]) vi.mocked(listen).mockReturnValue(() => {});
  vi.mocked(updateJob).mockReturnValue(() => new Promise((resolve, reject) => (save = { resolve, reject })));
  const job = { ...createNewJob(), id: 'roof', name: 'Roof', details: 'Ring' };
  const routes = [{ name: 'list' }, { name: 'job-details', params: { jobId: 'roof' } }];
  renderInScreen(
    <Provider store={createStore(seenBy('ann', {}, { jobs: { ...initial.jobs, data: { roof: job } } }))}>
      <AlertContext value={{ alert }}>
        <NavigationContainer initialState={{ routes }}>
          <Stack.Navigator screenOptions={{ headerShown: false }}>
            <Stack.Screen name="list">{() => null}</Stack.Screen>
            <Stack.Screen name="job-details" component={JobDashboardScreen} />
          </Stack.Navigator>
        </NavigationContainer>
      </AlertContext>
    </Provider>,
  );
});

const press = (name: string) => act(async () => screen.getByRole('button', { name }).click());
const field = () => screen.getAllByRole<HTMLInputElement>('textbox').at(-1);
const type = (text = '') => fireEvent.change(field()!, { target: { value: text } });
const answer = (name: string) =>
  act(async () => alert.mock.lastCall?.[2]?.find(({ text }) => text === name)?.onPress?.());
const isOpen = () => screen.queryByRole('region', { name: 'Notes' }) !== null;

describe.each(['Add Notes', 'Add instructions'])('after "%s"', (add) => {
  test.each([
    ['nothing was typed', () => {}, false],
    ['a text was typed', () => type('Knock'), true],
    ['a text was typed and taken back', () => ['Knock', field()?.value].forEach(type), false],
  ])('Back asks only about what would be lost: %s', async (_, edit, isAsked) => {
    await press(add);
    edit();
    await press('Back');
    expect(alert).toHaveBeenCalledTimes(isAsked ? 1 : 0);
    expect(isOpen()).toBe(isAsked);
  });

  test('the page waits until the text is stored, and keeps it if that fails', async () => {
    await press(add);
    type('Knock');
    await press('Back');
    await answer('Save');
    await act(async () => save.reject(new Error('timeout')));
    expect(screen.getByDisplayValue('Knock')).toBeTruthy();

    alert.mockClear();
    await press('Save');
    await press('Back');
    expect(alert).not.toHaveBeenCalled();
    expect(isOpen()).toBe(true);
    await act(async () => save.resolve());
    expect(isOpen()).toBe(false);
  });
});

test('a save from the card does not close the page, also after one on leaving that failed at once', async () => {
  vi.mocked(updateJob).mockReturnValueOnce(() => Promise.reject(new Error('offline')));
  await press('Add Notes');
  type('Knock');
  await press('Back');
  await answer('Save');
  await press('Save');
  await act(async () => save.resolve());
  expect(screen.queryByDisplayValue('Knock')).toBeNull();
  expect(isOpen()).toBe(true);
});

test('text that is typed while the page waits for the save of another keeps it open', async () => {
  await press('Add instructions');
  type('Sweep');
  await press('Save');
  await press('Back');
  await press('Add Notes');
  type('Knock');
  await act(async () => save.resolve());
  expect(screen.queryByDisplayValue('Sweep')).toBeNull();
  expect(screen.getByDisplayValue('Knock')).toBeTruthy();
});

test('"Don\'t Save" leaves at once and stores nothing', async () => {
  await press('Add Notes');
  type('Knock');
  await press('Back');
  await answer("Don't Save");
  expect(isOpen()).toBe(false);
  expect(updateJob).not.toHaveBeenCalled();
});
