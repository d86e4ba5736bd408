import { useState } from 'react';
import { useFormWrite } from '@/components/dialogs/useWrite';
import { type DialogFrame, useIsOpen, withFreshStart } from '@/components/dialogs/withFreshStart';
import { FormSheet } from '@/components/sheets/FormSheet';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import { generateDefaultTimeOffRequestState } from '@/domain/timeOff/requests';
import { t } from '@/i18n';
import { serverTime } from '@/services/firebase/serverTime';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getActiveUser, getTimeOffRequestCache, isAdmin } from '@/store/selectors';
import { saveTimeOffRequest } from '../operations/requests';
import { NewRequest } from './NewRequest';
import { SavedRequest } from './SavedRequest';

interface TimeOffRequestManagerProps extends DialogFrame {
  /** Without one it makes a new request. */
  request?: TimeOffRequest;
}

export const TimeOffRequestManagerModal = withFreshStart(TimeOffRequestManager);

function TimeOffRequestManager({ request, ...sheet }: TimeOffRequestManagerProps) {
  const dispatch = useAppDispatch();
  const viewer = { id: useAppSelector(getActiveUser).id ?? '', isAdmin: useAppSelector(isAdmin) };
  const [form, setForm] = useState(() => generateDefaultTimeOffRequestState(viewer.id));
  const stored = useAppSelector((state) => getTimeOffRequestCache(state).get((request ?? form).id));
  const { busy, write } = useFormWrite(sheet);
  const [submitted, setSubmitted] = useState(false);
  const isOpen = useIsOpen(sheet.visible);

  const submitRequest = async (built: TimeOffRequest) => {
    const now = serverTime();
    const save = () => dispatch(saveTimeOffRequest({ ...built, createdAt: now, updatedAt: now }));
    const failure = {
      title: t('errors:request_not_submitted_title'),
      message: t('errors:request_not_submitted_message'),
    };
    if (await write(save, { failure })) setSubmitted(true);
  };

  const isSending = busy || submitted;
  // The stored request wins: another admin may decide it, and one whose answer was lost may have arrived after all.
  const saved = isSending ? undefined : (stored ?? request);
  return (
    <FormSheet {...sheet} title={t('timeOff:request')}>
      {saved ? (
        <SavedRequest request={saved} viewer={viewer} onDeleted={() => isOpen() && sheet.onRequestClose()} />
      ) : (
        <NewRequest
          form={form}
          change={(fields) => setForm((current) => ({ ...current, ...fields }))}
          viewer={viewer}
          isSending={isSending}
          onSubmit={submitRequest}
        />
      )}
    </FormSheet>
  );
}
