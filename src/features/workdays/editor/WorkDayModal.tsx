/*
 * Shows one work day in a bottom sheet and decides what that sheet holds. The provider hands its
 * operations down to the inner component, where useEditor supplies the state and useSaves builds
 * on that editor, so the two run in this order and the panels receive both. A status, loading or
 * failed, goes before the request for location permission, and that goes before the form. Beside
 * the form the same modal is rendered once more for a running clock, and closing that one may
 * close this sheet as well.
 */
import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { withFreshStart } from '@/components/dialogs/withFreshStart';
import { EmptyText } from '@/components/feedback/emptyStates';
import { Spinner } from '@/components/feedback/Spinner';
import { useToast } from '@/components/feedback/toast';
import { useOnChange } from '@/components/hooks/hooks';
import { SavingLock } from '@/components/inputs/SavingLock';
import { FullBottomSheetModal } from '@/components/sheets/FullBottomSheetModal';
import { AppTheme } from '@/components/theme';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { LocationPermission } from '../location/LocationPermission';
import { mayLocate } from '../location/permissionStatus';
import { wasForgotten } from '../provider/findDoubt';
import { WorkDayProvider } from '../provider/WorkDayProvider';
import type { WorkDayOperations } from '../provider/workDayOperations';
import { BottomPanel } from './BottomPanel';
import { ClockPanel } from './ClockPanel';
import { EditorLayout } from './EditorLayout';
import { wantsClock } from './editorState';
import { InnerSheets } from './InnerSheets';
import { TopPanel } from './TopPanel';
import { useEditor } from './useEditor';
import { useSaves } from './useSaves';
import type { WorkDayModalProps } from './workDayModalProps';

/** The sheet in which every work day is entered, clocked, corrected or deleted. */
export const WorkDayModal = withFreshStart((props: WorkDayModalProps) => (
  <WorkDayProvider>{(operations) => <Sheet {...props} operations={operations} />}</WorkDayProvider>
));

/**
 * Turns off closing by a downward drag. Made once outside the component, so that renders pass on
 * the same object.
 */
const NOT_DRAGGABLE = { enablePanDownToClose: false };
/** The form scrolls by itself, above its clock. */
const FITTING = { bounces: false, contentContainerStyle: AppTheme.flex };

function Sheet({ operations, ...props }: WorkDayModalProps & { operations: WorkDayOperations }) {
  const { visible, onRequestClose, alwaysShowUser } = props;
  const editor = useEditor(props);
  // Needs the editor from the line before. Its `running` names the save under way, such as
  // 'clockOut', which the check for an ended shift below relies on.
  const saves = useSaves(editor, operations, props);
  const { state, status, showLocation, runningClock } = editor;
  const toast = useToast();
  // A "Clock Out" that is still to be answered has its place.
  const locates = showLocation && !state.pressed;
  // Where no location is shown, or a press is still to be answered, the selector gives false
  // whatever the permission is. The permission request then cannot take the place of the form.
  const needsPermission = useAppSelector((root) => locates && !mayLocate(root.permissions.locationStatus));

  // Whoever clocks out here ends the shift themself, and may go on with its hours.
  useOnChange(state.isOver && saves.running !== 'clockOut', (isOver) => {
    // A change back to false must not close anything, nor may a sheet that is already hidden ask
    // its caller to close again.
    if (!isOver || !visible) return;
    // While another save is running the message is left out, but the sheet closes all the same.
    if (!saves.running) toast.show(t('work_day:no_longer_running'));
    onRequestClose();
  });

  // Closes the inner sheet first, then decides about this one. It stays open for the user's own
  // editor, for a state that does not want a clock, and for a clock whose start counts as
  // forgotten. In the remaining case both close.
  const closeClock = () => {
    runningClock.modal.onRequestClose();
    // On a shared tablet, people come to clock out this way, too. The next one must not find a "Clock In" for them.
    const isWaiting = editor.isOwn || !wantsClock(state) || wasForgotten(runningClock.subject?.startDate);
    if (!isWaiting) onRequestClose();
  };

  // Has to agree with the last branch of the JSX below. The form scrolls by itself, so the sheet's
  // keyboard scroll view is on just for the spinner, the error and the permission request.
  const showsForm = !status && !needsPermission;
  // With the permission request on show, closing goes straight to the caller. Otherwise the saves
  // handle it first.
  const leave = needsPermission ? onRequestClose : saves.handleRequestClose;
  const header = () => (
    <ModalTitleHeader
      title={t(state.opened ? 'work_day:edit_work_day' : 'work_day:add_work_day')}
      onRequestClose={leave}
    />
  );

  return (
    <FullBottomSheetModal
      visible={visible}
      onRequestClose={onRequestClose}
      onLeave={leave}
      modalProps={NOT_DRAGGABLE}
      headerComponent={header}
      keyboardScrollViewEnabled={!showsForm}
      scrollViewProps={showsForm ? FITTING : undefined}
    >
      {status ? (
        <Waiting onRetry={status === 'failed' ? editor.retry : undefined} />
      ) : needsPermission ? (
        <LocationPermission />
      ) : (
        <>
          <Form isOpen={visible}>
            <SavingLock style={AppTheme.flex}>
              <EditorLayout
                top={<TopPanel editor={editor} saves={saves} />}
                bottom={<BottomPanel editor={editor} saves={saves} />}
                foot={<ClockPanel editor={editor} saves={saves} />}
                refusals={saves.refusals}
                isRunning={Boolean(state.workDay.startDate)}
                onLocation={showLocation ? saves.onLocation : undefined}
              />
            </SavingLock>
          </Form>
          <InnerSheets editor={editor} saves={saves} />
          <WorkDayModal
            {...runningClock.modal}
            onRequestClose={closeClock}
            workDay={runningClock.subject}
            correctsClock={!wantsClock(state)}
            alwaysShowUser={alwaysShowUser}
          />
        </>
      )}
    </FullBottomSheetModal>
  );
}

/** Stays as it is while its sheet fades out: a slow phone has the planner behind it to render then. */
const Form = memo(
  ({ children }: { isOpen: boolean; children: ReactNode }) => children,
  (_, { isOpen }) => !isOpen,
);

/**
 * `onRetry` doubles as the sign of failure: with it come the error and a button, without it the
 * spinner. The caller passes it just for the status 'failed'.
 */
const Waiting = ({ onRetry }: { onRetry?: () => void }) => (
  <View style={styles.waiting}>
    {onRetry ? <EmptyText title={t('errors:common_title')} /> : <Spinner size="large" />}
    {onRetry && <ButtonSmall label={t('common:try_again')} onPress={onRetry} />}
  </View>
);

const styles = StyleSheet.create({ waiting: { ...AppTheme.alignCenter, flexGrow: 1, minHeight: 400 } });
