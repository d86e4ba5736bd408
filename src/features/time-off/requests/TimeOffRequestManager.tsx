import { useState } from 'react';
import { useIsOpen, withFreshStart } from '@/components/dialogs/withFreshStart';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import { generateDefaultTimeOffRequestState } from '@/domain/timeOff/requests';
import { t } from '@/i18n';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getActiveUser, getTimeOffRequestCache, isAdmin } from '@/store/selectors';
import { EditorSheet, type SheetProps } from '../forms/EditorSheet';
import { useOneWrite } from '../forms/useOneWrite';
import { saveTimeOffRequest } from '../operations/requests';
import { NewRequest } from './NewRequest';
import { SavedRequest } from './SavedRequest';

interface TimeOffRequestManagerProps extends SheetProps {
  /** Without one it makes a new request. */
  request?: TimeOffRequest;
}

export const TimeOffRequestManagerModal = withFreshStart(TimeOffRequestManager);

function TimeOffRequestManager({ request, ...sheet }: TimeOffRequestManagerProps) {
  const dispatch = useAppDispatch();
  const viewer = { id: useAppSelector(getActiveUser).id ?? '', isAdmin: useAppSelector(isAdmin) };
  const [form, setForm] = useState(() => generateDefaultTimeOffRequestState(viewer.id));
  const stored = useAppSelector((state) => getTimeOffRequestCache(state).get((request ?? form).id));
  const [submitting, write] = useOneWrite<'submit'>();
  const [submitted, setSubmitted] = useState(false);
  const isOpen = useIsOpen(sheet.visible);
  const close = () => {
    if (isOpen()) sheet.onRequestClose();
  };

  const submitRequest = async (built: TimeOffRequest) => {
    const now = Date.now();
    const save = () => dispatch(saveTimeOffRequest({ ...built, createdAt: now, updatedAt: now }));
    if (submitted || !(await write('submit', save, 'request_not_submitted'))) return;
    setSubmitted(true);
    close();
  };

  const isSending = !!submitting || submitted;
  // The stored request wins: another admin may decide it, and one whose answer was lost may have arrived after all.
  const saved = isSending ? undefined : (stored ?? request);
  return (
    <EditorSheet {...sheet} title={t('timeOff:request')}>
      {saved ? (
        <SavedRequest request={saved} viewer={viewer} onDeleted={close} />
      ) : (
        <NewRequest
          form={form}
          change={(fields) => setForm((current) => ({ ...current, ...fields }))}
          viewer={viewer}
          isSending={isSending}
          onSubmit={submitRequest}
        />
      )}
    </EditorSheet>
  );
}
