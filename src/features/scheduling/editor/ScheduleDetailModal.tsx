/*
 * Holds the sheet in which a schedule is viewed, made or edited. The reducer keeps the form, the
 * edit mode and the open dialog; the stored schedule comes from a hook of its own and is copied
 * into the form by an edit event. Until that event an existing schedule is read-only, while a new
 * one is editable from the start. Publishing passes through the hook that waits for uploads before
 * it reaches the save hook, and the sections and dialogs report back through the one send
 * function.
 */
import { useDeferredValue, useReducer, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { type DialogFrame, withFreshStart } from '@/components/dialogs/withFreshStart';
import { EmptyText } from '@/components/feedback/emptyStates';
import { Spinner } from '@/components/feedback/Spinner';
import { useOnChange } from '@/components/hooks/hooks';
import { SvgIds } from '@/components/icons/Icon';
import { defaultLayoutAnimation } from '@/components/motion/animations';
import { FormSheet } from '@/components/sheets/FormSheet';
import { AppTheme, spacing } from '@/components/theme';
import { EditModes } from '@/domain/constants';
import type { Schedule } from '@/domain/records/schedule';
import { applyScheduleChanges } from '@/domain/schedules/changes';
import { scheduleHasMaster } from '@/domain/schedules/scheduleDates';
import { useFormAfterUploads } from '@/features/instructions/views';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { isAdmin } from '@/store/selectors/company';
import { getJobs } from '@/store/selectors/getters';
import { ScheduleDateSection } from '../sections/ScheduleDateSection';
import { ScheduleRange } from '../sections/ScheduleRange';
import { EditorDialogs } from './EditorDialogs';
import { JobAndPeopleSection, TasksSection, TimesSection } from './editorSections';
import { type EditorEvent, editorReducer, type EditorState, startEditor } from './editorState';
import { ScheduleButtons } from './ScheduleButtons';
import { ScheduleOptions } from './ScheduleOptions';
import { SeriesDates } from './SeriesDates';
import { useOpenedSchedule } from './useOpenedSchedule';
import { useScheduleSave } from './useScheduleSave';

interface ScheduleDetailModalProps extends DialogFrame {
  /** Without one a new schedule is made. */
  scheduleId?: string | null;
  /** The day that the editor is opened for. */
  currentDate: string;
  /** Who a new schedule starts with. */
  initialUserId?: string | null;
  /**
   * Looked up among the jobs once the sheet opens; a later change of it doesn't reach the form.
   */
  initialJobId?: string | null;
  /** The sheet appears with its title bar first, and the body follows. */
  delayRender?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** Shows a schedule to everybody; admins make, change and delete schedules in it. */
export const ScheduleDetailModal = withFreshStart(function ScheduleDetail(props: ScheduleDetailModalProps) {
  const { visible, onRequestClose, currentDate, initialUserId, initialJobId, delayRender = true } = props;
  // With a delay the first render gets false and React follows at once with a second render in the
  // background that gets true. Without one it is true from the start.
  const isReady = useDeferredValue(true, !delayRender);
  // The opener forgets the id while the sheet is still on its way out.
  const [scheduleId] = useState(props.scheduleId);
  const last = useAppSelector(({ scheduling }) => scheduling.lastCreatedSchedule);
  const job = useAppSelector((store) => getJobs(store)[initialJobId ?? '']);

  // The second argument is used for the first render only: startEditor builds the state from it,
  // and from then on only events change that state.
  const [state, send] = useReducer(editorReducer, { currentDate, userId: initialUserId, job, last }, startEditor);
  const { stored, problem } = useOpenedSchedule(scheduleId, state.currentDate);
  // The running value names the action under way, so each button can show its own progress.
  const { running, publish, completeEditMaster, remove } = useScheduleSave(state, send, { visible, onRequestClose });
  // The publish button calls requestSave and not publish, because a picture that is still
  // uploading would otherwise be missing from the record.
  const { onUpload, waiting, requestSave, onLeave } = useFormAfterUploads(publish, { onRequestClose });
  const { form, edit, lastEditedDate } = state;
  // True for a new schedule, and for an existing one as soon as an edit has begun.
  const editable = !scheduleId || Boolean(edit);
  // Editors see the form. Others see the stored schedule with the changes of this day, such as
  // another address on the 13th only. It is empty until the schedule has loaded, and the body then
  // shows a spinner or the problem.
  const values = editable ? form : applyScheduleChanges(stored, state.currentDate);
  const isReplaced = problem === 'replaced';
  // The list under the sheet shows what stands on the day by now.
  useOnChange(isReplaced && !editable, (isOver) => isOver && onRequestClose());

  // False while the schedule is only viewed, which leaves the title bar without buttons.
  const buttons = editable && (
    <ScheduleButtons
      showDelete={Boolean(edit)}
      loading={running === 'publish' || waiting}
      deleteLoading={running === 'delete'}
      onSubmit={requestSave}
      onDelete={remove}
    />
  );
  // Chooses among three views: the viewed day, the dates of a series, or the one day being edited.
  // A new schedule has no edit mode and therefore gets the same dates as a series.
  const days = () => {
    if (!editable) return stored && <ViewedDay stored={stored} state={state} send={send} />;
    if (edit?.mode !== EditModes.single) return <SeriesDates form={form} send={send} />;
    // One day is moved by the same picker that chooses from when a series changes; the edit mode
    // decides what the picked day means.
    const pick = () => send({ type: 'open', dialog: 'EDIT_DATE' });
    return <ScheduleDateSection showWeekDay date={lastEditedDate} onPress={pick} />;
  };

  // While somebody edits, leaving goes through the upload hook; a viewer just closes. A replaced
  // schedule shows the spinner instead of an error, since the sheet is about to close. The dialogs
  // exist only for editors, and the options only once there is a stored schedule to edit.
  return (
    <FormSheet
      {...{ visible, onRequestClose }}
      onLeave={editable ? onLeave : onRequestClose}
      title={t('common:schedule')}
      HeaderRight={buttons}
    >
      <View style={[styles.body, props.style]}>
        {!values &&
          (problem && !isReplaced ? (
            <EmptyText svgId={SvgIds.schedules} title={t(problem)} />
          ) : (
            <Spinner size="large" style={styles.spinner} />
          ))}
        {values && isReady && (
          <>
            {days()}
            <TimesSection {...{ values, editable, send }} />
            <JobAndPeopleSection {...{ values, editable, send }} isPicking={state.dialog === 'EMPLOYEE'} />
            <TasksSection
              {...{ values, editable, send, scheduleId, onUpload }}
              date={lastEditedDate}
              onChatOpen={onRequestClose}
            />
          </>
        )}
      </View>
      {editable && isReady && <EditorDialogs state={state} send={send} onConfirmMaster={completeEditMaster} />}
      {stored && (
        <ScheduleOptions
          schedule={stored}
          date={state.currentDate}
          visible={state.dialog === 'OPTIONS'}
          onRequestClose={() => send({ type: 'close', dialog: 'OPTIONS' })}
          onEditSingle={() => startEditing(send, stored, EditModes.single)}
          onEditMaster={() => startEditing(send, stored, EditModes.master)}
        />
      )}
    </FormSheet>
  );
});

type Send = (event: EditorEvent) => void;

/**
 * Shows the range and the day to everybody, and the edit button to admins only.
 */
function ViewedDay({ stored, state, send }: { stored: Schedule; state: EditorState; send: Send }) {
  const mayEdit = useAppSelector(isAdmin);
  // A schedule with a master first asks whether the day or the series is meant. Any other goes
  // straight to editing its one day.
  const edit = () =>
    scheduleHasMaster(stored)
      ? send({ type: 'open', dialog: 'OPTIONS' })
      : startEditing(send, stored, EditModes.single);
  return (
    <View style={styles.day}>
      <ScheduleRange schedule={stored} />
      <View style={[AppTheme.rowBetween, styles.day]}>
        <ScheduleDateSection showWeekDay date={state.currentDate} containerStyle={AppTheme.flex} />
        {mayEdit && <ButtonSmall lightStyle svgId={SvgIds.edit} label={t('timeSheet:edit')} onPress={edit} />}
      </View>
    </View>
  );
}

function startEditing(send: Send, stored: Schedule, mode: EditModes): void {
  // Asked for before the event, because the state change of that event is what swaps the viewed
  // day for the form.
  defaultLayoutAnimation();
  send({ type: 'edit', mode, stored });
}

const styles = StyleSheet.create({
  body: { gap: spacing('lg'), paddingTop: spacing('md') },
  day: { gap: spacing('sm') },
  spinner: { alignSelf: 'center', marginVertical: spacing('xxl') },
});
