import { beforeEach, vi } from 'vitest';
import { DEFAULT_CUSTOM_EXPORT_SETTINGS as DEFAULTS } from '@/domain/exports/exportSettings';
import { createStore } from '../createStore';
import { encodeSlice } from './encode';
import { createPersistor } from './persistor';

const log = vi.spyOn(console, 'debug').mockImplementation(() => {});
beforeEach(() => void log.mockClear());

/** The state of a start on a device that holds these slices. */
async function startWith(version: number | undefined, slices: Record<string, object>) {
  const texts = Object.entries(slices).map(([name, slice]) => [name, encodeSlice(slice)]);
  const store = createStore();
  const read = async () => ({ version, slices: Object.fromEntries(texts) });
  await createPersistor(store, { read, write: async () => true }).restored;
  return store.getState();
}

const { billableRate: _, ...include } = { ...DEFAULTS.detailedBreakdown.include, notes: true };
const customExportSettings = {
  formatting: { timeFormat: 'hours' },
  detailedBreakdown: { enabled: false, include },
  workDistribution: { enabled: false },
};

test('a report layout of version 3 keeps its choices and gains the new columns and sections', async () => {
  const { workDays } = await startWith(3, { workDays: { customExportSettings, exportEmail: 'ann@example.com' } });
  expect(log.mock.calls.flat()).toEqual([4, 5, 6].map((number) => `Stored state: migration ${number}`));
  expect(workDays).toMatchObject({
    exportEmail: 'ann@example.com',
    customExportSettings: {
      ...DEFAULTS,
      formatting: { timeFormat: 'hours' },
      detailedBreakdown: { enabled: false, include: { ...DEFAULTS.detailedBreakdown.include, notes: true } },
    },
  });
});

test.each([
  [5, true],
  [6, false],
])('the work distribution switched off in version %i', async (version, enabled) => {
  const { workDays } = await startWith(version, { workDays: { customExportSettings } });
  expect(workDays.customExportSettings).toMatchObject({ ...customExportSettings, workDistribution: { enabled } });
});

test('the company chosen before version 3 stays chosen', async () => {
  const slices = { company: { data: { pin: 'c' } }, usersCompanies: { loaded: true }, pushSettings: { loaded: true } };
  const state = await startWith(2, slices);
  expect(state.usersCompanies).toMatchObject({ activeCompanyPin: 'c', loaded: true });
  expect(state.pushSettings.loaded).toBe(true);
});

test('of a state without a version only the tips are kept', async () => {
  const initial = createStore().getState();
  const slices = { tips: { disabled: true }, company: { data: { pin: 'c' } }, workDays: { customExportSettings } };
  expect(await startWith(undefined, slices)).toEqual({ ...initial, tips: { ...initial.tips, disabled: true } });
});
