import { type ComponentType, useMemo, useRef } from 'react';
import { WorkDayOptionSheets, type WorkDaySheetsHandle } from './WorkDayOptionSheets';
import type { WorkDayOptionsOpeners, WorkDayOptionsProps } from './workDayOptionsProps';

/** Gives a list of work days its options, notes, task and edit history sheets. */
export function withWorkDayOptions<Props extends object>(List: ComponentType<Props & WorkDayOptionsOpeners>) {
  return function WithWorkDayOptions(props: Props & WorkDayOptionsProps) {
    const { onEdit, onUserPress, onJobPress, showPaid } = props;
    const sheets = useRef<WorkDaySheetsHandle>(null);
    const openers = useMemo<WorkDayOptionsOpeners>(
      () => ({
        openOptionsModal: (workDay, workDays) => sheets.current?.open('options', workDay, workDays),
        openNotesModal: (workDay) => sheets.current?.open('notes', workDay),
        onWorkDayTasksPress: (workDay) => sheets.current?.open('tasks', workDay),
      }),
      [],
    );
    return (
      <>
        <List {...props} {...openers} />
        <WorkDayOptionSheets ref={sheets} {...{ onEdit, onUserPress, onJobPress, showPaid }} />
      </>
    );
  };
}
