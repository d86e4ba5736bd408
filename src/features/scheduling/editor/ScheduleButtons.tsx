/*
 * Renders the publish button and, on request, a delete button before it. Delete can't be pressed
 * while publishing runs.
 */
import { StyleSheet } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { colors } from '@/components/theme';
import { t } from '@/i18n';

interface ScheduleButtonsProps {
  /**
   * The detail sheet sets this once a stored schedule is being edited, so a new one has no delete
   * button.
   */
  showDelete: boolean;
  loading: boolean;
  deleteLoading: boolean;
  onSubmit: () => void;
  onDelete: () => void;
}

/** What the title bar of a schedule that is being edited holds. */
export const ScheduleButtons = ({ showDelete, loading, deleteLoading, onSubmit, onDelete }: ScheduleButtonsProps) => (
  <>
    {showDelete && (
      <ButtonSmall
        label={t('common:delete')}
        disabled={loading}
        loading={deleteLoading}
        onPress={onDelete}
        style={styles.delete}
      />
    )}
    <ButtonSmall bigPadding label={t('common:publish')} loading={loading} onPress={onSubmit} />
  </>
);

const styles = StyleSheet.create({ delete: { backgroundColor: colors.red } });
