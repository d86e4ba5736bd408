import type { RootState } from '../rootReducer';
import { activeUserTransform } from '../slices/activeUser';
import { chatMessagingTransform } from '../slices/chatMessaging';
import { companyTransform } from '../slices/company';
import { datesTransform } from '../slices/dates';
import { employeesTransform } from '../slices/employees';
import { filesTransform } from '../slices/files';
import { holidaysTransform } from '../slices/holidays';
import { jobsTransform } from '../slices/jobs';
import { notificationsTransform } from '../slices/notifications';
import { rolesTransform } from '../slices/roles';
import { schedulingTransform } from '../slices/scheduling';
import { timeOffTransform } from '../slices/timeOff';
import { tutorialTransform } from '../slices/tutorial';
import { usersCompaniesTransform } from '../slices/usersCompanies';
import { workDaysTransform } from '../slices/workDays';
import { decodeSlice } from './encode';
import type { SliceTransform } from './transforms';

type SliceName = keyof RootState;

/** What comes back from the device: slices may be missing, and so may fields of a slice. */
export type StoredState = { [Name in SliceName]?: Partial<RootState[Name]> };

/** A slice without a transform is stored whole. */
const transforms: { [Name in SliceName]?: SliceTransform<RootState[Name]> } = {
  activeUser: activeUserTransform,
  company: companyTransform,
  tutorial: tutorialTransform,
  workDays: workDaysTransform,
  dates: datesTransform,
  roles: rolesTransform,
  scheduling: schedulingTransform,
  jobs: jobsTransform,
  chatMessaging: chatMessagingTransform,
  employees: employeesTransform,
  usersCompanies: usersCompaniesTransform,
  notifications: notificationsTransform,
  timeOff: timeOffTransform,
  holidays: holidaysTransform,
  files: filesTransform,
};

const neverStored: readonly string[] = ['network', 'followed', 'payments', 'workDayTotals', 'invoices', 'analytics'];

/** What the device is to hold of the state, by slice. */
export function selectStored(state: RootState): Map<string, object> {
  const names = Object.keys(state).filter((name) => isStored(state, name));
  return new Map(names.map((name) => [name, save(state, name)]));
}

export function readStored(state: RootState, texts: Record<string, string>): StoredState {
  const stored: StoredState = {};
  for (const [name, text] of Object.entries(texts)) {
    if (isStored(state, name)) load(stored, name, text);
  }
  return stored;
}

/** Two levels deep: each stored field comes over the current one. */
export function layOver(state: RootState, stored: StoredState): RootState {
  const restored = { ...state };
  for (const name of Object.keys(stored)) {
    if (isStored(state, name)) restore(restored, stored, name);
  }
  return restored;
}

function isStored(state: RootState, name: string): name is SliceName {
  return Object.hasOwn(state, name) && !neverStored.includes(name);
}

function save<Name extends SliceName>(state: RootState, name: Name): Partial<RootState[Name]> {
  return transforms[name]?.save(state[name]) ?? state[name];
}

function load<Name extends SliceName>(stored: StoredState, name: Name, text: string): void {
  try {
    const saved: Partial<RootState[Name]> = decodeSlice(text);
    stored[name] = transforms[name]?.load(saved) ?? saved;
  } catch {
    // An unreadable slice starts anew; the others are none the worse for it.
  }
}

function restore<Name extends SliceName>(state: RootState, stored: StoredState, name: Name): void {
  state[name] = Object.assign({}, state[name], stored[name]);
}
