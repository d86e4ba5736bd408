import { addDays, atClock, dayOf, daysBetween, type OffsetTime, toLongTimeText, weekdayOf } from '@/domain/dates/dates';
import type { DateRange } from '@/domain/records/dateRange';
import type { Holiday } from '@/domain/records/holiday';
import type { Schedule } from '@/domain/records/schedule';
import type { TimeOffPolicy, TimeOffRequest } from '@/domain/records/timeOff';
import { generateDefaultTimeOffRequestState, getBalancesFromRequest } from '@/domain/timeOff/requests';
import { members } from './people';

const WORK_WEEK = [1, 2, 3, 4, 5];

/** The first working day from a day on. */
function workingDay(day: string): string {
  return WORK_WEEK.includes(weekdayOf(day)) ? day : workingDay(addDays(day, 1));
}

const mondayOf = (day: string) => addDays(day, 1 - (weekdayOf(day) || 7));

const crewOf = (role: string) =>
  members.filter(({ employee }) => employee.roleId === role).map(({ employee }) => employee.id);

type Plan = Pick<Schedule, 'startDate' | 'endDate' | 'jobId' | 'address' | 'employeeIds'> &
  Partial<Schedule> & { id: string; from: number; to: number };

/** Both crews are planned from the last week to the next but one, and two people go elsewhere for a day. */
export function makeSchedules(now: OffsetTime): Schedule[] {
  const monday = mondayOf(dayOf(now));
  const single = workingDay(addDays(dayOf(now), 1));
  const plan = ({ id, from, to, startDate, endDate, ...fields }: Plan): Schedule => ({
    id: `demo-${id}`,
    startDate,
    endDate,
    weekDays: startDate === endDate ? [weekdayOf(startDate)] : WORK_WEEK,
    repeating: startDate !== endDate,
    startTime: toLongTimeText(atClock(now, from, 0)),
    startHourMin: from,
    endTime: toLongTimeText(atClock(now, to, 30)),
    endHourMin: to + 0.5,
    submittedBy: 'demo-marcus',
    updatedAt: now.ms,
    ...fields,
  });
  const weeks = { startDate: addDays(monday, -7), endDate: addDays(monday, 18) };
  return [
    plan({
      id: 'roofers-week',
      ...weeks,
      from: 7,
      to: 15,
      jobId: 'demo-wharf',
      address: '18 Wharf Street, Portland',
      employeeIds: crewOf('demo-roofers').filter((id) => id !== 'demo-grace'),
      showJobNotes: true,
      instructions: [
        {
          id: 'demo-roofers-1',
          text: 'Check the scaffold before you climb',
          isMarked: true,
          completedBy: 'demo-tomasz',
        },
        { id: 'demo-roofers-2', text: 'Cover the open side at the end of the day' },
      ],
    }),
    plan({
      id: 'carpenters-week',
      ...weeks,
      from: 8,
      to: 16,
      jobId: 'demo-gym',
      address: '240 Elm Park Road, Portland',
      employeeIds: crewOf('demo-carpenters'),
      deletedDates: [addDays(monday, 4)],
    }),
    plan({
      id: 'porch',
      startDate: single,
      endDate: single,
      from: 9,
      to: 12,
      jobId: 'demo-juniper',
      address: '7 Juniper Lane, Portland',
      employeeIds: ['demo-grace', 'demo-omar'],
      instructions: [{ id: 'demo-porch-1', text: 'Take the cedar boards along' }],
    }),
  ];
}

/** One day off in the last pay period, for which everybody is paid, and one to come. */
export function makeHolidays(now: OffsetTime, lastPeriod: DateRange): Holiday[] {
  const monday = mondayOf(dayOf(now));
  const statPay = members.map(({ employee }) => ({ employeeId: employee.id, hours: '8' }));
  const holiday = (date: string, title: string): Holiday => ({ date, title, percentIncrease: 1.5, statPay });
  return [holiday(mondayOf(lastPeriod.end), 'Company anniversary'), holiday(addDays(monday, 28), 'Closing day')];
}

export function makePolicies(now: OffsetTime): TimeOffPolicy[] {
  const policy = (id: string, name: string, balance: number, color: string): TimeOffPolicy => ({
    id: `demo-${id}`,
    name,
    assignedEmployees: null,
    timeUnit: 'days',
    requiresApproval: true,
    allowNegativeBalance: false,
    allowPartialDay: true,
    balance,
    balanceRollsOver: false,
    accrues: null,
    note: '',
    modifiedYearEnd: false,
    yearEnd: null,
    color,
    dateCreated: addDays(dayOf(now), -400),
  });
  return [
    policy('vacation', 'Vacation', 15, '#2f6fb3'),
    { ...policy('sick', 'Sick leave', 8, '#c2571a'), requiresApproval: false, note: 'Call the office before 7:00.' },
  ];
}

type Leave = [
  id: string,
  person: string,
  policy: 'vacation' | 'sick',
  first: number,
  last: number,
  more: Partial<TimeOffRequest>,
];

/** Leave that was taken, some of it over the end of a pay period, leave to come, and requests that wait for an answer. */
export function makeRequests(now: OffsetTime, lastPeriod: DateRange): TimeOffRequest[] {
  const monday = mondayOf(dayOf(now));
  const periodEnd = daysBetween(monday, lastPeriod.end);
  const approved = { approvalStatus: 'approved', approvedBy: 'demo-marcus' } as const;
  const rows: Leave[] = [
    ['1', 'priya', 'vacation', -7, -5, { ...approved, note: 'Family visit' }],
    ['2', 'ben', 'sick', -10, -10, { approvalStatus: 'approved' }],
    ['3', 'daniel', 'vacation', 14, 18, approved],
    ['13', 'ines', 'vacation', periodEnd - 1, periodEnd + 2, approved],
    ['7', 'jonas', 'vacation', -21, -17, approved],
    ['8', 'sofia', 'sick', -13, -12, { approvalStatus: 'approved', note: 'Flu' }],
    ['9', 'grace', 'vacation', -4, -3, approved],
    ['10', 'omar', 'vacation', 9, 11, { ...approved, note: 'Wedding' }],
    ['11', 'hannah', 'sick', -5, -3, { approvalStatus: 'approved' }],
    ['12', 'luca', 'sick', -4, -4, { approvalStatus: 'approved' }],
    ['4', 'luca', 'vacation', 8, 9, { note: 'Moving house' }],
    ['5', 'hannah', 'vacation', 21, 25, {}],
    [
      '6',
      'aisha',
      'vacation',
      7,
      11,
      { approvalStatus: 'denied', approvedBy: 'demo-marcus', approvalNote: 'We finish Wharf Street that week.' },
    ],
  ];
  return rows.map(([id, person, policy, first, last, more]) => {
    const request: TimeOffRequest = {
      ...generateDefaultTimeOffRequestState(`demo-${person}`),
      id: `demo-leave-${id}`,
      policy: `demo-${policy}`,
      spanOfDay: 'full',
      startDate: addDays(monday, first),
      endDate: addDays(monday, last),
      requiresApproval: policy === 'vacation',
      approvalStatus: 'pending',
      timeUnit: 'days',
      ...more,
    };
    const { days, dailyBalance, balanceUsed } = getBalancesFromRequest(request, 8, 'days');
    return { ...request, days, dailyBalance, balanceUsed, createdAt: now.ms, updatedAt: now.ms };
  });
}
