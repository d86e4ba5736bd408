import { screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { renderInScreen } from '@/components/renderInScreen';
import type { Schedule } from '@/domain/records/schedule';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { InstructionsModal } from './InstructionsModal';

const [monday, tuesday] = ['2024-03-04', '2024-03-05'];
const schedule: Schedule = {
  id: 'night',
  startDate: monday,
  endDate: tuesday,
  weekDays: [1, 2],
  repeating: true,
  startTime: 'Mon Mar 04 2024 20:00:00 GMT-0500',
  startHourMin: 20,
  jobId: '',
  address: '',
  employeeIds: ['eve'],
  instructions: [{ id: 'a', text: 'Sweep' }],
  changes: { [monday]: { instructions: [{ id: 'a', text: 'Sweep twice' }] } },
};

test('after midnight the tasks stay those of the day on which the shift began', () => {
  const store = createStore();
  store.dispatch({
    type: ActionTypes.ADD_SCHEDULE_REQUEST_SUCCESS,
    schedule,
    oldSchedule: null,
    dates: [monday, tuesday],
    removedDates: [],
  });
  const sheet = (date: string) => (
    <Provider store={store}>
      <InstructionsModal visible onRequestClose={() => {}} {...{ schedule, date }} />
    </Provider>
  );
  const { rerender } = renderInScreen(sheet(monday));
  rerender(sheet(tuesday));
  expect(screen.queryByText('Sweep twice')).not.toBeNull();
});
