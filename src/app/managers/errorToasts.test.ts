import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { newFailureText, selectFailures } from './errorToasts';

test('tells of a failure when it appears, and of the first when there are several', () => {
  const { dispatch, getState } = createStore();
  let last = selectFailures(getState());
  const next = () => {
    const before = last;
    last = selectFailures(getState());
    return newFailureText(before, last);
  };
  const employee = { id: 'eve', name: 'Eve' };
  const failToLayOff = () =>
    dispatch({ type: ActionTypes.EMPLOYEE_DELETE_REQUEST_FAILURE, employee, error: 'offline' });

  dispatch({ type: ActionTypes.SET_GPS_SETTING_FAILURE, error: 'offline' });
  failToLayOff();
  expect(next()).toBe('errors:lay_off_employee_error');
  failToLayOff();
  expect(next()).toBeUndefined();
  dispatch({ type: ActionTypes.EMPLOYEE_DELETE_REQUEST, employee });
  expect(next()).toBeUndefined();
  failToLayOff();
  expect(next()).toBe('errors:lay_off_employee_error');
});
