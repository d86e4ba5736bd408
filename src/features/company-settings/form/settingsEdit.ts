import type { Company } from '@/domain/records/company';
import { changedFields, type Together } from '@/domain/utils/mergeChanges';
import type { SettingsEdit } from '@/features/account';

type Settings = Partial<Company>;

const GROUPS: Together<Settings> = [
  ['payPeriod', 'cutOffs', 'payPeriodDescription'],
  ['locale', 'currencyCode'],
  ['timeFormatOption', 'showBreakTimes'],
];

export const editSettings = (opened: Settings, edited: Settings): SettingsEdit<Settings> => ({
  opened,
  edited,
  changes: (start) => settingsChanges(start, edited),
});

/** What a save has to write for the edits since a start. */
export function settingsChanges(start: Settings, edited: Settings): Settings {
  const changes = Object.entries(changedFields(start, edited, GROUPS));
  return Object.fromEntries(changes.filter(([, value]) => value !== undefined));
}
