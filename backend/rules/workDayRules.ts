import { HOURS } from '@/domain/workDays/workDayPaths';
import {
  admin,
  all,
  any,
  check,
  company,
  developer,
  isDay,
  member,
  orAdmin,
  paymaster,
  type Rules,
  self,
  textUpTo,
  write,
} from './conditions';
import { key, workDayFields } from './workDayFields';

/** The record whose place a new one takes when a shift is split or joined: that hands its history and its pay mark on. */
const former = (up = '') =>
  `data${up}.parent().child(newData${up}.hasChild('replaces') ? newData${up}.child('replaces').val() : $id)`;

// Whoever changes their own hours notes that in the history, in their own name: nothing of it is ever taken away. Where the company
// restricts timesheet editing, the hours of a finished day follow from what is pressed alone, and stand once they are paid.
const isOpen = `${company('$pin')}.child('restrictTimesheetEditing').val() !== true`;
/** Whether a write notes in a history what it does to the hours. The index tells where. */
function notes(before: string, up = ''): string {
  const index = `newData${up}.parent().parent().parent().child('WorkDays/' + $pin + '/' + auth.uid + '/' + $id)`;
  const entry = `child('editHistory/' + ${index}.child('noted').val())`;
  return all(
    `newData${up}.${entry}.exists()`,
    `!${before}.${entry}.exists()`,
    any(
      isOpen,
      `${before}.child('startDate').exists()`,
      all(`newData${up}.${entry}.child('event').exists()`, `!${before}.child('paid').exists()`),
    ),
  );
}
const isNewForSelf = "newData.child('employeeID').val() === auth.uid";
const isOwnNew = all(
  isNewForSelf,
  any(all(isOpen, `!${former()}.exists()`, "newData.hasChild('editHistory')"), notes(former())),
);
const keepsMark = `${former()}.child('paid').val() === newData.child('paid').val()`;
const isOwn = (up = '') => `data${up}.child('employeeID').val() === auth.uid`;
const { editHistory = {}, breaks = {}, ...fields } = workDayFields(former);
const breakFields = breaks.$index as Rules;
const LINKS = ['overnightShiftId', 'overnightStartId', 'overnightEndId'];
const mayChange = orAdmin(isOwn('.parent()'));
const mayChangeHours = orAdmin(all(isOwn('.parent()'), notes('data.parent()', '.parent()')));
const writers: Record<string, string> = {
  ...Object.fromEntries([...HOURS].map((field) => [field, mayChangeHours])),
  employeeID: admin,
  paid: paymaster(isOwn('.parent()')),
};
/** The addresses of a break are looked up later. */
const addresses = Object.fromEntries(
  ['startAddress', 'endAddress'].map((name) => [
    name,
    { ...write(orAdmin(isOwn('.parent().parent().parent()'))), ...(breakFields[name] as Rules) },
  ]),
);
const mayAdd = any(all('!data.exists()', orAdmin(isOwn('.parent().parent()'))), all('newData.exists()', admin));
/** From one half of a split shift to the other: whoever edits or deletes one goes on to where it leads. */
const half = "newData.parent().parent().child(newData.val() + '/employeeID')";
const link = (type: Rules | undefined): Rules =>
  check(
    all(
      String(type?.['.validate']),
      any(`!${half}.exists()`, `${half}.val() === newData.parent().child('employeeID').val()`, admin),
    ),
  );
/** A stored work day is changed by field, so that its pay mark stays and its history only grows. */
const changeable: Rules = {
  ...Object.fromEntries(
    Object.entries(fields).map(([name, type]) => [name, { ...write(writers[name] ?? mayChange), ...type }]),
  ),
  ...Object.fromEntries(LINKS.map((name) => [name, { ...write(mayChange), ...link(fields[name]) }])),
  replaces: check(
    all(textUpTo(128), "!newData.val().contains('/')", '!newData.parent().parent().child(newData.val()).exists()'),
  ),
  breaks: { ...write(mayChangeHours), ...breaks, $index: { ...breakFields, ...addresses } },
  editHistory: { ...editHistory, $index: { ...write(mayAdd), ...(editHistory.$index as Rules) } },
};

