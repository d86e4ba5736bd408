import { Image, Platform } from 'react-native';
import { extractError } from '@/domain/utils/errors';
import type { Company, UsersCompaniesEntry } from '@/domain/records/company';
import { t } from '@/i18n';
import { logAppsFlyerEvent } from '@/services/analytics/appsFlyer';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { readValue } from '@/services/firebase/database';
import { callFunction } from '@/services/firebase/functions';
import { callChecked } from '@/services/server/callChecked';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import { ActionTypes } from '@/store/actionTypes';
import type { AppThunk } from '@/store/dispatch';
import { getActiveUser } from '@/store/selectors/getters';
import { listPins } from '../listeners/companyAccess';
import { createCompanyInviteLink } from './inviteLinks';

const LOGO_LIMIT = 3000;

/** Creates a company and enters it. Repeating a call that got no answer is safe. */
export function addCompany(company: Company): AppThunk<Promise<void>> {
  return async (dispatch) => {
    const { pin, owner } = company;
    dispatch({ type: ActionTypes.COMPANY_ADD_REQUEST, company });
    try {
      await withTimeLimit(callFunction('addCompany', company));
    } catch (error) {
      dispatch({ type: ActionTypes.EMIT_EVENT, event: 'SERVER_ERROR' });
      dispatch({ type: ActionTypes.COMPANY_ADD_REQUEST_FAILURE, error: extractError(error) });
      throw error;
    }
    dispatch({ type: ActionTypes.SET_COMPANY_ACTIVE, companyPin: pin, company });
    void logFirebaseEvent(Platform.OS === 'web' ? 'web_add_company' : 'AddCompany');
    void logAppsFlyerEvent('af_add_company', { id: pin, owner });
    // Without a link the invite screen makes one.
    dispatch(createCompanyInviteLink(pin)).catch(() => {});
  };
}

/** Joins with the PIN of a pending member and enters the company. */
export function joinCompany(invitePin: string): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    dispatch({ type: ActionTypes.COMPANY_JOIN_REQUEST });
    try {
      const userId = getActiveUser(getState()).id;
      const company = await withTimeLimit(callFunction<Company | null>('joinCompany', { userId, invitePin }));
      if (!company?.pin) throw new Error('invalid-data');
      // The badge should show it at once, but nobody waits long for a picture.
      if (company.logo) await withTimeLimit(Image.prefetch(company.logo), LOGO_LIMIT).catch(() => {});
      dispatch({ type: ActionTypes.SET_COMPANY_ACTIVE, companyPin: company.pin, company });
    } catch (error) {
      dispatch({ type: ActionTypes.COMPANY_JOIN_REQUEST_FAILURE, error: joinErrorText(error) });
      throw error;
    }
  };
}

/** The company leaves the user's list when the server has changed it. */
export async function leaveCompany(companyPin: string, userId: string): Promise<void> {
  await callChecked('leaveCompany', { companyPin, userId }, async () => {
    const listed = await readValue<UsersCompaniesEntry>(`UsersCompanies/${userId}`);
    return !listPins(listed).includes(companyPin);
  });
}

export function joinErrorText(failure: unknown): string {
  switch (extractError(failure)) {
    case 'user-is-owner':
      return t('company:owner_cannot_join');
    case 'invalid-pin':
      return t('company:invalid_pin');
    case 'too-many-requests':
      return t('company:too_many_pins');
    case 'company-not-found':
      return t('company:not_exist');
    case 'already-joined-company':
      return t('company:already_joined');
    case 'was-dismissed':
      return t('company:dismissed');
    case 'pending-employee-not-found':
      return t('company:invite_for_diff_user');
    default:
      return t('common:network_error_message');
  }
}
