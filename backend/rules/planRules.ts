import {
  admin,
  all,
  any,
  check,
  company,
  developer,
  isDay,
  joined,
  listOf,
  member,
  type Rules,
  textUpTo,
  write,
} from './conditions';
import { pictures } from './pictures';

const key = check(textUpTo(128));
const line = check(textUpTo(2_000));
const page = check(textUpTo(50_000));
const flag = check('newData.isBoolean()');
const number = check('newData.isNumber()');
const time = check('newData.isNumber() && newData.val() >= 0 && newData.val() < 10000000000000');
// These rules cannot count days: the functions cut off a schedule that is too long.
const day = check(`newData.isString() && ${isDay('newData.val()')}`);
const nothingElse = { $other: check('false') };

const instruction: Rules = {
  '.validate': "newData.hasChildren(['id', 'text'])",
  id: key,
  text: page,
  media: pictures,
  assignedEmployees: listOf(key, '$person'),
  isMarked: { ...write(member), ...flag },
  completedBy: { ...write(all(member, any('!newData.exists()', 'newData.val() === auth.uid'))), ...key },
  replies: number,
  ...nothingElse,
};

/** What a member writes beside a mark. */
const stamp = (type: Rules, condition = 'newData.exists()'): Rules => ({ ...write(all(member, condition)), ...type });
const signature = stamp(key, 'newData.val() === auth.uid');
// It only grows: one out of the far future would leave no number for the next change.
const version = stamp(
  time,
  all('newData.isNumber()', any('newData.val() <= now + 86400000', 'newData.val() === data.val() + 1')),
);
// Only a later completion gives a notice.
const completion = stamp(time, 'newData.isNumber() && newData.val() <= now');

const openAccess = all(joined, `${company('$pin')}.child('openJobAccess').val() === true`);
const edited = (type: Rules): Rules => ({ ...write(openAccess), ...type });
const isPlain = ['accessList', 'privacyLevels', 'tag', 'submittedBy', 'notesCompletedAt'].map(
  (field) => `!newData.hasChild('${field}')`,
);

const privacyOf = (job: string) => `${job}.child('privacyLevels/notes').val()`;
/** Where the notes text of a job lies, seen from the switch that says who reads it. */
const [textBefore, textAfter] = (['data', 'newData'] as const).map((version) => {
  const ofJob = `${version}.parent().parent()`;
  const ofAdmins = `${ofJob}.parent().parent().parent().child('JobDetails/' + $pin + '/' + $id)`;
  return { public: `${ofJob}.child('details')`, admin: ofAdmins };
}) as [TextPlaces, TextPlaces];
type TextPlaces = Record<'public' | 'admin', string>;
/** The text moves along as it stands: somebody may have written it anew since the caller looked. */
const movesText = (from: 'public' | 'admin', to: 'public' | 'admin') =>
  all(
    `newData.val() === '${to}'`,
    `!${textAfter[from]}.exists()`,
    any(`(data.val() === 'admin') === ${to === 'admin'}`, `${textAfter[to]}.val() === ${textBefore[from]}.val()`),
  );

const job: Rules = {
  '.write': any(admin, all(openAccess, any('!newData.exists()', all('!data.exists()', ...isPlain)))),
  '.validate': "newData.child('id').val() === $id && newData.hasChild('name')",
  id: key,
  name: edited(line),
  client: edited(key),
  description: edited(page),
  address: edited(line),
  archived: edited(flag),
  createdAt: edited(time),
  taskGroup: edited(key),
  notes: edited(listOf(instruction)),
  tasks: { ...write(member), ...listOf(key) },
  details: {
    ...write(all(member, `${privacyOf('data.parent()')} !== 'admin'`)),
    ...check(all(textUpTo(50_000), `${privacyOf('newData.parent()')} !== 'admin'`)),
  },
  accessList: listOf(key),
  privacyLevels: {
    '.validate': "newData.hasChild('notes')",
    notes: check(any(movesText('admin', 'public'), movesText('public', 'admin'))),
    ...nothingElse,
  },
  tag: { '.validate': "newData.hasChildren(['name', 'color'])", name: line, color: key, ...nothingElse },
  submittedBy: signature,
  notesCompletedAt: completion,
  lastNoteCompleted: stamp(key),
  ...nothingElse,
};

