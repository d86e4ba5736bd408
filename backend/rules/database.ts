import { accessSettings, adminIds, features, role, settings } from './companyFields';
import {
  admin,
  all,
  any,
  developer,
  isAdmin,
  joined,
  member,
  owner,
  person,
  type Rules,
  self,
  textUpTo,
  wages,
  write,
} from './conditions';
import { planRules } from './planRules';
import { workDayRules } from './workDayRules';

/**
 * The access rules of the Realtime Database. Their language has no functions, so the conditions get their names in code;
 * `node scripts/rules.mjs` writes database.rules.json from them. A right holds for everything below the place that
 * grants it: where rights differ by field, they stand at the fields.
 */

const hasAccount = "data.parent().child('accountDeleted').val() !== true";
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
      email: { ...write(owner), '.validate': textUpTo(254) },
      adminIds: { ...write(owner), ...adminIds },
      name: { ...write(admin), '.validate': name },
      color: { ...write(admin), '.validate': color },
      currencyCode: { ...write(any(admin, all(joined, '!data.exists()'))), '.validate': textUpTo(3) },
      features: { ...write(any(admin, developer)), ...features },
      employeeAccess: {
        ...write(any(owner, all(admin, "newData.child('wages').val() === data.child('wages').val()"))),
        ...accessSettings,
      },
      regularWorkDay: { ...write(wages), '.validate': hoursOfADay },
      ...settings,
    },
  },
  CompaniesUsers: {
    $pin: {
      '.read': any(developer, member),
      '.indexOn': 'name',
      $uid: {
        // Another admin may have hired them back since this one looked.
        '.write': all(
          admin,
          '$uid !== auth.uid',
          '!newData.exists()',
          "(!data.exists() || data.child('deleted').val() === true || data.child('pending').val() === true)",
        ),
        '.validate': "newData.hasChildren(['id']) && !newData.hasChild('wage')",
        // Every member's device holds these.
        name: { ...write(all(any(admin, all(joined, self)), 'newData.exists()')), '.validate': name },
        color: { ...write(any(admin, all(joined, self))), '.validate': color },
        regularWorkDay: { ...write(wages), '.validate': hoursOfADay },
        email: { ...write(all(joined, self)), '.validate': textUpTo(254) },
        roleId: { ...write(admin), '.validate': textUpTo(128) },
        deleted: {
          ...write(all(admin, '$uid !== auth.uid', any('newData.exists()', hasAccount))),
          '.validate': 'newData.isBoolean()',
        },
        isAdmin: { ...write(owner), '.validate': 'newData.isBoolean()' },
        access: { ...write(owner), ...accessSettings },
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
  // They read why they belong to no company any more.
  FormerMembers: { $uid: { '.read': self } },
  ClosedCompanies: { $uid: { '.read': self } },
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
  Roles: {
    $pin: { '.read': any(developer, member), $id: { ...write(admin), ...role } },
  },
  ...planRules,
  ScheduleDates: { $pin: { $date: { '.read': any(developer, member) } } },
  ...workDayRules,
  DeviceTokens: {
    $uid: { $deviceId: { '.write': self, '.validate': all(textUpTo(2048), '$deviceId.length <= 128') } },
  },
  Pushes: { $uid: { '.read': self } },
  Analytics: { '.read': developer, '.indexOn': 'initDate' },
};

/** The text of database.rules.json. */
export const databaseRulesFile = `${JSON.stringify({ rules }, undefined, 2)}\n`;
