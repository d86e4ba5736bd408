import { useEffect } from 'react';
import { lazyLoadModule } from '@/domain/platform/modules';
import type { Company } from '@/domain/records/company';
import { ActionTypes } from '@/store/actionTypes';
import type { AppThunk } from '@/store/dispatch';
import { useAppDispatch } from '@/store/hooks';
import { getCompany } from '@/store/selectors/getters';

const PAUSE = 400;

/** Enters the chosen company after a moment, or none. A company that is not at hand is read first. */
export function useCompanySwitch(pin: string | null, company: Company | undefined): void {
  const dispatch = useAppDispatch();
  useEffect(() => {
    let isCurrent = true;
    const finish = async () => {
      if (!pin || company) {
        dispatch(enter(company ?? null));
        return;
      }
      const found = await find(pin);
      if (!isCurrent) return;
      if (found) dispatch(enter(found));
      else dispatch({ type: ActionTypes.SET_COMPANY_ACTIVE, companyPin: null });
    };
    const timer = setTimeout(() => void finish(), PAUSE);
    return () => {
      isCurrent = false;
      clearTimeout(timer);
    };
  }, [pin, company, dispatch]);
}

/** A company that has been entered already stays: entering it anew would empty what its listeners have brought. */
const enter =
  (company: Company | null): AppThunk =>
  (dispatch, getState) => {
    if (company && company.pin === getCompany(getState()).pin) return;
    dispatch({ type: ActionTypes.CHANGE_COMPANY, company });
  };

async function find(pin: string): Promise<Company | null> {
  try {
    const { readCompany } = await lazyLoadModule(() => import('../operations/company'));
    const company = await readCompany(pin);
    return company?.pin === pin ? company : null;
  } catch {
    return null;
  }
}
