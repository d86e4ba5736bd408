import { useRef, useState } from 'react';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import type { ModalHandle } from '@/components/dialogs/useModalRef';
import { SvgIds } from '@/components/icons/Icon';
import { TimerText } from '@/components/text/TimerText';
import { AppTheme } from '@/components/theme';
import { PayPeriods } from '@/domain/constants';
import { type DateInput, dayjs, HOUR_MS } from '@/domain/dates/dates';
import { formatTextPayPeriod } from '@/domain/utils/format';
import {
  AppDateInput,
  AppTimeInput,
  DateRangeSelectModal,
  DayPicker,
  PayPeriodPicker,
} from '@/features/calendar/views';
import { Row, State } from '../Row';

const started = dayjs().subtract(412, 'minutes').format();
const company = { payPeriod: PayPeriods.WEEKLY, cutOffs: [6] };

export default function Pickers() {
  const [start, setStart] = useState<DateInput>('2026-03-12 07:02');
  const [end, setEnd] = useState<DateInput>();
  const [day, setDay] = useState('2026-03-12');
  const [range, setRange] = useState({ start: '2026-03-08', end: '2026-03-14' });
  const [weekdays, setWeekdays] = useState([1, 3, 5]);
  const rangeModal = useRef<ModalHandle>(null);
  const toggle = (weekday: number) =>
    setWeekdays(weekdays.includes(weekday) ? weekdays.filter((other) => other !== weekday) : [...weekdays, weekday]);
  return (
    <>
      <Row title="AppTimeInput">
        <State name="with its day" width={170}>
          <AppTimeInput
            title="Start time"
            time={start}
            onChangeTime={setStart}
            modalProps={{ showDate: true }}
            inputProps={{ svgId: SvgIds.clock }}
          />
        </State>
        <State name="empty" width={170}>
          <AppTimeInput title="End time" time={end} onChangeTime={setEnd} />
        </State>
      </Row>
      <Row title="AppDateInput">
        <State name="a day" width={170}>
          <AppDateInput formatted title="Date" date={day} onChangeDate={setDay} />
        </State>
      </Row>
      <Row title="DateRangeSelectModal">
        <ButtonSmall label={formatTextPayPeriod(range)} onPress={() => rangeModal.current?.open()} />
        <DateRangeSelectModal
          ref={rangeModal}
          onConfirm={(picked) => {
            rangeModal.current?.close();
            setRange(picked);
          }}
        />
      </Row>
      <Row title="PayPeriodPicker">
        <State name="weekly" width={358}>
          <PayPeriodPicker dateRange={range} company={company} onChange={setRange} />
        </State>
      </Row>
      <Row title="DayPicker">
        <State name="dates" width={358}>
          <DayPicker selectedDays={weekdays} onDaySelected={toggle} startOfWeek={day} />
        </State>
        <State name="names, narrow" width={260}>
          <DayPicker hideDates selectedDays={weekdays} onDaySelected={toggle} />
        </State>
      </Row>
      <Row title="TimerText">
        <State name="running">
          <TimerText timerStartDate={started} style={AppTheme.titleJumbo} />
        </State>
        <State name="still">
          <TimerText duration={7 * HOUR_MS} style={AppTheme.titleJumbo} />
        </State>
      </Row>
    </>
  );
}