/** A single day may have these differently. */
const scheduleFields: Rules = {
  id: key,
  startDate: day,
  endDate: day,
  weekDays: listOf(number),
  repeating: flag,
  startTime: key,
  endTime: key,
  startHourMin: number,
  endHourMin: number,
  jobId: key,
  address: line,
  instructions: listOf(instruction),
  employeeIds: listOf(key),
  showJobNotes: flag,
  deletedDates: listOf(day),
  splitFrom: key,
  submittedBy: key,
  updatedAt: time,
  lastEditedDate: day,
  lastCompletedInstruction: key,
  instructionsCompletedAt: time,
  ...nothingElse,
};

const ownVersion = "data.parent().child('updatedAt').val()";
/** Of the schedule from which an edit splits off this one. */
const originsVersion =
  "root.child('Schedules/' + $pin + '/' + newData.parent().child('splitFrom').val() + '/updatedAt').val()";

const schedule: Rules = {
  '.read': any(developer, member),
  '.write': admin,
  '.validate': "newData.child('id').val() === $id && newData.hasChildren(['startDate', 'employeeIds'])",
  ...scheduleFields,
  changes: { $date: { '.validate': isDay('$date'), ...scheduleFields } },
  submittedBy: signature,
  updatedAt: version,
  basedOn: check(`newData.val() === (data.parent().exists() ? ${ownVersion} : ${originsVersion})`),
  lastEditedDate: stamp(day),
  lastCompletedInstruction: stamp(key),
  instructionsCompletedAt: completion,
};

/** Nothing is stored here: a null goes along with a mark, and is refused when another entry has taken that place. */
const unstored = (condition: string): Rules => write(all(member, '!newData.exists()', condition));
const expected = (list: string): Rules => ({
  $index: { $entry: unstored(`root.child(${list} + '/' + $index + '/id').val() === $entry`) },
});
const storedSchedule = "root.child('Schedules/' + $pin + '/' + $id)";
const ofRecord = (tree: string, list: string) => expected(`'${tree}/' + $pin + '/' + $id + ${list}`);

/** Jobs and schedules: admins plan them, members mark what is done. Every member's device reads them, so types count. */
export const planRules: Rules = {
  Jobs: { $pin: { '.read': any(developer, member), '.indexOn': 'client', $id: job } },
  JobDetails: {
    $pin: {
      '.read': any(developer, admin),
      $id: {
        // Whoever may delete a job deletes this text with it.
        '.write': any(
          admin,
          all(
            openAccess,
            '!newData.exists()',
            "!newData.parent().parent().parent().child('Jobs/' + $pin + '/' + $id).exists()",
          ),
        ),
        ...check(
          all(
            textUpTo(50_000),
            `${privacyOf("newData.parent().parent().parent().child('Jobs/' + $pin + '/' + $id)")} === 'admin'`,
          ),
        ),
      },
    },
  },
  Schedules: { $pin: { '.indexOn': 'splitFrom', $id: schedule } },
  Expected: {
    Jobs: { $pin: { $id: { notes: ofRecord('Jobs', "'/notes'") } } },
    Schedules: {
      $pin: {
        $id: {
          instructions: ofRecord('Schedules', "'/instructions'"),
          changes: { $date: { instructions: ofRecord('Schedules', "'/changes/' + $date + '/instructions'") } },
          // An edit of some days gives them a schedule of their own.
          endDate: { $day: unstored(`${storedSchedule}.child('endDate').val() === $day`) },
          deletedDates: { $count: unstored(`!${storedSchedule}.child('deletedDates/' + $count).exists()`) },
        },
      },
    },
  },
};
