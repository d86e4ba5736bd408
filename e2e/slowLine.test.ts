import { PHONE, press, setUpSystem } from './demo';
import { button, closed, plannerRow, pressApart, pressInDialog, rest } from './steps';

const demo = setUpSystem({ demo: true, roundTrip: 10 });

test('crew and office do their work at 100 kbit/s with a round trip of 1.6 s', async () => {
  const [owner, member] = await Promise.all([demo.enter('olivia'), demo.enter('ben', { viewport: PHONE })]);
  // The browsers have the screens from an earlier visit.
  await press(owner, /^Timesheets/);
  await press(owner, 'Clients');
  await press(owner, 'Add client');
  await pressInDialog(owner, 'Close');
  await closed(owner);
  await owner.goBack();
  await press(member, 'Add Timesheet');
  await pressInDialog(member, 'Close');
  await closed(member);
  Object.assign(demo.line, { delay: 800, rate: 100_000 });

  await pressApart(member, 'Add Timesheet');
  await pressInDialog(member, 'Clock In');
  const row = plannerRow(owner, 'Ben Okafor');
  await row.waitFor();

  await press(owner, 'Clients');
  await press(owner, 'Add client');
  await owner.getByRole('textbox', { name: 'Name', exact: true }).fill('Noor Aziz');
  await owner.getByRole('textbox', { name: 'Email', exact: true }).fill('noor@people.test');
  await pressInDialog(owner, 'Save');
  await closed(owner);
  await owner.getByText('Noor Aziz').waitFor();

  await owner.goBack();
  await press(member, 'Clock Out');
  for (const task of ['Shingles', 'Framing']) {
    await pressApart(member, /Start Task$/);
    await rest(member);
    await press(member, task);
    await button(member, 'Change task').waitFor();
    // The next one does not wait until the server has heard of this.
    if (task === 'Shingles') await press(member, 'End task');
  }
  await pressInDialog(member, 'Clock Out');
  await closed(member);
  // Now with an end beside its start.
  await row.filter({ hasText: /[ap]m.*[ap]m/s }).waitFor();
});
