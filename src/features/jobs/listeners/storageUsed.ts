import { addDocumentListener } from '@/services/listeners/firestoreListener';
import type { Stop } from '@/services/listeners/listenersManager';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors/getters';
import { storageUsedOf } from '../references';

/** Keeps how many bytes the active company's files take. */
export function listenToStorageUsed(): AppThunk<Stop> {
  return (dispatch, getState) => {
    const { pin } = getCompany(getState());
    if (!pin) return () => {};
    return addDocumentListener('StorageUsed', storageUsedOf(pin), (snapshot) => {
      const storageUsed = snapshot.data() ?? { bytes: 0 };
      dispatch(forCompany(pin, { type: ActionTypes.UPDATE_STORAGE_USED, storageUsed }));
    });
  };
}
