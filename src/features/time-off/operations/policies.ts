import { doc } from 'firebase/firestore';
import type { TimeOffPolicy } from '@/domain/records/timeOff';
import { changedFields, type Together } from '@/domain/utils/mergeChanges';
import { markDeleted, saveDocument } from '@/services/server/saveDocument';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getCompany, getTimeOffPolicies } from '@/store/selectors/getters';
import { policiesOf } from '../references';

const lists = { assignedEmployees: 'idsOrAll' };
/** Balances go by the day, also where the form hides it. */
const together: Together<TimeOffPolicy> = [['modifiedYearEnd', 'yearEnd']];

/** Saves a new policy, or what was changed in one since it was `opened`. One that was deleted meanwhile stays deleted. */
export function saveTimeOffPolicy(policy: TimeOffPolicy, opened: TimeOffPolicy | null = null): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const pin = requirePin(getCompany(getState()).pin);
    await saveDocument(doc(policiesOf(pin), policy.id), policy, opened, { lists, together });
    const known = getTimeOffPolicies(getState()).get(policy.id);
    const saved = { ...policy, ...known, ...(opened ? changedFields(opened, policy, together) : policy) };
    dispatch(forCompany(pin, { type: ActionTypes.TIME_OFF_POLICY_LOADED, policy: saved }));
  };
}

/** Requests and balances still name it. */
export function deleteTimeOffPolicy(policy: TimeOffPolicy): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const pin = requirePin(getCompany(getState()).pin);
    await markDeleted(doc(policiesOf(pin), policy.id));
    dispatch(forCompany(pin, { type: ActionTypes.TIME_OFF_POLICY_LOADED, policy: { ...policy, deleted: true } }));
  };
}

function requirePin(pin: string): string {
  if (!pin) throw new Error('missing company pin');
  return pin;
}
