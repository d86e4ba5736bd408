import { check, listOf, type Rules, textUpTo } from './conditions';

const number = check('newData.isNumber()');
const flag = check('newData.isBoolean()');
const id = text(128);
const time = text(64);
const address = text(1000);
const position = record({ latitude: number, longitude: number });
const photo = record({ url: text(4000), width: number, height: number });
const duration = check('newData.isNumber() && newData.val() >= 0');

const note = record(
  {
    id,
    text: text(100_000),
    media: record({}),
    assignedEmployees: listOf(id, '$person'),
    isMarked: flag,
    completedBy: id,
    replies: number,
  },
  'id',
);

const workDayBreak = record({
  ...each(time, 'startTime', 'endTime'),
  ...each(position, 'startPosition', 'endPosition'),
  ...each(address, 'startAddress', 'endAddress'),
  duration,
});

/**
 * What the fields of a work day may hold. Members write their own, and the lists and totals of the whole company read them.
 * A record with a field of another type is refused; fields that nothing reads are let through.
 */
export const workDayFields: Rules = {
  ...each(id, 'employeeID', 'company', 'jobId', 'submittedBy', 'replaces'),
  ...each(id, 'overnightShiftId', 'overnightStartId', 'overnightEndId'),
  ...each(time, 'date', 'startTime', 'endTime', 'startDate', 'timerStart', 'timerEnd', 'lunchStartDate', 'paid'),
  ...each(time, 'overnightStartDate', 'overnightEndDate', 'overnightStartTime', 'overnightEndTime'),
  ...each(position, 'startPosition', 'endPosition'),
  ...each(address, 'startLocation', 'endLocation'),
  ...each(photo, 'clockInPhoto', 'clockOutPhoto'),
  duration,
  updatedAt: number,
  lunchTime: text(32),
  breaks: listOf(workDayBreak),
  notes: listOf(note),
  tasks: listOf(record({ id, taskId: id, duration, startTime: time, endTime: time }, 'taskId', 'duration')),
  activeTask: record({ id, duration, timerStart: time, startTime: time }, 'id'),
  editHistory: listOf(record({ employeeId: id, timestamp: number, deviceInfo: record({}) })),
};

function text(length: number): Rules {
  return check(textUpTo(length));
}

function record(fields: Rules, ...required: string[]): Rules {
  const isMap = '!newData.isString() && !newData.isNumber() && !newData.isBoolean()';
  return { ...check([isMap, ...required.map((name) => `newData.hasChild('${name}')`)].join(' && ')), ...fields };
}

function each(type: Rules, ...names: string[]): Rules {
  return Object.fromEntries(names.map((name) => [name, type]));
}
