import { doc } from 'firebase/firestore';
import type { CompanyInviteLink } from '@/domain/records/invitations';
import { isPermissionDenied } from '@/domain/utils/errors';
import { firestore } from '@/services/firebase/firestore';
import { callFunction } from '@/services/firebase/functions';
import { removeDocument } from '@/services/server/saveDocument';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors/getters';

/** Reads the active company's link. After a failure the held one stays. */
export function loadCompanyInviteLink(): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    if (pin) await dispatch(askForLink('getCompanyInviteLink', pin));
  };
}

/** Gives the company's link, a new one if need be. */
export function createCompanyInviteLink(pin: string): AppThunk<Promise<CompanyInviteLink>> {
  return (dispatch) => dispatch(askForLink<CompanyInviteLink>('createCompanyInviteLink', pin));
}

/** The link stops working. */
export function deleteCompanyInviteLink(linkId: string): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    try {
      await removeDocument(doc(firestore(), 'CompanyInviteLinks', linkId));
      dispatch(forCompany(pin, { type: ActionTypes.LOAD_COMPANY_INVITE_LINK_SUCCESS, link: null }));
    } catch (error) {
      // The rules also refuse a link that is gone already, by another admin or by a try without an answer.
      if (!isPermissionDenied(error) || (await dispatch(askForLink('getCompanyInviteLink', pin)))?.uid === linkId)
        throw error;
    }
  };
}

function askForLink<Link extends CompanyInviteLink | null>(name: string, pin: string): AppThunk<Promise<Link>> {
  return async (dispatch) => {
    const link = await withTimeLimit(callFunction<Link>(name, pin));
    dispatch(forCompany(pin, { type: ActionTypes.LOAD_COMPANY_INVITE_LINK_SUCCESS, link }));
    return link;
  };
}
