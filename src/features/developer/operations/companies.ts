import { limitToFirst, orderByChild, query, ref, remove, startAt } from 'firebase/database';
import type { Features } from '@/domain/constants';
import type { Company } from '@/domain/records/company';
import { updateCompanyFeature } from '@/features/account';
import { database, readValue } from '@/services/firebase/database';
import { callAppServer } from '@/services/server/appServer';
import { saveOnline } from '@/services/server/saveOnline';
import { pastWriteLock } from '@/services/server/writeLock';
import { ActionTypes } from '@/store/actionTypes';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors/getters';

export type SendOption = 'all' | 'active' | 'inactive';

/** The first company whose name sorts at or after the text. Capitals sort before small letters. */
export async function findCompany(text: string): Promise<Company | undefined> {
  const first = query(ref(database(), 'Companies'), orderByChild('name'), startAt(text), limitToFirst(1));
  return Object.values((await readValue<Record<string, Company>>(first)) ?? {})[0];
}

export const viewAsCompany = (companyOwner: string) => ({ type: ActionTypes.VIEW_AS_COMPANY, companyOwner });

/** Switches a feature of the company in use off. */
export function disableFeature(feature: Features): AppThunk<Promise<void>> {
  return (dispatch) => pastWriteLock(() => dispatch(updateCompanyFeature(feature, false)));
}

/** Leaves a feature of the company in use to its default. */
export function clearFeature(feature: Features): AppThunk<Promise<void>> {
  return (_dispatch, getState) => {
    const place = ref(database(), `Companies/${getCompany(getState()).pin}/features/${feature}`);
    return pastWriteLock(() => saveOnline(() => remove(place)));
  };
}

/** Has the server write to the owners of a group of companies. */
export async function emailCompanies(subject: string, message: string, sendOption: SendOption): Promise<void> {
  await pastWriteLock(() => callAppServer('admin/emailCompanies', { subject, message, sendOption }));
}
