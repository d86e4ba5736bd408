/*
 * Checks text lookup through `t` directly and through a view bound by `withNamespaces`. Nothing
 * here calls `initTranslations`, so the translations must be loaded before these tests run.
 */
import { render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { settings } from '@/settings';
import type { BoundLookup } from './index';
import { t } from './index';
import { withNamespaces } from './withNamespaces';

test('looks texts up by namespace, group and placeholder, and never escapes', () => {
  expect(t('common:done')).toBe('Done');
  // i18next returns a missing key without its namespace, so '1/2' would mean that no text was
  // found.
  expect(t('timeOff:1/2')).not.toBe('1/2');
  expect(t('subscription:ios_terms.privacy_policy')).not.toContain('ios_terms');
  expect(t('contact_us:email')).toBe(settings.SUPPORT_EMAIL);
  expect(t('app_language:change_alert_title', { lang: 'A & <B>' })).toBe('Change language to A & <B>');
});

test('a bound view reads its own namespace first and others by their names', () => {
  const View = ({ t: text }: { t: BoundLookup<'setting'> }) => (
    <Text>{`${text('admin_title')} ${text('common:no')}`}</Text>
  );
  const Bound = withNamespaces<'setting'>(['setting', 'translation'])(View);
  render(<Bound />);
  // The prefix in 'common:no' wins over the bound namespace.
  expect(screen.getByText(`${t('setting:admin_title')} No`)).toBeTruthy();
});
