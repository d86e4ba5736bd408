import { read, type Row, write } from './accessFixture';

const schedule = { id: 'late', startDate: '2026-03-04', endDate: '2026-03-04', employeeIds: ['employee'] };
const early = 'Schedules/boss/early';
const roof = 'Jobs/boss/open';

const mark = (list: string, id: string, completedBy = '{me}') => ({
  [`Expected/${list}/0/${id}`]: null,
  [`${list}/0/isMarked`]: true,
  [`${list}/0/completedBy`]: completedBy,
});

/** Schedules and jobs. */
export const plans: Row[] = [
  ['add a schedule', 'AWB', write({ 'Schedules/boss/late': schedule })],
  ['plan until the year 9999', '', write({ 'Schedules/boss/late': { ...schedule, endDate: '9999-12-31' } })],
  ['plan with a text for people', '', write({ [`${early}/employeeIds`]: 'x' })],
  ['move a schedule', 'AWB', write({ [`${early}/startTime`]: 'later' })],
  ['move a schedule on one day', 'AWB', write({ [`${early}/changes/2026-03-04/startTime`]: 'later' })],
  [
    'mark an instruction',
    'ERAWB',
    write({ ...mark(`${early}/instructions`, 'sweep'), [`${early}/submittedBy`]: '{me}', [`${early}/updatedAt`]: 5 }),
  ],
  [
    'mark an instruction of a day with its own list',
    'ERAWB',
    write(mark(`${early}/changes/2026-03-04/instructions`, 'lock')),
  ],
  [
    'mark an instruction of a schedule that has lost no day',
    'ERAWB',
    write({
      ...mark(`${early}/instructions`, 'sweep'),
      [`Expected/${early}/endDate/2026-03-04`]: null,
      [`Expected/${early}/deletedDates/0`]: null,
    }),
  ],
  [
    'mark an instruction of a schedule that ends earlier by now',
    '',
    write({ ...mark(`${early}/instructions`, 'sweep'), [`Expected/${early}/endDate/2026-03-05`]: null }),
  ],
  ['mark an instruction that has moved', '', write(mark(`${early}/instructions`, 'lock'))],
  ['mark an instruction in the name of another', 'AWB', write(mark(`${early}/instructions`, 'sweep', 'x'))],
  ['mark an instruction that is not there', '', write({ [`${early}/instructions/1/isMarked`]: true })],
  ['leave no version for the next change of a schedule', 'AWB', write({ [`${early}/updatedAt`]: 9999999999999 })],
  ['save a schedule on which others have worked since', '', write({ [`${early}/basedOn`]: 4 })],
  ['split a schedule', 'AWB', write({ 'Schedules/boss/late': { ...schedule, splitFrom: 'early', basedOn: 3 } })],
  [
    'split a schedule on which others have worked since',
    '',
    write({ 'Schedules/boss/late': { ...schedule, splitFrom: 'early', basedOn: 2 } }),
  ],
  ['mark an instruction of a deleted schedule', '', write({ 'Schedules/boss/gone/updatedAt': 5 })],
  ['wipe the instructions', 'AWB', write({ [`${early}/instructions`]: null })],
  ['reword an instruction', 'AWB', write({ [`${early}/instructions/0/text`]: 'Go home' })],
  [
    'give a day instructions of its own',
    'AWB',
    write({ [`${early}/changes/2026-03-05/instructions`]: [{ id: 'i', text: '' }] }),
  ],
  ['sign a schedule in the name of another', 'AWB', write({ [`${early}/submittedBy`]: 'x' })],
  ['read the schedules of a day', 'ERAWBD', read('ScheduleDates/boss/2026-03-04')],
  ['write the schedules of a day', '', write({ 'ScheduleDates/boss/2026-03-04/early': 1 })],
  ['read the whole schedule map', '', read('Schedules/boss')],

  ['add a job', 'AWB', write({ 'Jobs/boss/new': { id: 'new', name: 'Wall' } })],
  ['assign people to a job', 'AWB', write({ [`${roof}/accessList`]: ['{me}'] })],
  [
    'tick a job note',
    'ERAWB',
    write({ ...mark(`${roof}/notes`, 'note'), [`${roof}/submittedBy`]: '{me}', [`${roof}/notesCompletedAt`]: 5 }),
  ],
  [
    'take the next turn on a job',
    'ERAWB',
    write({ 'Turns/boss/jobs/open/count': 4, 'Turns/boss/jobs/open/receipts/{me}/4': 'receipt' }),
  ],
  ['see whose turn it is on a job', 'ERAWB', read('Turns/boss/jobs/open')],
  ['take the turn after that', '', write({ 'Turns/boss/jobs/open/count': 5 })],
  ['take the turn of this moment on a job', 'AWB', write({ 'Turns/boss/jobs/open/count': '{now}' })],
  ['take a turn on a deleted job', '', write({ 'Turns/boss/jobs/gone/count': 1 })],
  ['write a receipt of the owner for a job', 'B', write({ 'Turns/boss/jobs/open/receipts/boss/4': 'receipt' })],
  ['silence the notices of a job', 'AWB', write({ [`${roof}/notesCompletedAt`]: 9e12 })],
  ['wipe the notes of a job', 'AWB', write({ [`${roof}/notes`]: null })],
  ['note on a deleted job', '', write({ 'Jobs/boss/gone/notes': [{ id: 'n', text: '' }] })],
  ['choose the tasks of a job', 'ERAWB', write({ [`${roof}/tasks`]: ['paint'] })],
  ['write the text of a job', 'ERAWB', write({ [`${roof}/details`]: 'Text' })],
  ['write a text that only admins see', 'AWB', write({ 'JobDetails/boss/secret': 'New' })],
  ['leave that where every member reads it', '', write({ 'Jobs/boss/secret/details': 'New' })],
  ['hide the text of a job from admins alone', '', write({ 'JobDetails/boss/open': 'Text' })],
  [
    'show it to everybody',
    'AWB',
    write({
      'Jobs/boss/secret/privacyLevels/notes': 'public',
      'Jobs/boss/secret/details': 'Text',
      'JobDetails/boss/secret': null,
    }),
  ],
  [
    'show an older one than is stored',
    '',
    write({
      'Jobs/boss/secret/privacyLevels/notes': 'public',
      'Jobs/boss/secret/details': 'Old',
      'JobDetails/boss/secret': null,
    }),
  ],
  ['hide a text and leave it in place', '', write({ 'Jobs/boss/told/privacyLevels/notes': 'admin' })],
  ['delete a job and its hidden text', 'AWB', write({ 'Jobs/boss/secret': null, 'JobDetails/boss/secret': null })],
  ['read texts that only admins see', 'AWBD', read('JobDetails/boss')],
  ['name a job by a number', '', write({ [`${roof}/name`]: 5 })],
  ['write a text for the notes of a job', '', write({ [`${roof}/notes`]: 'x' })],
  ['write a text for the tasks of a job', '', write({ [`${roof}/tasks`]: 'x' })],
  ['write a record for the text of a note', '', write({ [`${roof}/notes/0/text`]: { a: 1 } })],

  [
    'open access: add a job',
    'EB',
    write({ 'Jobs/shop/new': { id: 'new', name: 'Wall', notes: [{ id: 'n', text: '' }] } }),
  ],
  ['open access: edit a job', 'EB', write({ 'Jobs/shop/open/name': 'Wall', 'Jobs/shop/open/notes': null })],
  ['open access: delete a job', 'EB', write({ 'Jobs/shop/secret': null, 'JobDetails/shop/secret': null })],
  ['open access: change who sees the text', 'B', write({ 'Jobs/shop/open/privacyLevels': { notes: 'admin' } })],
  ['open access: drop that with the whole job', 'B', write({ 'Jobs/shop/secret': { id: 'secret', name: 'Cellar' } })],
  ['open access: write a text that only admins see', 'B', write({ 'JobDetails/shop/secret': 'New' })],
  ['open access: assign people', 'B', write({ 'Jobs/shop/new': { id: 'new', name: 'Wall', accessList: ['{me}'] } })],
];
