import type { Company } from '@/domain/records/company';
import { changedFields } from '@/domain/utils/mergeChanges';
import type { SettingsEdit } from '@/features/account';

type Settings = Partial<Company>;

/** Keys that make sense only together: mixed with another admin's, they would give what nobody chose. */
const GROUPS: (keyof Company)[][] = [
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
  const keys = new Set(Object.keys(changedFields(start, edited)));
  for (const group of GROUPS) {
    if (group.some((key) => keys.has(key))) group.forEach((key) => keys.add(key));
  }
  return Object.fromEntries(Object.entries(edited).filter(([key, value]) => keys.has(key) && value !== undefined));
}
