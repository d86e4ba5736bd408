import { DEFAULT_CUSTOM_EXPORT_SETTINGS } from '@/domain/exports/exportSettings';
import type { CustomExportSettings } from '@/domain/records/exportSettings';
import { completeExportSettings } from '../exportSettings';
import { initialState as initialInvoices } from '../slices/invoices';
import { initialState as initialPushSettings } from '../slices/pushSettings';
import type { StoredState } from './slices';

export const LATEST_VERSION = 6;

/** Each takes a stored state from the version before its own. */
const migrations: ((state: StoredState) => StoredState)[] = [
  // 1: everything but the tips starts anew.
  ({ tips }) => ({ tips }),
  // 2: the push settings are new.
  (state) => ({ ...state, pushSettings: initialPushSettings }),
  // 3: the chosen company moves from the loaded record to the user's companies.
  (state) => ({
    ...state,
    usersCompanies: { ...state.usersCompanies, activeCompanyPin: state.company?.data?.pin || null },
  }),
  // 4: the report layout gains columns and sections.
  (state) => withExportSettings(state, completeExportSettings),
  // 5: the invoices start anew.
  (state) => ({ ...state, invoices: { ...initialInvoices } }),
  // 6: how time spreads over jobs and tasks is shown, whatever was chosen before.
  (state) =>
    withExportSettings(state, (stored) => ({
      ...completeExportSettings(stored),
      workDistribution: { ...DEFAULT_CUSTOM_EXPORT_SETTINGS.workDistribution },
    })),
];

/** Brings a stored state up to date; one without a version is older than all of them. */
export function migrate(state: StoredState, version = 0): StoredState {
  return migrations.slice(version).reduce((migrated, migration, index) => {
    console.debug(`Stored state: migration ${version + index + 1}`);
    return migration(migrated);
  }, state);
}

function withExportSettings(
  state: StoredState,
  change: (stored: Partial<CustomExportSettings>) => CustomExportSettings,
): StoredState {
  const { workDays } = state;
  return { ...state, workDays: { ...workDays, customExportSettings: change(workDays?.customExportSettings ?? {}) } };
}