// Entered anew, what was paid would be due again. One that runs is split or joined by its next press, which hands the mark on.
const mayGo = any(isOpen, "!data.child('paid').exists()", "data.child('startDate').exists()");

// Another device may have changed the job or the day since this one looked.
const isOutOfJob = any(
  "!data.child('jobId').exists()",
  "data.child('jobId').val() === ''",
  "!newData.parent().parent().parent().child('WorkDaysJob/' + $pin + '/' + data.child('jobId').val() + '/' + $id).exists()",
);

const workDay = "child('WorkDaysMaster/' + $pin + '/' + $id + '/employeeID').val() === auth.uid";
const entryOfOwnWorkDay = all(member, any(`root.${workDay}`, `newData.parent().parent().parent().parent().${workDay}`));
const filed = "newData.parent().parent().parent().parent().child('WorkDaysMaster/' + $pin + '/' + $id)";
/** Members cannot hide a work day from those who look it up by person or job. */
const isMoved = (field: string, key: string) => any('newData.exists()', `${filed}.child('${field}').val() !== ${key}`);
const entryOf = (field: string, key: string): Rules => ({
  '.validate': all(
    `${filed}.child('${field}').val() === ${key}`,
    `${filed}.child('queryDate').val() === newData.child('queryDate').val()`,
  ),
  queryDate: {},
  updatedAt: check('newData.isNumber()'),
  noted: check('newData.isNumber()'),
  $other: check('false'),
});

/** The work day that a clock shows. */
const timed = (up = '', version = 'newData') =>
  `newData${up}.parent().parent().parent().child('WorkDaysMaster/' + $pin + '/' + ${version}${up}.child('id').val())`;
// Another device may have clocked in since this one looked.
const isOver = any(
  'newData.exists()',
  '!data.exists()',
  `!${timed('', 'data')}.child('startDate').exists()`,
  `${timed('', 'data')}.child('employeeID').val() !== $uid`,
);

/** The day of payment, or false to take it back. */
const isPayMark = any('newData.val() === false', `newData.isString() && ${isDay('newData.val()')}`);
const payMark: Rules = { ...write(paymaster(self)), '.validate': all(isDay('$day'), isPayMark) };

const portionOfJob = all("query.orderByChild === 'jobId'", 'query.limitToFirst !== null', 'query.limitToFirst <= 500');

const job = "newData.parent().parent().parent().parent().child('Jobs/' + $pin + '/' + $id)";
const ownCounter = orAdmin(self);
/** Whether a write changes something, as it is seen from a counter. */
const changes = (path: string) =>
  `root.child(${path}).val() !== newData.parent().parent().parent().parent().child(${path}).val()`;
const workDayOf = (field: string) =>
  `'WorkDaysMaster/' + $pin + '/' + newData.parent().child('workDay').val() + '/${field}'`;
const changesOwnRecord = any(
  changes("'CompaniesUsers/' + $pin + '/' + $uid + '/name'"),
  changes("'CompaniesUsers/' + $pin + '/' + $uid + '/color'"),
  changes(workDayOf('updatedAt')),
  changes(workDayOf('employeeID')),
  changes("'WorkDayTimers/' + $pin + '/' + $uid + '/id'"),
);
const isNext = 'newData.val() === (data.exists() ? data.val() + 1 : 1)';
// In microseconds, which nobody reaches by counting.
const isNow = all(
  'newData.val() > data.val()',
  'newData.val() > (now - 30000) * 1000',
  'newData.val() < (now + 30000) * 1000',
);
const receiptsOf = (writer: string): Rules => ({
  $writer: {
    $slot: {
      ...write(all('$writer === auth.uid', writer)),
      ...check(all('$slot.matches(/^[0-9]{1,2}$/)', textUpTo(200))),
    },
  },
});

