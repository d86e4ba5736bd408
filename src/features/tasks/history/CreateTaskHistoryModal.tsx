import type { Ref } from 'react';
import { StyleSheet } from 'react-native';
import { HeaderSlot, ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { ReanimatedCenterModal } from '@/components/dialogs/ReanimatedCenterModal';
import type { ModalHandle } from '@/components/dialogs/useModalRef';
import { spacing } from '@/components/theme';
import { CreateTaskHistory, type CreateTaskHistoryProps } from './CreateTaskHistory';

interface CreateTaskHistoryModalProps extends Omit<CreateTaskHistoryProps, 'style'> {
  onRequestClose: () => void;
  /** Called once it has closed. */
  onDismiss?: () => void;
  ref?: Ref<ModalHandle>;
}

export const CreateTaskHistoryModal = ({ onRequestClose, onDismiss, ref, ...form }: CreateTaskHistoryModalProps) => (
  <ReanimatedCenterModal ref={ref} onDismiss={onDismiss}>
    <HeaderSlot value="modal">
      <ModalTitleHeader title={form.t('common:add_task')} onRequestClose={onRequestClose} />
    </HeaderSlot>
    <CreateTaskHistory {...form} style={styles.form} />
  </ReanimatedCenterModal>
);

const styles = StyleSheet.create({ form: { padding: spacing('lg'), paddingTop: spacing('md') } });
