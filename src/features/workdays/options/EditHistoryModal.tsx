import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { EmptyText } from '@/components/feedback/emptyStates';
import { SvgIds } from '@/components/icons/Icon';
import { SheetScrollView } from '@/components/sheets/sheetViews';
import { TitledSheet } from '@/components/sheets/TitledSheet';
import { Text } from '@/components/text/Text';
import { AppTheme, iconSize, spacing } from '@/components/theme';
import { dayjs } from '@/domain/dates/dates';
import type { EditHistoryEntry } from '@/domain/records/workDay';
import { capitalize } from '@/domain/utils/format';
import { EmployeeSimpleItem } from '@/features/employees/views';
import { t } from '@/i18n';

interface EditHistoryModalProps {
  history?: readonly EditHistoryEntry[] | null;
  visible: boolean;
  onRequestClose: () => void;
}

/** Who saved a work day, on which device and when; the oldest first. */
export function EditHistoryModal({ history, visible, onRequestClose: close }: EditHistoryModalProps) {
  const { bottom } = useSafeAreaInsets();
  // Those of a device without a connection arrive last.
  const entries = Object.values(history ?? [])
    .filter(Boolean)
    .sort((one, other) => one.timestamp - other.timestamp);
  return (
    <TitledSheet visible={visible} onRequestClose={close} onLeave={close} title={t('common:edit_history')}>
      <SheetScrollView contentContainerStyle={{ paddingBottom: bottom + spacing('lg') }}>
        {entries.map((entry, index) => (
          <EmployeeSimpleItem
            key={`edit-history-${entry.employeeId}-${entry.timestamp}`}
            employeeId={entry.employeeId}
            avatarSize={iconSize('md')}
            isLast={index === entries.length - 1}
            renderExtra={() => <Details {...entry} />}
          />
        ))}
        {entries.length === 0 && <EmptyText svgId={SvgIds.history} title={t('work_day:empty_submitted_by_history')} />}
      </SheetScrollView>
    </TitledSheet>
  );
}

const Details = ({ deviceInfo, timestamp }: EditHistoryEntry) => (
  <View style={styles.details}>
    {deviceInfo && <Text style={AppTheme.text}>{`${capitalize(String(deviceInfo.brand))} - ${deviceInfo.model}`}</Text>}
    <Text style={AppTheme.textMeta}>{dayjs(timestamp).format('LLL')}</Text>
  </View>
);

const styles = StyleSheet.create({ details: { marginStart: iconSize('md') + spacing('md') } });
