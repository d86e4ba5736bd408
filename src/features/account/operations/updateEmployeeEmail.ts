import { ref, set } from 'firebase/database';
import { database } from '@/services/firebase/database';
import { mayWrite } from '@/services/server/writeLock';
import type { AppThunk } from '@/store/dispatch';
import { getActiveUser, getUsersCompanies } from '@/store/selectors/getters';

/** Copies the user's new address into all their companies. */
export function updateEmployeeEmail(email: string): AppThunk<Promise<void>> {
  return async (_dispatch, getState) => {
    const { id } = getActiveUser(getState());
    if (!id || !mayWrite()) return;
    const records = Object.entries(getUsersCompanies(getState())).map(([pin, { owner }]) =>
      owner === id ? `Companies/${pin}` : `CompaniesUsers/${pin}/${id}`,
    );
    await Promise.all(records.map((path) => set(ref(database(), `${path}/email`), email)));
  };
}
