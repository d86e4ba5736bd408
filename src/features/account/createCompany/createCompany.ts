import { doc } from 'firebase/firestore';
import { CompanyOnboardingChecklistSteps } from '@/domain/constants';
import { extractError } from '@/domain/utils/errors';
import type { Company } from '@/domain/records/company';
import { getAppsFlyerId } from '@/services/analytics/appsFlyer';
import { firestore } from '@/services/firebase/firestore';
import { fetchRemoteConfig, getRemoteConfigValue } from '@/services/firebase/remoteConfig';
import { saveOnline } from '@/services/server/saveOnline';
import { transact } from '@/services/server/transact';
import { settings } from '@/settings';
import { ActionTypes } from '@/store/actionTypes';
import type { AppThunk } from '@/store/dispatch';
import { addCompany } from '../operations/membership';
import type { Wizard } from './wizard';

/** Makes the company and enters it. May be repeated: a company that stands is neither changed nor started anew. */
export function createCompany({ company, interests }: Pick<Wizard, 'company' | 'interests'>): AppThunk<Promise<void>> {
  return async (dispatch) => {
    await saveOnline(() => beginChecklist(company.pin));
    dispatch({ type: ActionTypes.WELCOME_OWNER, welcomeOwner: true });
    dispatch({ type: ActionTypes.COMPANY_INTERESTS_SELECTED, interests });
    const appsFlyerId = await getAppsFlyerId().catch(() => null);
    try {
      await dispatch(addCompany(complete(company, appsFlyerId)));
    } catch (error) {
      if (findRefusal(error)) dispatch({ type: ActionTypes.WELCOME_OWNER, welcomeOwner: false });
      throw error;
    }
  };
}

/** What to tell where no other try can help. */
export const findRefusal = (error: unknown) => refusals.get(extractError(error));

const refusals = new Map<string, 'company:owner_cannot_join' | 'company:by_invitation'>([
  ['already-exists', 'company:owner_cannot_join'],
  ['by-invitation', 'company:by_invitation'],
]);

/** A company's own server may take people by invitation only. */
export async function isByInvitation(): Promise<boolean> {
  if (settings.FIREBASE) return false;
  await fetchRemoteConfig();
  return getRemoteConfigValue('by_invitation');
}

const complete = (company: Company, appsFlyerId: string | null): Company => ({
  ...company,
  ...(appsFlyerId && { appsFlyerId }),
  name: company.name.trim(),
  displayName: company.displayName?.trim(),
});

/** One that was begun stays: its owner may be further along on another device. */
function beginChecklist(pin: string): Promise<void> {
  const checklist = doc(firestore(), 'CompanyOnboardingChecklist', pin);
  return transact(async (transaction) => {
    if ((await transaction.get(checklist)).exists()) return;
    transaction.set(checklist, { [CompanyOnboardingChecklistSteps.CREATE_COMPANY]: { complete: true } });
  });
}
