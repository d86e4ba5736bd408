import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, fireEvent, screen } from '@testing-library/react';
import type { ReactElement } from 'react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { renderInScreen } from '@/components/renderInScreen';
import type { Company } from '@/domain/records/company';
import type { Job } from '@/domain/records/job';
import { createStore } from '@/store/createStore';
import { initial, seenBy } from '@/store/selectors/seenBy';
import { ClientPicker } from '../clients/ClientPicker';
import { createNewJob } from '../editor/jobForm';
import { JobPickerModal } from './JobPickerModal';

const KEY = 'LAST_PICKED_JOB';
const NAMES = ['ANNEX', 'Anvil', 'Barn', 'Dock', 'Gym', 'Panna', 'Shed'];
const job = (name: string): Job => ({ ...createNewJob(), id: name, name });
const close = vi.fn();
const picked = vi.fn();
const sheet = { visible: true, onRequestClose: close };
beforeEach(() => void vi.clearAllMocks());

interface Scene {
  names?: string[];
  recent?: string;
  user?: string;
  company?: Partial<Company>;
}

async function show(view: ReactElement, { names = NAMES, recent = '[]', user = 'ann', company }: Scene) {
  await AsyncStorage.setItem(KEY, recent);
  const jobs = [...names.map(job), { ...job('Old'), archived: true }];
  const data = Object.fromEntries(jobs.map((item) => [item.id, item]));
  const store = createStore(seenBy(user, company, { jobs: { ...initial.jobs, data } }));
  await act(async () => renderInScreen(<Provider store={store}>{view}</Provider>));
}

const listed = () => screen.queryAllByText(new RegExp(`^(${NAMES.join('|')}|Old)$`)).map((row) => row.textContent);

test.each([
  ['active jobs come first, in their order', NAMES, '["Shed","Old","a client","Barn"]', ['Shed', 'Barn']],
  ['a short list needs none', NAMES.slice(0, 6), '["Barn"]', []],
  ['damaged text is none', NAMES, '["Barn"', []],
  ['a value that is no list is none', NAMES, '7', []],
])('recent picks: %s', async (_, names, recent, first) => {
  await show(<JobPickerModal {...sheet} />, { names, recent });
  expect(listed()).toEqual([...first, ...names]);
});

test.each([
  ['Gym', '["Gym","Barn","Dock"]'],
  ['Dock', '["Barn","Dock","Shed"]'],
])('picking %s leaves the recent picks as %s', async (name, stored) => {
  await show(<JobPickerModal {...sheet} jobPicked={picked} />, { recent: '["Barn","Dock","Shed"]' });
  screen.getAllByText(name)[0]?.click();
  expect(picked.mock.calls).toMatchObject([[{ id: name }]]);
  expect(close).toHaveBeenCalledTimes(1);
  expect(await AsyncStorage.getItem(KEY)).toBe(stored);
});

test('the search finds any part of a name; among several jobs a pick toggles and the sheet stays', async () => {
  await show(<JobPickerModal {...sheet} multiSelect selectedJobIds={['Panna']} onJobIdsChanged={picked} />, {});
  fireEvent.change(screen.getByLabelText('Search'), { target: { value: 'ann' } });
  expect(listed()).toEqual(['ANNEX', 'Panna']);
  for (const row of screen.getAllByRole('checkbox')) fireEvent.click(row);
  expect(picked.mock.calls).toEqual([[['Panna', 'ANNEX']], [[]]]);
  expect(close).not.toHaveBeenCalled();
});

test('the chip clears the choice', async () => {
  await show(<JobPickerModal {...sheet} selectedJob={job('Gym')} jobPicked={picked} />, {});
  fireEvent.click(screen.getByText('Selected'));
  expect(picked.mock.calls).toEqual([[undefined]]);
  expect(close).toHaveBeenCalledTimes(1);
});

test.each<[string, Partial<Company>, string[]]>([
  ['ann', {}, ['New Job', 'Add client']],
  ['zoe', {}, []],
  ['zoe', { openJobAccess: true }, ['New Job']],
  ['zoe', { employeeAccess: { clients: 'edit' } }, ['Add client']],
])('%s in a company with %j is offered %j', async (user, company, offered) => {
  const both = (
    <>
      <JobPickerModal {...sheet} />
      <ClientPicker {...sheet} onClientPicked={picked} />
    </>
  );
  await show(both, { user, company });
  expect(screen.queryAllByText(/^(New Job|Add client)$/).map((button) => button.textContent)).toEqual(offered);
});
