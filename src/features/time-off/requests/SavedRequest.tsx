import { useState } from 'react';
import { Keyboard, View } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { DeleteButton } from '@/components/dialogs/dialogButtons';
import { deletedText, type FailureText, useWrite } from '@/components/dialogs/useWrite';
import { useSaving } from '@/components/dialogs/withFreshStart';
import { confirmDeleteItem } from '@/domain/platform/alerts';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import { hasPaidDays } from '@/domain/timeOff/payMarks';
import { extractError, isDeletedMeanwhile } from '@/domain/utils/errors';
import { t } from '@/i18n';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getTimeOffPolicies } from '@/store/selectors';
import { formStyles } from '../forms/formStyles';
import { approveRequest, deleteTimeOffRequest } from '../operations/requests';
import { ApprovalBlock, type Decision } from './ApprovalBlock';
import { BalanceBox } from './BalanceBox';
import { RequestFields } from './RequestFields';
import { canDelete, showsApproval, type Viewer } from './requestForm';

interface SavedRequestProps {
  request: TimeOffRequest;
  viewer: Viewer;
  onDeleted: () => void;
}

/** A request that can no longer be changed, only decided or deleted. */
export function SavedRequest({ request: stored, viewer, onDeleted }: SavedRequestProps) {
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const policy = useAppSelector((state) => getTimeOffPolicies(state).get(stored.policy));
  const { busy, running, write } = useWrite<Decision | 'delete'>();
  useSaving(busy);
  const [decided, setDecided] = useState<TimeOffRequest>();
  // The own decision shows at once, before a listener has brought it.
  const request = stored.approvalStatus === 'pending' ? (decided ?? stored) : stored;

  const submitApproval = async (approvalStatus: Decision, note: string) => {
    Keyboard.dismiss();
    const approvalNote = note.trim();
    const decide = () => dispatch(approveRequest(request, approvalStatus === 'approved', approvalNote));
    if (await write(decide, { button: approvalStatus, failure: describeFailure })) {
      setDecided({ ...request, approvalStatus, approvalNote, approvedBy: viewer.id });
    }
  };
  const confirmDelete = async (asked: TimeOffRequest) => {
    const warning = hasPaidDays(asked) ? t('timeOff:delete_paid') : undefined;
    if (busy || !(await confirmDeleteItem(alert, t, warning))) return;
    const remove = async () => {
      const paid = await dispatch(deleteTimeOffRequest(asked));
      if (paid && !canDelete(paid, viewer)) throw new Error('request-paid');
      return paid;
    };
    const outcome = await write(remove, { button: 'delete' });
    if (outcome?.result) await confirmDelete(outcome.result);
    else if (outcome) onDeleted();
  };

  return (
    <View style={formStyles.column}>
      {showsApproval(request, policy) && (
        <>
          <ApprovalBlock request={request} isAdmin={viewer.isAdmin} running={running} onDecide={submitApproval} />
          <View style={formStyles.rule} />
        </>
      )}
      <RequestFields request={request} showsSubmitter={viewer.isAdmin} />
      <BalanceBox request={request} />
      {canDelete(request, viewer) && (
        <DeleteButton loading={running === 'delete'} onPress={() => confirmDelete(request)} />
      )}
    </View>
  );
}

function describeFailure(error: unknown): FailureText {
  if (isDeletedMeanwhile(error)) return deletedText();
  const failure = extractError(error) === 'request-not-pending' ? 'request_decided' : 'approval_not_submitted';
  return { title: t(`errors:${failure}_title`), message: t(`errors:${failure}_message`) };
}
