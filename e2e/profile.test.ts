import { expectAccessible } from './accessibility';
import { press, setUpDemo, signIn } from './demo';
import { tapLine } from './line';

const demo = setUpDemo();

test('the owner edits her profile and the roles; without a connection nothing seems saved', async () => {
  const page = await demo.open();
  const cutLine = await tapLine(page);
  await signIn(page, 'olivia');
  await press(page, 'Olivia Hart');
  await page.getByLabel('Display Name').fill('Liv Hart');
  await page.getByLabel('Hourly Wage').fill('52,5');
  await expectAccessible(page);
  await press(page, /^Role/);
  await page.getByLabel('Add a role').fill('Boss');
  await page.keyboard.press('Enter');
  await press(page, 'Boss');
  await press(page, 'Save');
  await page.getByText('Edit User').waitFor({ state: 'detached' });

  await page.reload();
  await press(page, 'Liv Hart');
  expect(await page.getByLabel('Hourly Wage').inputValue()).toBe('52.50');
  await page.getByLabel('Display Name').fill('Livia');
  await press(page, 'Role, Boss');
  await press(page, 'Edit');
  await expectAccessible(page);

  await cutLine();
  await press(page, 'Boss');
  await page.keyboard.type('y');
  await page.keyboard.press('Enter');
  await page.getByText('Something went wrong').waitFor();
  await press(page, /^ok$/i);
  await press(page, 'Done');
  await press(page, 'Boss');
  await press(page, 'Save');
  await page.getByText('There was a problem editing user').waitFor();
  expect(await page.getByLabel('Display Name').inputValue()).toBe('Livia');
});

test('an employee renames herself, and sees no wage', async () => {
  const page = await demo.enter('ines');
  await press(page, 'Ines Carvalho');
  await page.getByLabel('Display Name').fill('Inês');
  expect(await page.getByLabel('Hourly Wage').count()).toBe(0);
  await press(page, 'Save');
  await page.getByText('Edit User').waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'Inês' }).waitFor();
});
