import { ref } from 'firebase/database';
import { employeeFromCompany } from '@/domain/company/people';
import type { Company } from '@/domain/records/company';
import type { Employee } from '@/domain/records/people';
import { database } from '@/services/firebase/database';
import { addRealtimeListener } from '@/services/listeners/realtimeListener';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import type { RootState } from '@/store/rootReducer';
import { getActiveUser, getCompany, getEmployees } from '@/store/selectors/getters';
import { seesAllWages, type Wages, withOwnerWage, withWages } from './wages';

/** What three listeners delivered last. Wages come apart, since not everybody may see them. */
interface LiveRecords {
  pin: string;
  company?: Company;
  employees?: Record<string, Employee>;
  wages?: Wages;
  /** Where the wages come from. */
  wagesPath?: string;
  /** Runs from the first delivery on. */
  patience?: ReturnType<typeof setTimeout>;
  isPatient: boolean;
}

/** So long the first records wait for their wages: costs should not flash as zero. */
const PATIENCE = 2000;

let live: LiveRecords = { pin: '', isPatient: true };

/** Forgets what was delivered before a company was entered. */
export function beginLiveRecords(pin: string): void {
  clearTimeout(live.patience);
  live = { pin, isPatient: true };
}

/** Takes what the listener of the company or of its members delivers. */
export function deliverRecords(pin: string, records: Partial<Pick<LiveRecords, 'company' | 'employees'>>): AppThunk {
  return (dispatch) => {
    if (live.pin !== pin) beginLiveRecords(pin);
    Object.assign(live, records);
    dispatch(followWages(live));
    dispatch(publish(live));
  };
}

/** The right to see all wages may come and go. */
function followWages(records: LiveRecords): AppThunk {
  return (dispatch, getState) => {
    const { pin, company, employees } = records;
    const { id } = getActiveUser(getState());
    if (!company || !employees || !id) return;

    const all = `Wages/${pin}`;
    const own = `${all}/${id}`;
    const path = seesAllWages(company, employees, id) ? all : own;
    if (path === records.wagesPath) return;
    records.wagesPath = path;

    const listen = (source: string) =>
      addRealtimeListener(
        'wages',
        ref(database(), source),
        (snapshot) => {
          if (records !== live) return;
          const delivered = snapshot.val();
          records.wages = source === all ? (delivered ?? {}) : delivered === null ? {} : { [id]: delivered };
          dispatch(publish(records));
        },
        () => {
          if (source === all) listen(own);
        },
      );
    const { [id]: ownWage } = records.wages ?? {};
    if (path === own && records.wages) records.wages = ownWage === undefined ? {} : { [id]: ownWage };
    listen(path);
  };
}

function publish(records: LiveRecords): AppThunk {
  return (dispatch, getState) => {
    const { pin, company, employees, wages, isPatient } = records;
    if (!wages && isPatient) {
      records.patience ??= setTimeout(() => {
        records.isPatient = false;
        if (records === live) dispatch(publish(records));
      }, PATIENCE);
      return;
    }
    const { id } = getActiveUser(getState());
    const shown = wages ?? knownWages(getState(), records);
    if (company) {
      const merged = withOwnerWage(company, shown);
      dispatch(forCompany(pin, { type: ActionTypes.COMPANY_REQUEST_SUCCESS, company: merged }));
    }
    if (employees) {
      const merged = withWages(employees, shown, id);
      dispatch(forCompany(pin, { type: ActionTypes.EMPLOYEE_REQUEST_SUCCESS, employees: merged }));
    }
  };
}

/** What the app has shown until now, as far as the user may still see it. */
function knownWages(state: RootState, { pin, company, employees = {} }: LiveRecords): Wages {
  const { id } = getActiveUser(state);
  const known = getCompany(state);
  if (known.pin !== pin || !id) return {};
  const people = [...Object.values(getEmployees(state)), employeeFromCompany(known)];
  const seesAll = company && seesAllWages(company, employees, id);
  return Object.fromEntries(
    people.flatMap((person) => (person.wage && (seesAll || person.id === id) ? [[person.id, person.wage]] : [])),
  );
}
