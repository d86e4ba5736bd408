/*
 * Shows the current task, measure and dates as buttons and opens a picker for each. The choices
 * themselves live with the caller: they come in as props and go out through the three callbacks,
 * while the only state here is which picker is open. The modal for custom dates stands apart from
 * that state and is opened through its ref, from a row of the dates list. A preset is reported
 * together with its range, so the caller need not work it out.
 */
import { useRef, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { ButtonSmall, type ButtonSmallProps } from '@/components/buttons/ButtonSmall';
import type { ModalHandle } from '@/components/dialogs/useModalRef';
import { SvgIds } from '@/components/icons/Icon';
import { OptionsModal, type OptionsModalOption } from '@/components/pickers/OptionsModal';
import { spacing } from '@/components/theme';
import { dayjs } from '@/domain/dates/dates';
import type { DateRange } from '@/domain/records/dateRange';
import { formatTextPayPeriod } from '@/domain/utils/format';
import { DateRangeSelectModal } from '@/features/calendar/views';
import type { Lookup } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getWorkDayTasksCache, hasWagesAccess } from '@/store/selectors';
import { SelectWorkDayTaskModalContent } from '../pickers/SelectWorkDayTaskModalContent';
import {
  DATA_FILTERS,
  type DataFilter,
  DATE_FILTERS,
  type DateFilter,
  getDataFilterTitle,
  getDateFilterTitle,
  getDateRangeByFilter,
} from './filters';
import { formatDay } from './WorkDayTaskAnalyticsChart';

interface ToolbarProps {
  t: Lookup;
  /** "" for all tasks. */
  taskFilter: string;
  dataFilter: DataFilter;
  /**
   * Marks the row in the list of dates; the text on the button comes from `dateRange`.
   */
  dateFilter: DateFilter;
  dateRange: DateRange;
  onFilterByTask: (taskId: string) => void;
  onFilterByData: (filter: DataFilter) => void;
  onFilterByDate: (filter: DateFilter, range: DateRange) => void;
  style?: StyleProp<ViewStyle>;
}

export function WorkDayTasksAnalyticsToolbar(props: ToolbarProps) {
  const { t, taskFilter, dataFilter, dateFilter, dateRange, onFilterByTask, onFilterByData, onFilterByDate } = props;
  const taskTitle =
    useAppSelector((state) => getWorkDayTasksCache(state).get(taskFilter)?.title) || t('common:all_tasks');
  // Without this right there is no button for the measure, so its list cannot be opened from here.
  const showsCosts = useAppSelector(hasWagesAccess);
  // One value for three pickers, so opening one replaces another; undefined when none is open.
  const [open, setOpen] = useState<'task' | 'measure' | 'dates'>();
  const close = () => setOpen(undefined);
  const customRange = useRef<ModalHandle>(null);

  const measures = DATA_FILTERS.map((filter) => ({
    value: filter,
    text: getDataFilterTitle(filter, t),
    selected: filter === dataFilter,
    onPress: () => onFilterByData(filter),
  }));
  // Worked out at each render, so the ranges follow the current day. On 31 March 2024 the row for
  // the last seven days describes 24 to 30 March.
  const presets = DATE_FILTERS.map((filter): OptionsModalOption => {
    const row = { value: filter, text: getDateFilterTitle(filter, t), selected: filter === dateFilter };
    // Leaves before getDateRangeByFilter, which would answer with the last seven days. The press
    // only opens the modal; the filter changes once a range is confirmed, so backing out keeps the
    // old choice.
    if (filter === 'customRange') return { ...row, onPress: () => customRange.current?.open() };
    // The described range is the very one handed over on a press, so the row cannot promise other
    // days than it selects.
    const range = getDateRangeByFilter(filter);
    // Today is the only preset of a single day, so it is written as one date and not as a period.
    const description = filter === 'today' ? formatDay(range.start) : formatTextPayPeriod(range);
    return { ...row, description, onPress: () => onFilterByDate(filter, range) };
  });
  // Equal ends, as with today or a custom range of one day, put a single date with its year on the
  // button, such as "Mar 31 2024".
  const { start, end } = dateRange;

  // With a task chosen, the first button clears it instead of opening the picker, and its
  // accessibility label says so. Choosing another task therefore takes two steps.
  return (
    <View style={[styles.row, props.style]}>
      {taskFilter ? (
        <FilterButton
          label={taskTitle}
          accessibilityLabel={`${t('common:clear')}: ${taskTitle}`}
          svgId={SvgIds.close}
          iconSize={13}
          onPress={() => onFilterByTask('')}
        />
      ) : (
        <FilterButton label={taskTitle} onPress={() => setOpen('task')} />
      )}
      {showsCosts && <FilterButton label={getDataFilterTitle(dataFilter, t)} onPress={() => setOpen('measure')} />}
      <FilterButton
        label={start === end ? dayjs(start).format('MMM DD YYYY') : formatTextPayPeriod(dateRange, true)}
        onPress={() => setOpen('dates')}
      />
      <SelectWorkDayTaskModalContent
        t={t}
        visible={open === 'task'}
        onRequestClose={close}
        onWorkDayTaskPress={({ id }) => {
          // Only the id goes up; the title on the button is looked up in the store again, so a
          // renamed task shows its new name.
          onFilterByTask(id);
          close();
        }}
      />
      <OptionsModal visible={open === 'measure'} onRequestClose={close} options={measures} />
      <OptionsModal visible={open === 'dates'} onRequestClose={close} options={presets} />
      <DateRangeSelectModal
        ref={customRange}
        onConfirm={(range) => {
          // `close` would not reach this modal, as its visibility does not depend on `open`.
          customRange.current?.close();
          onFilterByDate('customRange', range);
        }}
      />
    </View>
  );
}

/**
 * The props are spread last, so the clear button can replace the arrow and its size. A caller that
 * passes `labelProps` replaces the whole object and has to repeat the limit of one line.
 */
const FilterButton = (props: ButtonSmallProps) => (
  <ButtonSmall
    lightStyle
    rightIcon
    svgId={SvgIds.arrowDown}
    iconSize={18}
    labelProps={{ numberOfLines: 1 }}
    {...props}
  />
);

const styles = StyleSheet.create({ row: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing('sm') } });
