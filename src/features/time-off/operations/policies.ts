import { doc, setDoc, updateDoc } from 'firebase/firestore';
import type { TimeOffPolicy } from '@/domain/records/timeOff';
import { saveOnline } from '@/services/server/saveOnline';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors/getters';
import { policiesOf } from '../references';

/** Saves a new or an edited policy. One that was deleted meanwhile stays deleted. */
export function saveTimeOffPolicy(policy: TimeOffPolicy): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const pin = requirePin(getCompany(getState()).pin);
    const { deleted: _, ...fields } = policy;
    await saveOnline(() => setDoc(doc(policiesOf(pin), policy.id), fields, { mergeFields: Object.keys(fields) }));
    const isDeleted = getState().timeOff.policies.get(policy.id)?.deleted;
    const saved = isDeleted ? { ...fields, deleted: true } : fields;
    dispatch(forCompany(pin, { type: ActionTypes.TIME_OFF_POLICY_LOADED, policy: saved }));
  };
}

/** Requests and balances still name it. */
export function deleteTimeOffPolicy(policy: TimeOffPolicy): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const pin = requirePin(getCompany(getState()).pin);
    await saveOnline(() => updateDoc(doc(policiesOf(pin), policy.id), { deleted: true }));
    dispatch(forCompany(pin, { type: ActionTypes.TIME_OFF_POLICY_LOADED, policy: { ...policy, deleted: true } }));
  };
}

function requirePin(pin: string): string {
  if (!pin) throw new Error('missing company pin');
  return pin;
}
