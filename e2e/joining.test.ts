import { httpsCallable } from 'firebase/functions';
import { createConnect } from '../backend/embeddedFirebase/suite/client';
import type { CompanyInviteLink } from '@/domain/records/invitations';
import { PHONE, setUpSystem } from './demo';

const system = setUpSystem();

test('an invitation link leads through the sign-up into the company, from right to left in Arabic', async () => {
  const { functions, uid } = await createConnect({ port: Number(new URL(system.url).port) })();
  await httpsCallable(functions, 'addCompany')({ pin: uid, owner: uid, name: 'Larkfield' });
  const invite = await httpsCallable<string, CompanyInviteLink>(functions, 'createCompanyInviteLink')(uid);

  const page = await system.open({ locale: 'ar-EG', viewport: PHONE });
  await page.goto(invite.data.link);
  await page.getByRole('button').first().click();
  expect(await page.locator('#root [dir]').first().getAttribute('dir')).toBe('rtl');
  await page.getByRole('textbox').fill('ivy@people.test');
  await page.keyboard.press('Enter');
  for (const field of [0, 1]) await page.locator('input[type=password]').nth(field).fill('correct horse');
  await page.keyboard.press('Enter');

  await page.waitForURL('**/create-company-profile?*');
  await page.getByRole('textbox').fill('Ivy Long');
  await page.keyboard.press('Enter');
  await page.getByRole('tab').first().waitFor();

  await page.goto('/manage-companies');
  await page.getByText('Larkfield').waitFor();
});
