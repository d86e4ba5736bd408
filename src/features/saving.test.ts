/*
 * Saves task groups through saveDocument against a test server and checks what is merged when
 * somebody else has written in between. Each case plays the other person with direct Firestore
 * writes, then saves with the record as it was opened, or with null for a new one. The cases share
 * one server, one company and the switch that loses answers, so whoever turns that switch on must
 * turn it off again.
 */
import { getDoc, setDoc, updateDoc } from 'firebase/firestore';
import { vi } from 'vitest';
import type { Company } from '@/domain/records/company';
import { enterOwnCompany } from './testCompany';
import { createStore } from '@/store/createStore';
import { startTestServer } from '../../backend/functions/shared/testServer';
import { documentOf } from '@/services/firebase/firestore';
import { saveDocument } from '@/services/server/saveDocument';
import { setServer } from '@/services/server/serverUrl';

/**
 * Hoisted because vi.mock is moved above the imports and its factory reads this object.
 */
const line = vi.hoisted(() => ({ losesAnswers: false }));
vi.mock('@/services/server/saveOnline', () => ({
  saveOnline: async (write: () => Promise<unknown>) => {
    // The write goes through before the error, so the server holds the record although the caller
    // hears of a failure.
    await write();
    if (line.losesAnswers) throw new Error('timeout');
  },
}));

const server = await startTestServer();
afterAll(server.stop);
setServer(server);

// Ann saves a task group while somebody else works on it.
let company: Company;
beforeAll(async () => void (company = await enterOwnCompany(createStore())));
const group = (id: string) => documentOf(`CompanyTaskGroups/${company.pin}/TaskGroups/${id}`);
const read = async (id: string) => (await getDoc(group(id))).data();
const options = { lists: { tasks: 'ids', instructions: 'id' } };

test('lists and fields of two people both stand', async () => {
  const opened = { title: 'Roof', note: '', tasks: ['nail'], instructions: [{ id: 'a', text: 'A' }] };
  await setDoc(group('roof'), opened);
  await updateDoc(group('roof'), { tasks: ['nail', 'saw'], note: 'Bring ropes' });
  // Compared with the opened record, this changes the title, adds paint and removes instruction a.
  // The note is unchanged here, so the ropes of the other person stand.
  const edited = { ...opened, title: 'Roofs', tasks: ['nail', 'paint'], instructions: [] };
  await saveDocument(group('roof'), edited, opened, options);
  expect(await read('roof')).toEqual({
    title: 'Roofs',
    note: 'Bring ropes',
    tasks: ['nail', 'paint', 'saw'],
    instructions: [],
  });
});

test.each([
  ['a field', { title: 'Doors' }],
  ['a list', { tasks: ['saw'] }],
])('whoever saves %s of what is gone hears of it', async (_, change) => {
  const opened = { title: 'Door', tasks: ['nail'] };
  await expect(saveDocument(group('gone'), { ...opened, ...change }, opened, options)).rejects.toThrow(
    'record-deleted',
  );
});

test('a second press after a lost answer leaves alone what others did in between', async () => {
  const wall = { title: 'Wall', tasks: ['nail'] };
  line.losesAnswers = true;
  await expect(saveDocument(group('wall'), wall, null, options)).rejects.toThrow('timeout');
  line.losesAnswers = false;
  await updateDoc(group('wall'), { title: 'Brick wall', tasks: ['nail', 'saw'] });
  // The title is the one that the first press sent, so Brick wall stays. Paint is new since then
  // and joins the saw.
  await saveDocument(group('wall'), { ...wall, tasks: ['nail', 'paint'] }, null, options);
  expect(await read('wall')).toEqual({ title: 'Brick wall', tasks: ['nail', 'paint', 'saw'] });
});
