import { act, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { ListFilters } from '@/domain/company/companySwitches';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { ListFilter } from './ListFilter';

test('a day shows how many records it has only once that is known', () => {
  const store = createStore();
  const load = { formattedDateRange: 'march', refresh: true, extrapolate: true };
  store.dispatch({ type: ActionTypes.CHANGE_COMPANY, company: { pin: 'acme', owner: 'ann', name: 'Acme' } });
  store.dispatch({ type: ActionTypes.RECORDED_DATES_REQUEST, ...load });
  render(
    <Provider store={store}>
      <ListFilter formattedDate="2024-03-05" selectedFilter={ListFilters.timesheet} onFilterSelected={vi.fn()} />
    </Provider>,
  );
  const names = () => screen.getAllByRole('button').map(({ textContent }) => textContent);
  expect(names().join()).not.toMatch(/\d/);
  const march = { start: '2024-03-01', end: '2024-03-31' };
  act(() => {
    store.dispatch({
      type: ActionTypes.RECORDED_DATES_REQUEST_SUCCESS,
      formattedDateRange: 'march',
      dateRange: march,
      extrapolateDateRange: march,
      recordedDates: [],
    });
  });
  expect(names()).toEqual([expect.stringMatching(/^Schedules0/), expect.stringMatching(/^Timesheets0/)]);
});
