import { StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { IconButton } from '@/components/buttons/IconButton';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import type { OffsetTime } from '@/domain/dates/dates';
import type { WorkDay } from '@/domain/records/workDay';
import { numberWithSuffix } from '@/domain/utils/format';
import { t } from '@/i18n';
import type { Marks } from '../editor/editorState';
import type { TimeField } from '../editor/editTimes';
import { MissingField } from '../editor/MissingField';
import { TimePair } from './TimePair';

export interface WorkDayBreaksInputProps
  extends Pick<WorkDay, 'breaks'>, Pick<Marks, 'breaksIncomplete' | 'invalidBreakRanges'> {
  /** Of the work day: the pickers start from there. */
  initialDate: string;
  initialStartTime?: string | null;
  onChangeTime: (index: number, field: TimeField) => (time: OffsetTime) => void;
  addBreak: () => void;
  deleteBreak: (index: number) => () => void;
}

const PROPOSED_MINUTES = 30;

/** The breaks of a work day, each with its start and end. */
export function WorkDayBreaksInput(props: WorkDayBreaksInputProps) {
  const { initialDate, initialStartTime } = props;
  const breaks = props.breaks ?? [];
  const field = (index: number, name: TimeField, title: string, after?: string | null) => ({
    title,
    time: breaks[index]?.[name],
    error: props.breaksIncomplete?.[index]?.[name],
    modalProps: { initialDate: after || initialStartTime || initialDate, startMinsAhead: PROPOSED_MINUTES },
    onChangeTime: props.onChangeTime(index, name),
  });
  const isMarked = (index: number) =>
    props.invalidBreakRanges?.[index] || Object.values(props.breaksIncomplete?.[index] ?? {}).includes(true);

  return (
    <View style={styles.list}>
      {breaks.map((entry, index) => {
        const title = `${numberWithSuffix(index + 1)} Break`;
        return (
          <MissingField key={index} isMissing={isMarked(index)} role="group" aria-label={title}>
            <View style={styles.head}>
              <Text style={AppTheme.inputHeader}>{title}</Text>
              {props.invalidBreakRanges?.[index] && (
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
                onPress={props.deleteBreak(index)}
                style={styles.delete}
              />
            </View>
            <TimePair
              start={field(index, 'startTime', t('work_day:break_start'), breaks[index - 1]?.endTime)}
              end={field(index, 'endTime', t('work_day:break_end'), entry.startTime)}
            />
          </MissingField>
        );
      })}
      <ButtonSmall lightStyle label={t('common:add_break')} onPress={props.addBreak} style={styles.add} />
    </View>
  );
}

const styles = StyleSheet.create({
  list: { gap: spacing('md'), marginTop: spacing('md') },
  head: { ...AppTheme.row, gap: spacing('xs'), marginBottom: -spacing('xs') },
  delete: { marginStart: 'auto' },
  add: { alignSelf: 'flex-start' },
});
