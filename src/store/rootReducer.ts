import { combineReducers } from 'redux';
import type { AppAction } from './actions';
import { activeUser } from './slices/activeUser';
import { analytics } from './slices/analytics';
import { app } from './slices/app';
import { chatMessaging } from './slices/chatMessaging';
import { clients } from './slices/clients';
import { company } from './slices/company';
import { companyInvites } from './slices/companyInvites';
import { dates } from './slices/dates';
import { employees } from './slices/employees';
import { files } from './slices/files';
import { followed } from './slices/followed';
import { holidays } from './slices/holidays';
import { invoices } from './slices/invoices';
import { jobs } from './slices/jobs';
import { language } from './slices/language';
import { network } from './slices/network';
import { notifications } from './slices/notifications';
import { payments } from './slices/payments';
import { permissions } from './slices/permissions';
import { pushSettings } from './slices/pushSettings';
import { roles } from './slices/roles';
import { scheduling } from './slices/scheduling';
import { tabBar } from './slices/tabBar';
import { taskGroups } from './slices/taskGroups';
import { timeOff } from './slices/timeOff';
import { tips } from './slices/tips';
import { tutorial } from './slices/tutorial';
import { usersCompanies } from './slices/usersCompanies';
import { workDays } from './slices/workDays';
import { workDayTasks } from './slices/workDayTasks';
import { workDayTotals } from './slices/workDayTotals';

const slices = combineReducers({
  app,
  tabBar,
  clients,
  dates,
  employees,
  activeUser,
  followed,
  holidays,
  workDays,
  company,
  jobs,
  invoices,
  language,
  network,
  analytics,
  tutorial,
  roles,
  pushSettings,
  scheduling,
  notifications,
  timeOff,
  tips,
  chatMessaging,
  payments,
  permissions,
  files,
  usersCompanies,
  companyInvites,
  workDayTotals,
  workDayTasks,
  taskGroups,
});

export type RootState = ReturnType<typeof slices>;

export default function rootReducer(state: RootState | undefined, action: AppAction): RootState {
  return slices(state, action);
}
