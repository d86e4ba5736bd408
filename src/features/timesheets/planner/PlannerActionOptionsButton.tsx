import { type ReactNode, type Ref, use } from 'react';
import type { View } from 'react-native';
import type { SharedValue } from 'react-native-reanimated';
import { useModalState } from '@/components/hooks/hooks';
import { SvgIds } from '@/components/icons/Icon';
import { ActionButtonContainer } from '@/components/screen/ActionButtonContainer';
import { type ActionOption, ActionOptionsButton } from '@/components/screen/ActionOptionsButton';
import { CalendarContext, useRoomBelowCalendar } from '@/features/calendar/views';
import { EmployeeSelect } from '@/features/employees/views';
import { t } from '@/i18n';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';

interface PlannerActionOptionsButtonProps {
  timesheetsEnabled: boolean;
  schedulingEnabled: boolean;
  onAddSchedule: () => void;
  /** With the employee, where one is asked for. */
  onAddWorkDay: (employeeId?: string) => void;
  onClockIn?: () => void;
  /** "Add Timesheet" first asks who is working. */
  selectEmployeeForWorkDay?: boolean;
  /** Offers "Clock In". */
  stopClock?: boolean;
  isCompact?: boolean;
  ref?: Ref<View>;
}

const NOBODY: readonly string[] = [];

/** The add button of a planner. */
export function PlannerActionOptionsButton({ ref, ...props }: PlannerActionOptionsButtonProps) {
  const { onAddWorkDay, onClockIn, selectEmployeeForWorkDay } = props;
  const [isPicking, togglePicker, setPicking] = useModalState();
  const options: ActionOption[] = [];
  if (props.stopClock && onClockIn) {
    options.push({ value: 'clock_in', icon: SvgIds.stopclock, text: t('common:clock_in') });
  }
  if (props.timesheetsEnabled) {
    options.push({ value: 'timesheet', icon: SvgIds.timesheet, text: t('work_day:add_work_day') });
  }
  if (props.schedulingEnabled) {
    options.push({ value: 'schedule', icon: SvgIds.schedules, text: t('common:add_schedule') });
  }
  if (options.length === 0) return null;

  const choose = (value: string) => {
    if (value === 'schedule') props.onAddSchedule();
    else if (value === 'clock_in') onClockIn?.();
    else if (selectEmployeeForWorkDay) setPicking(true);
    else onAddWorkDay();
    void trackAmplitude(
      value === 'schedule' ? AmplitudeEvents.add_schedule_click : AmplitudeEvents.add_timesheet_click,
    );
  };
  return (
    <>
      <ActionOptionsButton ref={ref} options={options} onOptionPress={choose} isCompact={props.isCompact} />
      {selectEmployeeForWorkDay && (
        <EmployeeSelect
          visible={isPicking}
          onRequestClose={togglePicker(false)}
          title={t('common:whos_working')}
          singleSelect
          showOwner
          animatedAvatar={false}
          selectedIds={NOBODY}
          onSelect={(_, employeeId) => {
            setPicking(false);
            onAddWorkDay(employeeId);
          }}
        />
      )}
    </>
  );
}

/** The corner for a planner's buttons: they go while its list scrolls down, or its open calendar leaves no room. */
export function PlannerButtons({ scrollY, children }: { scrollY: SharedValue<number>; children: ReactNode }) {
  const { calendarPosition } = use(CalendarContext);
  const hasRoom = useRoomBelowCalendar();
  return (
    <ActionButtonContainer scrollY={scrollY} calendarPosition={hasRoom ? 0 : calendarPosition}>
      {children}
    </ActionButtonContainer>
  );
}
