import { ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { SheetModal } from '@/components/sheets/SheetModal';
import { SheetScrollView } from '@/components/sheets/sheetViews';
import { WorkDayTaskHistoryList, type WorkDayTaskHistoryListProps } from './WorkDayTaskHistoryList';

interface WorkDayTaskHistoryModalProps extends WorkDayTaskHistoryListProps {
  visible: boolean;
  onRequestClose: () => void;
}

/** The sheet with the tasks of a work day. */
export const WorkDayTaskHistoryModal = ({ visible, onRequestClose, ...list }: WorkDayTaskHistoryModalProps) => (
  <SheetModal
    visible={visible}
    onRequestClose={onRequestClose}
    tapToDismiss
    enableDynamicSizing
    snapPoints={undefined}
    headerComponent={() => (
      <ModalTitleHeader isSnapping title={list.t('common:work_day_tasks')} onRequestClose={onRequestClose} />
    )}
  >
    <SheetScrollView>
      <WorkDayTaskHistoryList {...list} />
    </SheetScrollView>
  </SheetModal>
);
