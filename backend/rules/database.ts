import {
  admin,
  all,
  any,
  company,
  developer,
  isAdmin,
  joined,
  member,
  owner,
  person,
  type Rules,
  self,
  textUpTo,
  write,
} from './conditions';
import { planRules } from './planRules';
import { workDayFields } from './workDayFields';

/**
 * The access rules of the Realtime Database. Their language has no functions, so the conditions get their names in code;
 * `node scripts/rules.mjs` writes database.rules.json from them. A right holds for everything below the place that
 * grants it: where rights differ by field, they stand at the fields.
 */

// The owner always has this right, so that a wrong default cannot lock everybody out.
const ownSetting = `${person('$pin')}.child('access/wages')`;
const wages = any(
  owner,
  all(
    admin,
    `(${ownSetting}.exists() ? ${ownSetting}.val() : ${company('$pin')}.child('employeeAccess/wages').val()) !== false`,
  ),
);

const DAY = '/^[0-9]{4}-[0-9]{2}-[0-9]{2}$/';

const replaced = "child(newData.child('replaces').val())";
/** Admins alone change what is marked paid. */
const keepsPayMark = any(
  '!newData.exists()',
  "newData.child('paid').val() === data.child('paid').val()",
  // A day without clock times that is clocked into again is due again.
  all(
    "!newData.child('paid').exists() && !newData.child('startTime').exists()",
    "newData.child('timerStart').val() !== data.child('timerStart').val()",
  ),
  // A shift that is split or joined hands its mark on to the new record.
  all(
    "!data.exists() && newData.child('replaces').isString() && !newData.child('replaces').val().contains('/')",
    `data.parent().${replaced}.child('paid').val() === newData.child('paid').val()`,
    `!newData.parent().${replaced}.exists()`,
  ),
);
/** A work day belongs to its employee, before and after the change. */
const ownWorkDay = all(
  member,
  keepsPayMark,
  "(!data.exists() || data.child('employeeID').val() === auth.uid)",
  "(!newData.exists() || newData.child('employeeID').val() === auth.uid)",
);
const workDay = "child('WorkDaysMaster/' + $pin + '/' + $id + '/employeeID').val() === auth.uid";
// Another device may have clocked in since this one looked.
const timed = "newData.parent().parent().parent().child('WorkDaysMaster/' + $pin + '/' + data.child('id').val())";
const isOver = any(
  'newData.exists()',
  '!data.exists()',
  `!${timed}.child('startDate').exists()`,
  `${timed}.child('employeeID').val() !== $uid`,
);
const entryOfOwnWorkDay = all(member, any(`root.${workDay}`, `newData.parent().parent().parent().parent().${workDay}`));

// Another device may have changed the job or the day since this one looked.
const isOutOfJob = any(
  'newData.exists()',
  "!data.child('jobId').exists()",
  "data.child('jobId').val() === ''",
  "!newData.parent().parent().parent().child('WorkDaysJob/' + $pin + '/' + data.child('jobId').val() + '/' + $id).exists()",
);
const filed = "newData.parent().parent().parent().parent().child('WorkDaysMaster/' + $pin + '/' + $id)";
const entryOf = (field: string, key: string) =>
  all(
    `${filed}.child('${field}').val() === ${key}`,
    `${filed}.child('queryDate').val() === newData.child('queryDate').val()`,
  );

const portionOfJob = all("query.orderByChild === 'jobId'", 'query.limitToFirst !== null', 'query.limitToFirst <= 500');

const hasAccount = "data.parent().child('accountDeleted').val() !== true";
/** The day of payment, or false to take it back. */
const payMark: Rules = {
  ...write(admin),
  '.validate': all(
    `$day.matches(${DAY})`,
    any('newData.val() === false', `newData.isString() && newData.val().matches(${DAY})`),
  ),
};

const name = all(textUpTo(200), 'newData.val().matches(/[^\\s]/)');
const color = 'newData.isString() && newData.val().matches(/^#[0-9a-fA-F]{6}$/)';
const hoursOfADay = 'newData.isNumber() && newData.val() >= 0 && newData.val() <= 24';

