/*
 * Shows the dialog in which a time is entered by clock or by typing, and optionally its day.
 * Entries go into a working copy of `date`, which leaves through `onConfirm` when Confirm, Enter
 * or the end of the minutes calls `confirm`. Closing without that reports nothing and leaves the
 * copy as it is. The day's dialog writes to the same copy, so time and day can be changed in
 * either order.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppCenterModal } from '@/components/dialogs/AppCenterModal';
import { useDialogTitleId } from '@/components/dialogs/dialogTitle';
import { useEndOfDoubleTap } from '@/components/dialogs/doubleTaps';
import { useModalState } from '@/components/hooks/hooks';
import { findFocused } from '@/components/hooks/useDelayedFocus';
import { useKeyPress } from '@/components/hosts/useKeyPress';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, iconSize, spacing } from '@/components/theme';
import { staysInSight } from '@/components/theme/staysInSight';
import { useDimensions } from '@/components/theme/useDimensions';
import { type DateInput, type OffsetTime, dayOf, parseTime } from '@/domain/dates/dates';
import { localizedMoment } from '@/domain/dates/localizedDates';
import { type Lookup, t as translate } from '@/i18n';
import { DateSelectModal } from '../datePicker/DateSelectModal';
import { type ClockType, clockTypes, inputTypes, reverseInputTypes, type TimeChange } from './clockMaths';
import { TimeClockInput } from './TimeClockInput';
import { useInputType } from './useInputType';
import { composeTime, followDate, moveToDay, readTime } from './workingTime';

export interface TimePickerModalProps {
  visible?: boolean;
  onRequestClose?: () => void;
  onDismiss?: () => void;
  /** Closing is left to the owner. */
  onConfirm?: (time: OffsetTime) => void;
  date?: DateInput | null;
  label?: string;
  cancelLabel?: string;
  confirmLabel?: string;
  locale?: string;
  roundness?: number;
  /** Shows the day beside the title, where it can be changed. */
  showDate?: boolean;
  t?: Lookup;
}

/**
 * Looked up by the type that is not in use, as the button shows what a press leads to.
 */
const inputTypeIcons = { keyboard: SvgIds.keyboard, picker: SvgIds.clock };
const inputTypeLabels = { keyboard: 'common:keyboard', picker: 'common:clock' } as const;

/** Keeps what was entered while it is closed, until it is handed another date. */
export function TimePickerModal(props: TimePickerModalProps) {
  const { visible, onRequestClose, onDismiss, onConfirm, date, locale, roundness, showDate, t = translate } = props;
  const [time, setTime] = useWorkingTime(date);
  const [focused, setFocused] = useState<ClockType>(clockTypes.hours);
  const [inputType, toggleInputType] = useInputType();
  // The window grows and shrinks around it.
  useEndOfDoubleTap(visible === true && inputType === inputTypes.keyboard);
  // While a day is chosen, the content is hidden by style and stays mounted, so the fields and the
  // clock keep their state.
  const [choosesDay, toggleDay] = useModalState();
  const isWide = useDimensions().orientation === 'LANDSCAPE' && inputType === inputTypes.picker;
  const otherType = reverseInputTypes[inputType];
  // Taken from the working copy and not from `date`, so a newly chosen day shows before it is
  // confirmed.
  const day = dayOf(time.date);

  const change = ({ hours, minutes, focused: face }: TimeChange) => {
    // The spread keeps the rest of the working time, its date included.
    setTime({ ...time, hours, minutes });
    // A change of the half of the day names no face, and the clock then stays on the one it shows.
    if (face) setFocused(face);
  };
  const confirm = () => onConfirm?.(composeTime(time));
  return (
    <AppCenterModal
      tapToDismiss
      keyboardAware
      visible={visible}
      onRequestClose={onRequestClose}
      onDismiss={onDismiss}
      containerStyle={!isWide && styles.narrow}
    >
      <EnterKey onPress={confirm} />
      <View style={[styles.content, choosesDay && styles.hidden]}>
        <View style={styles.bar}>
          <Title text={props.label ?? t('common:select_time')} />
          {showDate && <Link label={localizedMoment(day).format('MMM Do')} onPress={toggleDay(true)} />}
        </View>
        <TimeClockInput
          hours={time.hours}
          minutes={time.minutes}
          focused={focused}
          inputType={inputType}
          locale={locale}
          roundness={roundness}
          onChange={change}
          onFocusInput={setFocused}
          onSubmitMinutes={confirm}
        />
        <View style={[styles.bar, staysInSight]}>
          <Icon
            withHitSlop
            svgId={inputTypeIcons[otherType]}
            size={iconSize('md')}
            tint={colors.empty}
            accessibilityLabel={t(inputTypeLabels[otherType])}
            onPress={toggleInputType}
          />
          <View style={AppTheme.flex} />
          <Link label={props.cancelLabel ?? t('common:cancel')} onPress={onRequestClose} />
          <Link label={props.confirmLabel ?? t('common:confirm')} onPress={confirm} />
        </View>
      </View>
      <DateSelectModal
        formatted
        visible={choosesDay}
        date={day}
        setDate={(chosen) => setTime(moveToDay(time, chosen))}
        onClose={toggleDay(false)}
      />
    </AppCenterModal>
  );
}

function useWorkingTime(date: DateInput | null | undefined) {
  // The function form reads `date` on the first render only; later dates come in through the
  // comparison below.
  const [time, setTime] = useState(() => readTime(date));
  // By the instant: owners make a new date value at every render.
  const instant = parseTime(date)?.ms;
  const [followed, setFollowed] = useState(instant);
  // Setting state during the render makes React start over before it draws the children, so the
  // old time does not flash up. `followed` must be set too, or the condition would hold again at
  // each pass and never end. A new object for the same instant changes nothing, and entries
  // survive it.
  if (instant !== followed) {
    setFollowed(instant);
    setTime(followDate(time, date));
  }
  return [time, setTime] as const;
}

/** Confirms, as in other dialogs. In the fields it leads to the minutes first. */
function EnterKey({ onPress }: { onPress: () => void }) {
  // While a text field has the focus, Enter is left to that field: from the hours it leads to the
  // minutes, and the minutes confirm by `onSubmitMinutes`. Confirming here as well would close the
  // entry too early.
  useKeyPress('Enter', () => findFocused() || onPress());
  return null;
}

/**
 * A component of its own, so that `useDialogTitleId` is called beneath `AppCenterModal` and not in
 * the component that renders it.
 */
const Title = ({ text }: { text: string }) => (
  <Text id={useDialogTitleId()} role="heading" style={[AppTheme.titleLarge, AppTheme.flex]}>
    {text}
  </Text>
);

const Link = ({ label, onPress }: { label: string; onPress?: () => void }) => (
  <QuietSurface slop="small" onPress={onPress} style={styles.link}>
    <Text style={AppTheme.altText}>{label}</Text>
  </QuietSurface>
);

/**
 * Shared by the bars and their links, so that the area to press is as high as the bar.
 */
const BAR_HEIGHT = 44;

const styles = StyleSheet.create({
  narrow: { maxWidth: 340 },
  content: { paddingHorizontal: spacing('xl'), paddingVertical: spacing('md') },
  hidden: { display: 'none' },
  bar: { ...AppTheme.row, gap: spacing('xl'), minHeight: BAR_HEIGHT },
  link: { justifyContent: 'center', minHeight: BAR_HEIGHT },
});
