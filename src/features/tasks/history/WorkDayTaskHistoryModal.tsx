import type { DialogFrame } from '@/components/dialogs/withFreshStart';
import { SheetScrollView } from '@/components/sheets/sheetViews';
import { TitledSheet } from '@/components/sheets/TitledSheet';
import { WorkDayTaskHistoryList, type WorkDayTaskHistoryListProps } from './WorkDayTaskHistoryList';

interface WorkDayTaskHistoryModalProps extends DialogFrame, WorkDayTaskHistoryListProps {}

/** The sheet with the tasks of a work day. */
export const WorkDayTaskHistoryModal = ({ visible, onRequestClose, ...list }: WorkDayTaskHistoryModalProps) => (
  <TitledSheet visible={visible} onRequestClose={onRequestClose} title={list.t('common:work_day_tasks')}>
    <SheetScrollView>
      <WorkDayTaskHistoryList {...list} />
    </SheetScrollView>
  </TitledSheet>
);