const rules: Rules = {
  Companies: {
    '.read': developer,
    '.indexOn': 'name',
    $pin: {
      // A new owner listens to the company before it exists.
      '.read': any('(auth != null && $pin === auth.uid)', member),
      '.validate': "newData.hasChildren(['pin', 'owner']) && !newData.hasChild('ownerWage')",
      pin: write('false'),
      owner: write('false'),
      initDate: write('false'),
      email: write(owner),
      adminIds: write(owner),
      name: { ...write(admin), '.validate': name },
      color: { ...write(admin), '.validate': color },
      currencyCode: { ...write(any(admin, all(joined, '!data.exists()'))), '.validate': textUpTo(3) },
      features: write(any(admin, developer)),
      employeeAccess: write(any(owner, all(admin, "newData.child('wages').val() === data.child('wages').val()"))),
      regularWorkDay: { ...write(wages), '.validate': hoursOfADay },
      $setting: write(admin),
    },
  },
  CompaniesUsers: {
    $pin: {
      '.read': any(developer, member),
      '.indexOn': 'name',
      $uid: {
        '.write': all(admin, '$uid !== auth.uid', '!newData.exists()'),
        '.validate': "newData.hasChildren(['id']) && !newData.hasChild('wage')",
        // Every member's device holds these.
        name: { ...write(all(any(admin, all(joined, self)), 'newData.exists()')), '.validate': name },
        color: { ...write(any(admin, all(joined, self))), '.validate': color },
        regularWorkDay: { ...write(wages), '.validate': hoursOfADay },
        email: { ...write(all(joined, self)), '.validate': textUpTo(254) },
        roleId: write(admin),
        deleted: write(all(admin, '$uid !== auth.uid', any('newData.exists()', hasAccount))),
        isAdmin: write(owner),
        access: write(owner),
      },
    },
  },
  Wages: {
    $pin: {
      '.read': any(developer, wages),
      $uid: {
        '.read': all(member, self),
        '.write': wages,
        '.validate': textUpTo(20),
      },
    },
  },
  UsersCompanies: {
    $uid: {
      '.read': any(self, developer),
      // Older entries name a single company; the app moves it into the list.
      pins: {
        $pin: write(
          all(self, 'newData.val() === true', "root.child('UsersCompanies/' + $uid + '/pin').val() === $pin"),
        ),
      },
    },
  },
  PendingEmployees: {
    // Whoever guesses must not learn from the answer whether a PIN is taken.
    $joinPin: {
      '.write': any(
        all('!newData.exists()', isAdmin("data.child('pin').val()")),
        all(
          any('!data.exists()', isAdmin("data.child('pin').val()")),
          isAdmin("newData.child('pin').val()"),
          `${person("newData.child('pin').val()", "newData.child('id').val()")}.child('pin').val() === $joinPin`,
        ),
      ),
      '.validate': ['pin', 'id'].map((name) => `!newData.child('${name}').val().contains('/')`).join(' && '),
    },
  },
  Roles: { $pin: { '.read': any(developer, member), $id: write(admin) } },
  ...planRules,
  ScheduleDates: { $pin: { $date: { '.read': any(developer, member) } } },
  RecordedDates: {
    $pin: { '.read': all(any(developer, member), bounded('date')), '.indexOn': 'date' },
  },
  WorkDaysMaster: {
    $pin: {
      '.read': all(any(developer, admin), any(bounded('queryDate'), portionOfJob)),
      '.indexOn': ['queryDate', 'jobId'],
      $id: {
        '.read': any(developer, admin, all(member, "(!data.exists() || data.child('employeeID').val() === auth.uid)")),
        '.write': all(any(admin, ownWorkDay), isOutOfJob),
        '.validate': all(
          "newData.child('id').val() === $id",
          "newData.hasChildren(['employeeID', 'queryDate'])",
          `newData.child('queryDate').val().matches(${DAY})`,
        ),
        ...workDayFields,
      },
    },
  },
  WorkDays: {
    $pin: {
      $uid: {
        '.read': any(developer, admin, all(member, self)),
        '.indexOn': 'queryDate',
        $id: { ...write(any(admin, all(self, entryOfOwnWorkDay))), '.validate': entryOf('employeeID', '$uid') },
      },
    },
  },
  WorkDaysJob: {
    $pin: {
      $jobId: {
        '.read': any(developer, admin),
        '.indexOn': 'queryDate',
        $id: { ...write(any(admin, entryOfOwnWorkDay)), '.validate': entryOf('jobId', '$jobId') },
      },
    },
  },
  WorkDayTimers: {
    $pin: {
      $uid: {
        '.read': any(developer, admin, all(member, self)),
        '.write': all(any(admin, all(member, self)), isOver),
        '.validate': "newData.child('employeeID').val() === $uid && newData.child('id').isString()",
        ...workDayFields,
      },
    },
  },
  // Marks of holidays and leave come with those of the work days, in one write. The functions hand them on.
  PayMarks: {
    $pin: { $uid: { holidays: { $day: payMark }, leave: { $id: { $day: payMark } } } },
  },
  // A write that counts up one of these is refused when another came first: by employee for work days, and "schedules".
  Turns: {
    $pin: {
      $uid: {
        '.read': any(admin, all(member, self)),
        '.write': all(any(admin, all(member, self)), 'newData.exists()'),
        '.validate': "newData.child('count').val() === (data.exists() ? data.child('count').val() + 1 : 1)",
        count: { '.validate': 'newData.isNumber()' },
        receipts: {
          '.validate': '!newData.isString()',
          $slot: { '.validate': all('$slot.matches(/^[0-9]{1,2}$/)', textUpTo(200)) },
        },
        $other: { '.validate': 'false' },
      },
    },
  },
  DeviceTokens: {
    $uid: { $deviceId: { '.write': self, '.validate': all(textUpTo(2048), '$deviceId.length <= 128') } },
  },
  Pushes: { $uid: { '.read': self } },
  Analytics: { '.read': developer, '.indexOn': 'initDate' },
};

/** The text of database.rules.json. */
export const databaseRulesFile = `${JSON.stringify({ rules }, undefined, 2)}\n`;

/** Years of records must not be read at once. */
function bounded(child: string): string {
  return all(
    `query.orderByChild === '${child}'`,
    any('query.startAt !== null', 'query.endAt !== null', 'query.equalTo !== null'),
  );
}
