import { get, orderByChild, query, ref } from 'firebase/database';
import { extractError } from '@/domain/errors';
import type { Employee } from '@/domain/records/people';
import { deliverRecords } from '@/features/account';
import { database } from '@/services/firebase/database';
import type { Stop } from '@/services/listeners/listenersManager';
import { addRealtimeListener } from '@/services/listeners/realtimeListener';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors/getters';

/** Keeps the active company's members as they are stored, with the wages that the user may see. */
export function listenEmployees(): AppThunk<Stop> {
  return (dispatch, getState) => {
    const { pin } = getCompany(getState());
    dispatch({ type: ActionTypes.EMPLOYEE_REQUEST });
    return addRealtimeListener(
      'employees',
      membersOf(pin),
      (snapshot) => dispatch(deliverRecords(pin, { employees: snapshot.val() ?? {} })),
      (error) => dispatch(forCompany(pin, { type: ActionTypes.EMPLOYEE_REQUEST_FAILURE, error: extractError(error) })),
    );
  };
}

/** All members of any company, without wages; null when it has none. */
export async function fetchEmployees(companyPin: string): Promise<Record<string, Employee> | null> {
  return (await get(membersOf(companyPin))).val();
}

/** Without the wage. */
export async function getEmployee(companyPin: string, userId: string): Promise<Employee | null> {
  return (await get(ref(database(), `CompaniesUsers/${companyPin}/${userId}`))).val();
}

const membersOf = (pin: string) => query(ref(database(), `CompaniesUsers/${pin}`), orderByChild('name'));
