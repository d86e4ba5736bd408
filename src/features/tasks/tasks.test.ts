import { vi } from 'vitest';
import type { TaskGroup, WorkDayTask } from '@/domain/records/task';
import { addCompany, signUp } from '@/features/account';
import { setServer } from '@/services/serverUrl';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { startTestServer } from '../../../backend/functions/testServer';
import {
  addTaskGroup,
  addWorkDayTask,
  deleteTaskGroup,
  deleteWorkDayTask,
  listenToTaskGroups,
  listenToWorkDayTasks,
} from '.';

const server = await startTestServer();
afterAll(server.stop);
setServer(server);

const { dispatch, getState } = createStore();
const soon = (check: () => void) => vi.waitFor(check, { timeout: 5000, interval: 20 });

const paint: WorkDayTask = {
  id: 'paint',
  title: 'Paint',
  description: '',
  color: 'red',
  billable: false,
  billableRate: '',
  billableRateModifierType: 'fixed',
  modifiesBaseWage: false,
  baseWageModifierValue: '',
  baseWageModifierType: 'percent',
};
const roof: TaskGroup = {
  id: 'roof',
  title: 'Roof',
  tasks: ['paint'],
  instructions: [{ id: 'a', text: 'Sweep', media: undefined }],
};

test('tasks and groups reach the store; a deleted task keeps its name', async () => {
  await expect(dispatch(deleteWorkDayTask('paint'))).rejects.toThrow('missing-company-pin');
  await dispatch(signUp('ann@people.test', 'correct horse'));
  const pin = getState().activeUser.data.id ?? '';
  const company = { pin, owner: pin, name: 'Acme' };
  await dispatch(addCompany(company));
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company });
  dispatch(listenToWorkDayTasks());
  dispatch(listenToTaskGroups());
  await soon(() => expect([getState().workDayTasks.loaded, getState().taskGroups.loaded]).toEqual([true, true]));

  await addWorkDayTask(pin, paint);
  await addWorkDayTask(pin, { ...paint, title: 'Paint walls' });
  await addTaskGroup(pin, roof);
  await dispatch(deleteWorkDayTask('paint'));
  await soon(() => {
    expect(getState().workDayTasks.cache.toJS()).toEqual({ paint: { ...paint, title: 'Paint walls', deleted: true } });
    expect(getState().taskGroups.cache.toJS()).toEqual({ roof });
  });
  await dispatch(deleteTaskGroup('roof'));
  await soon(() => expect(getState().taskGroups.cache.size).toBe(0));
  await expect(dispatch(deleteWorkDayTask('gone'))).rejects.toThrow();
});
