/*
 * Builds a title bar for a schedule, with a close action and, if it is editable, the publish
 * button and an optional delete button. It holds no state; the caller says which action is
 * loading.
 */
import { StyleSheet } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { colors } from '@/components/theme';
import { t } from '@/i18n';

interface ScheduleHeaderProps {
  isEditable: boolean;
  showDelete: boolean;
  loading: boolean;
  deleteLoading: boolean;
  onSubmit: () => void;
  onDelete: () => void;
  onRequestClose: () => void;
}

export function ScheduleHeader(props: ScheduleHeaderProps) {
  const { isEditable, showDelete, loading, deleteLoading, onSubmit, onDelete, onRequestClose } = props;
  // This is false for a read-only schedule, and showDelete then has no effect, because the delete
  // button sits inside the same condition.
  const buttons = isEditable && (
    <>
      {showDelete && (
        <ButtonSmall label={t('common:delete')} loading={deleteLoading} onPress={onDelete} style={styles.delete} />
      )}
      <ButtonSmall bigPadding label={t('common:publish')} loading={loading} onPress={onSubmit} />
    </>
  );
  return <ModalTitleHeader title={t('common:schedule')} onRequestClose={onRequestClose} HeaderRight={buttons} />;
}

const styles = StyleSheet.create({ delete: { backgroundColor: colors.red } });
