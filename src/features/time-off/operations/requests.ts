import { doc, type DocumentReference, Timestamp, type Transaction } from 'firebase/firestore';
import { deepEqual } from '@/domain/utils/collections';
import { DAY_MS, dayNumber } from '@/domain/dates/dates';
import type { ApprovalStatus, TimeOffRequest } from '@/domain/records/timeOff';
import { hasPaidDays } from '@/domain/timeOff/payMarks';
import { saveSurely } from '@/services/server/saveSurely';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getActiveUser, getCompany, getTimeOffRequestCache } from '@/store/selectors/getters';
import { requestsOf } from '../references';

// The server books requests into the balances. Here each change looks at the stored request first, so that a second try
// after a lost answer, or a second admin, changes nothing twice.

/** Files a new request. */
export function saveTimeOffRequest(request: TimeOffRequest): AppThunk<Promise<void>> {
  return async (_dispatch, getState) => {
    const dateRange = [request.startDate, request.endDate].map((day) => Timestamp.fromMillis(dayNumber(day) * DAY_MS));
    try {
      await changeRequest(getCompany(getState()).pin, request.id, (transaction, reference, stored) => {
        if (!stored) transaction.set(reference, { ...request, dateRange });
        else if (!isSameRequest(stored, request)) throw new Error('request-already-saved');
      });
    } catch (error) {
      // Of a write whose answer was lost the listener tells.
      const delivered = getTimeOffRequestCache(getState()).get(request.id);
      if (!delivered || !isSameRequest(delivered, request)) throw error;
    }
  };
}

/** Decides a request that is still pending. */
export function approveRequest(
  request: TimeOffRequest,
  approved: boolean,
  approvalNote: string,
): AppThunk<Promise<void>> {
  return async (_dispatch, getState) => {
    const approvalStatus: ApprovalStatus = approved ? 'approved' : 'denied';
    const decision = { approvalStatus, approvedBy: getActiveUser(getState()).id ?? '', approvalNote };
    await changeRequest(getCompany(getState()).pin, request.id, (transaction, reference, stored) => {
      if (!stored) throw new Error('record-deleted');
      if (stored.approvalStatus === 'pending') transaction.update(reference, decision);
      else if (!deepEqual(stored, { ...stored, ...decision })) throw new Error('request-not-pending');
    });
  };
}

/** Deletes a request as the user was `asked` about it. If it has been paid since, it stays, and is the answer. */
export function deleteTimeOffRequest(asked: TimeOffRequest): AppThunk<Promise<TimeOffRequest | undefined>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const paid = await changeRequest(pin, asked.id, (transaction, reference, stored) => {
      if (stored && hasPaidDays(stored) && !hasPaidDays(asked)) return stored;
      if (stored) transaction.delete(reference);
      return undefined;
    });
    if (!paid) dispatch(forCompany(pin, { type: ActionTypes.TIME_OFF_REQUEST_DELETED, requestId: asked.id }));
    return paid;
  };
}

type Change<Result> = (
  transaction: Transaction,
  reference: DocumentReference<TimeOffRequest, TimeOffRequest>,
  stored: TimeOffRequest | undefined,
) => Result;

async function changeRequest<Result>(pin: string, id: string, change: Change<Result>): Promise<Result> {
  if (!pin) throw new Error('missing company');
  const reference = doc(requestsOf(pin), id);
  return saveSurely(async (transaction) => change(transaction, reference, (await transaction.get(reference)).data()));
}

const isSameRequest = (a: TimeOffRequest, b: TimeOffRequest): boolean => deepEqual(asked(a), asked(b));

/** What the person chose. The rest follows from the balance and the clock, or is the admin's. */
const asked = ({ policy, submittedBy, note, startDate, endDate, startTime, endTime, spanOfDay }: TimeOffRequest) => ({
  policy,
  submittedBy,
  note,
  startDate,
  endDate,
  startTime,
  endTime,
  spanOfDay,
});