/** Work days with their indexes and clocks, and what has been paid. */
export const workDayRules: Rules = {
  RecordedDates: {
    $pin: { '.read': all(any(developer, member), bounded('date')), '.indexOn': 'date' },
  },
  WorkDaysMaster: {
    $pin: {
      '.read': all(any(developer, admin), any(bounded('queryDate'), portionOfJob)),
      '.indexOn': ['queryDate', 'jobId'],
      $id: {
        '.read': any(developer, admin, all(member, "(!data.exists() || data.child('employeeID').val() === auth.uid)")),
        '.write': any(
          all('!data.exists()', orAdmin(isOwnNew), any(keepsMark, paymaster(isNewForSelf))),
          all('!newData.exists()', orAdmin(all(isOwn(), mayGo)), isOutOfJob),
        ),
        '.validate': all(
          "newData.child('id').val() === $id",
          "newData.hasChildren(['employeeID', 'queryDate'])",
          isDay("newData.child('queryDate').val()"),
        ),
        ...changeable,
      },
    },
  },
  WorkDays: {
    $pin: {
      $uid: {
        '.read': any(developer, admin, all(member, self)),
        '.indexOn': 'queryDate',
        $id: {
          ...write(any(admin, all(self, entryOfOwnWorkDay, isMoved('employeeID', '$uid')))),
          ...entryOf('employeeID', '$uid'),
        },
      },
    },
  },
  WorkDaysJob: {
    $pin: {
      $jobId: {
        '.read': any(developer, admin),
        '.indexOn': 'queryDate',
        $id: {
          ...write(any(admin, all(entryOfOwnWorkDay, isMoved('jobId', '$jobId')))),
          ...entryOf('jobId', '$jobId'),
        },
      },
    },
  },
  WorkDayTimers: {
    $pin: {
      $uid: {
        '.read': any(developer, admin, all(member, self)),
        '.write': all(any(admin, all(member, self)), isOver),
        '.validate': all(
          "newData.child('employeeID').val() === $uid",
          `${timed()}.child('startDate').val() === newData.child('startDate').val()`,
        ),
        ...workDayFields(timed),
      },
    },
  },
  // What a device could not send before its owner left, for the functions to file.
  LateHours: {
    $uid: {
      $pin: {
        $id: {
          '.write': all(self, `root.child('FormerMembers/' + $uid + '/' + $pin).exists()`),
          '.validate': "newData.hasChildren(['workDay', 'isKnown'])",
          isKnown: check('newData.isBoolean()'),
          foundFor: key,
          workDay: {
            '.validate': all(
              "newData.child('id').val() === $id",
              "newData.child('employeeID').val() === $uid",
              "newData.hasChildren(['timerStart', 'duration'])",
            ),
            ...workDayFields((up) => `data${up}`),
          },
          $other: check('false'),
        },
      },
    },
  },
  // All marks of a payment come here as well, in one write. The functions hand those of holidays and leave on.
  PayMarks: {
    $pin: {
      '.read': any(developer, admin),
      $uid: {
        workDays: { ...write(paymaster(self)), $id: check(isPayMark) },
        holidays: { $day: payMark },
        leave: { $id: { $day: payMark } },
      },
    },
  },
  // A write that counts up one of these is refused when another came first: by employee for profiles and work days, "schedules", and "company".
  Turns: {
    $pin: {
      // Members mark and write jobs too, but none can hold up an admin for long.
      jobs: {
        $id: {
          '.read': member,
          // The turn of a deletion finds the job only as it was before.
          '.validate': any(`${job}.exists()`, "root.child('Jobs/' + $pin + '/' + $id).exists()"),
          count: { ...write(member), ...check(any(isNext, all(isNow, admin))) },
          receipts: receiptsOf(member),
          $other: check('false'),
        },
      },
      $uid: {
        '.read': ownCounter,
        count: {
          // Members count with their profile or a work day that they change. Admins need not wait for somebody who never stops.
          ...write(orAdmin(all(self, changesOwnRecord))),
          ...check(any(isNext, all(isNow, admin, "$uid !== 'schedules'", "$uid !== 'company'"))),
        },
        workDay: { ...write(ownCounter), ...check(textUpTo(128)) },
        receipts: receiptsOf(ownCounter),
        $other: check('false'),
      },
    },
  },
};

/** Years of records must not be read at once. */
function bounded(child: string): string {
  return all(
    `query.orderByChild === '${child}'`,
    any('query.startAt !== null', 'query.endAt !== null', 'query.equalTo !== null'),
  );
}
