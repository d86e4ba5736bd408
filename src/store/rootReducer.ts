import { combineReducers } from 'redux';
import type { AppAction } from './actions';
import { app } from './slices/app';
import { company } from './slices/company';
import { dates } from './slices/dates';
import { invoices } from './slices/invoices';
import { language } from './slices/language';
import { network } from './slices/network';
import { permissions } from './slices/permissions';
import { pushSettings } from './slices/pushSettings';
import { tabBar } from './slices/tabBar';
import { tips } from './slices/tips';
import { usersCompanies } from './slices/usersCompanies';
import { workDays } from './slices/workDays';
import { workDayTotals } from './slices/workDayTotals';

const slices = combineReducers({
  app,
  tabBar,
  // clients
  dates,
  // employees
  // activeUser
  // holidays
  workDays,
  company,
  // jobs
  invoices,
  language,
  network,
  // analytics
  // tutorial
  // roles
  pushSettings,
  // scheduling
  // notifications
  // timeOff
  tips,
  // chatMessaging
  permissions,
  // files
  usersCompanies,
  // companyInvites
  workDayTotals,
  // workDayTasks
  // taskGroups
});

export type RootState = ReturnType<typeof slices>;

export default function rootReducer(state: RootState | undefined, action: AppAction): RootState {
  return slices(state, action);
}
