import { extractError } from '@/domain/utils/errors';
import type { Company } from '@/domain/records/company';
import type { CompanyInvite } from '@/domain/records/invitations';
import { callFunction } from '@/services/firebase/functions';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import type { AppAction } from '@/store/actions';
import { ActionTypes } from '@/store/actionTypes';
import type { AppThunk } from '@/store/dispatch';
import { getActiveUser } from '@/store/selectors/getters';

/** Reads which companies have invited the user's address. */
export function loadCompanyInvites(): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { id } = getActiveUser(getState());
    const forUser = (action: AppAction) => {
      if (getActiveUser(getState()).id === id) dispatch(action);
    };
    dispatch({ type: ActionTypes.COMPANY_INVITES_LOADING });
    try {
      const companyInvites = await withTimeLimit(callFunction<CompanyInvite[]>('loadCompanyInvites', {}));
      forUser({ type: ActionTypes.COMPANY_INVITES_SUCCESS, companyInvites });
    } catch (error) {
      forUser({ type: ActionTypes.COMPANY_INVITES_FAILURE, error: extractError(error) });
      throw error;
    }
  };
}

/** Joins a company that invited the user's address. */
export function acceptCompanyEmailInvite(invite: { companyPin: string; name: string }): AppThunk<Promise<Company>> {
  return async (dispatch) => {
    const company = await accept('acceptCompanyEmailInvite', invite);
    dispatch({ type: ActionTypes.COMPANY_INVITE_ACCEPTED, companyPin: company.pin });
    return company;
  };
}

/** Joins the company of an invitation link. */
export const acceptCompanyInviteLink = (invite: { name: string; linkId: string }): Promise<Company> =>
  accept('acceptCompanyInviteLink', invite);

/** Fails with "company-not-found" when the company is gone. */
async function accept(name: string, invite: object): Promise<Company> {
  const company = await withTimeLimit(callFunction<Company | null>(name, invite));
  if (!company?.pin) throw new Error('company-not-found');
  return company;
}
