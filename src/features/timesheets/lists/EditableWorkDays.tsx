import { type ComponentProps, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppTheme, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import type { WorkDay } from '@/domain/records/workDay';
import { WorkDayModal } from '@/features/workdays/views';
import { navigationToEmployeeHoursScreen } from '@/services/navigation/leaving';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppSelector } from '@/store/hooks';
import { getActiveUser, isAdmin } from '@/store/selectors';
import { WorkDaysSectionList } from './WorkDaysSectionList';

/** A screen's sections of work days, with their editor and the way to each person's hours; a card in a wide window. */
export function EditableWorkDays(
  props: Omit<ComponentProps<typeof WorkDaysSectionList>, 'onEdit' | 'onUserPress' | 'style'>,
) {
  const navigation = useAppNavigation();
  const { webLayout } = useDimensions();
  const admin = useAppSelector(isAdmin);
  const ownId = useAppSelector((state) => getActiveUser(state).id ?? null);
  const [edited, setEdited] = useState<WorkDay | null>(null);
  return (
    <View style={webLayout ? AppTheme.screenContainer : AppTheme.container}>
      <WorkDaysSectionList
        {...props}
        style={webLayout && styles.card}
        onEdit={setEdited}
        onUserPress={({ id }) => navigationToEmployeeHoursScreen(navigation, admin, ownId, id)}
      />
      <WorkDayModal visible={!!edited} workDay={edited} onRequestClose={() => setEdited(null)} />
    </View>
  );
}

const styles = StyleSheet.create({
  card: { ...AppTheme.sectionContainer, ...AppTheme.card, marginVertical: spacing('xl'), overflow: 'hidden' },
});
