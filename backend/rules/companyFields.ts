import { admin, all, any, check, type Rules, textUpTo, write } from './conditions';

// Every trigger and every device of a company reads its record, and totals go through its settings for each work day.

const text = check(textUpTo(2_000));
const word = check(textUpTo(128));
const flag = check('newData.isBoolean()');
/** Of typed numbers some are kept as texts. */
const amount = check(any('newData.isNumber()', textUpTo(20)));
const fewOf = (item: Rules, index: string, digits: number): Rules => ({
  ...check("newData.hasChild('0')"),
  [index]: { ...item, ...check(all(`${index}.matches(/^[0-9]{1,${digits}}$/)`, String(item['.validate']))) },
});
const weekdays = fewOf(amount, '$weekday', 1);
const isRecord = check(all('!newData.isString()', '!newData.isNumber()', '!newData.isBoolean()'));
const record = (fields: Rules): Rules => ({
  ...isRecord,
  ...fields,
  $other: check('false'),
});

/** Of a member, and of all who have no own ones. */
export const accessSettings = record({ clients: word, invoices: word, wages: flag });

export const role = record({ id: word, title: text });

export const adminIds = fewOf(word, '$place', 3);

export const features: Rules = {
  ...isRecord,
  $feature: check('newData.isBoolean() && $feature.length <= 50'),
};

/** What admins set. */
export const settings: Rules = Object.fromEntries(
  Object.entries({
    logo: text,
    locale: word,
    region: word,
    platform: word,
    version: word,
    appsFlyerId: text,
    displayName: text,
    roleId: word,
    payPeriod: word,
    cutOffs: fewOf(amount, '$cutOff', 1),
    payPeriodDescription: text,
    timeFormatOption: word,
    locationEnabled: flag,
    photoClockIn: flag,
    photoClockOut: flag,
    showBreakTimes: flag,
    breakRequired: flag,
    jobRequired: flag,
    quarterHourRounding: flag,
    minimumStartTime: record({ hours: amount, minutes: amount }),
    minimumStartTimeSince: amount,
    restrictTimesheetEditing: flag,
    clockOutReminder: flag,
    splitOvernightShifts: flag,
    overtimeSettings: record({
      enabled: flag,
      type: word,
      cutOffHours: amount,
      percentIncrease: amount,
      days: weekdays,
      applyShiftStartDay: flag,
    }),
    paidBreaks: record({ enabled: flag, allPaid: flag, durationMins: amount }),
    shiftPremiums: fewOf(
      {
        ...isRecord,
        id: word,
        startTime: word,
        endTime: word,
        days: weekdays,
        percentIncrease: amount,
        wageIncrease: amount,
        $other: check('false'),
      },
      '$premium',
      2,
    ),
    premiumsWithOvertime: flag,
    premiumsWithStat: flag,
    premiumBaseRateOvertime: flag,
    premiumBaseRateStat: flag,
    openJobAccess: flag,
  }).map(([name, type]) => [name, { ...write(admin), ...type }]),
);
