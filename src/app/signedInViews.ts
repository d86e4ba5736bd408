// What people see once they have signed in. The web build makes one file of it: on a slow line, each further one costs a round trip.
export { DrawerContent } from './drawer/DrawerContent';
export { LiveData } from './live/LiveData';
export { Dashboard } from './navigation/Dashboard';
export { ManageCompaniesScreen } from '@/features/account/screens/ManageCompaniesScreen';
export { TimeSheetScreen } from '@/features/timesheets/screens/TimeSheetScreen';
export { WorkDaysScreen } from '@/features/timesheets/screens/WorkDaysScreen';
