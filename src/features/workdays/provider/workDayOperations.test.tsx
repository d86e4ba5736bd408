import { vi } from 'vitest';
import { buildDefaultWorkDay } from '@/domain/workDays/defaultWorkDay';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { Geocoder } from '../geocoding/geocoder';
import { submitWorkDayTimer } from '../operations/clock';
import { makeWorkDayOperations } from './workDayOperations';

vi.mock('@/services/analytics/firebaseAnalytics', () => ({ logFirebaseEvent: vi.fn() }));
vi.mock('../operations/clock', () => ({ submitWorkDayTimer: vi.fn(() => async () => {}) }));

test('the analytics of a clock-in wait for its address, and the clock does not', async () => {
  let answer = (_label: string) => {};
  vi.spyOn(Geocoder, 'geocode').mockReturnValue(new Promise((resolve) => (answer = resolve)));
  const { dispatch } = createStore();
  const company = { pin: 'pin', owner: 'boss', name: 'Acme', locationEnabled: true };
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company });

  await dispatch(makeWorkDayOperations(vi.fn(), vi.fn())).clockIn(
    {
      workDay: buildDefaultWorkDay('pin', 'eve', '2024-03-05', 'eve'),
      employeeId: 'eve',
      gpsPosition: { latitude: 1, longitude: 2 },
    },
    vi.fn(),
  );
  expect(submitWorkDayTimer).toHaveBeenCalledTimes(1);

  answer('Wharf');
  await vi.waitFor(() =>
    expect(logFirebaseEvent).toHaveBeenCalledWith('clock_in', expect.objectContaining({ start_location: 'Wharf' })),
  );
});
