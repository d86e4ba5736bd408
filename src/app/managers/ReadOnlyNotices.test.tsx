import { renderHook } from '@testing-library/react';
import { vi } from 'vitest';
import { AlertContext, useAlert } from '@/components/dialogs/alert';
import { lockWritesWhile, requireWritable } from '@/services/server/writeLock';
import { ReadOnlyNotices } from './ReadOnlyNotices';

afterEach(() => void vi.useRealTimers());

test('only the alert that follows a refused write tells of the lock', () => {
  vi.useFakeTimers();
  const titles: string[] = [];
  const shown = { alert: (title: string) => void titles.push(title) };
  const { result } = renderHook(useAlert, {
    wrapper: ({ children }) => (
      <AlertContext value={shown}>
        <ReadOnlyNotices>{children}</ReadOnlyNotices>
      </AlertContext>
    ),
  });
  lockWritesWhile(() => true);
  result.current('Delete?', '');
  expect(requireWritable).toThrow('read-only');
  result.current('Network Error', '');
  vi.advanceTimersByTime(5000);
  result.current('Logout', '');
  expect(titles).toEqual(['Delete?', 'Read only', 'Logout']);
});
