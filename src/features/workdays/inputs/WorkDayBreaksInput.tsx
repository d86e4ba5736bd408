import { StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { IconButton } from '@/components/buttons/IconButton';
import { useAlert } from '@/components/dialogs/alert';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import type { OffsetTime } from '@/domain/dates/dates';
import { numberWithSuffix } from '@/domain/utils/format';
import { getMomentTime } from '@/domain/workDays/clockTime';
import { t } from '@/i18n';
import { onBreakDay, type TimeField } from '../editor/editTimes';
import { MissingField } from '../editor/MissingField';
import type { Editor } from '../editor/useEditor';
import { TimePair } from './TimePair';

const PROPOSED_MINUTES = 30;

interface WorkDayBreaksInputProps {
  editor: Editor;
  emptyMessage?: string;
}

/** The breaks of a work day, each with its start and end. */
export function WorkDayBreaksInput({ editor, emptyMessage }: WorkDayBreaksInputProps) {
  const { state, dispatch, company } = editor;
  const { workDay, marks } = state;
  const { breaksIncomplete, invalidBreakRanges } = marks;
  const breaks = workDay.breaks ?? [];
  const alert = useAlert();

  const pick = (index: number, field: TimeField, title: string, after?: string | null) => ({
    title,
    time: breaks[index]?.[field],
    error: breaksIncomplete?.[index]?.[field],
    // The pickers start from there.
    modalProps: { initialDate: after || workDay.startTime || workDay.date, startMinsAhead: PROPOSED_MINUTES },
    onChangeTime(picked: OffsetTime) {
      const { quarterHourRounding } = company;
      const time = onBreakDay(workDay, getMomentTime(picked, { startOfMinute: true, quarterHourRounding }));
      dispatch({ type: 'breakTime', index, field, time });
    },
  });
  const confirmDelete = (index: number) => {
    const remove = () => dispatch({ type: 'deleteBreak', index });
    if (!breaks[index]?.startTime && !breaks[index]?.endTime) return remove();
    alert(t('work_day:delete_break_title'), t('work_day:delete_break_message'), [
      { text: t('common:no') },
      { text: t('common:yes'), onPress: remove },
    ]);
  };
  const isMarked = (index: number) =>
    invalidBreakRanges?.[index] || Object.values(breaksIncomplete?.[index] ?? {}).includes(true);

  return (
    <View style={styles.list}>
      {breaks.map((entry, index) => {
        const title = `${numberWithSuffix(index + 1)} Break`;
        return (
          <MissingField key={index} isMissing={isMarked(index)} role="group" aria-label={title}>
            <View style={styles.head}>
              <Text style={AppTheme.inputHeader}>{title}</Text>
              {invalidBreakRanges?.[index] && (
                <View role="img" aria-label={t('errors:invalid_break_range_title')}>
                  <Icon svgId={SvgIds.infoCircle} size={15} tint={colors.red} />
                </View>
              )}
              <IconButton
                lightStyle
                icon={SvgIds.close}
                size={10}
                iconTint={colors.textMeta}
                accessibilityLabel={t('work_day:delete_break_title')}
                onPress={() => confirmDelete(index)}
                style={styles.delete}
              />
            </View>
            <TimePair
              start={pick(index, 'startTime', t('work_day:break_start'), breaks[index - 1]?.endTime)}
              end={pick(index, 'endTime', t('work_day:break_end'), entry.startTime)}
            />
          </MissingField>
        );
      })}
      {breaks.length === 0 && emptyMessage && <Text style={AppTheme.textMeta}>{emptyMessage}</Text>}
      <ButtonSmall
        lightStyle
        label={t('common:add_break')}
        onPress={() => dispatch({ type: 'addBreak' })}
        style={styles.add}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  list: { gap: spacing('md'), marginTop: spacing('md') },
  head: { ...AppTheme.row, gap: spacing('xs'), marginBottom: -spacing('xs') },
  delete: { marginStart: 'auto' },
  add: { alignSelf: 'flex-start' },
});
