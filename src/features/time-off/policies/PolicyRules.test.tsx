import { screen } from '@testing-library/react';
import { renderInScreen } from '@/components/renderInScreen';
import { changeMomentLocale } from '@/domain/dates/localizedDates';
import { generateDefaultTimeOffPolicyState } from './policyForm';
import { PolicyRules } from './PolicyRules';

test('the year end is written in the language of the fiscal year under it', async () => {
  await changeMomentLocale('de');
  const form = { ...generateDefaultTimeOffPolicyState(), modifiedYearEnd: true, yearEnd: { month: 5, day: 31 } };
  renderInScreen(<PolicyRules form={form} change={() => {}} />);
  screen.getByText('Fiscal year: Juni 1. to Mai 31.');
  screen.getByRole('button', { name: 'Policy year end, Mai 31.' });
});
