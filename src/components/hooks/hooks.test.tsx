import { act, renderHook } from '@testing-library/react';
import { afterEach, vi } from 'vitest';
import { useInputErrors, useModalState, useOnChange, useWebOnScroll } from './hooks';

afterEach(() => void vi.useRealTimers());

test('a modal opens and closes by handlers that never change', () => {
  const { result, rerender } = renderHook(() => useModalState());
  const [, toggle] = result.current;
  act(toggle(true));
  rerender();
  expect(result.current[0]).toBe(true);
  expect(result.current[1](true)).toBe(toggle(true));
  act(toggle(false));
  expect(result.current[0]).toBe(false);
});

test('tells of a change once, with the value before it, and never of the first value', () => {
  const onChange = vi.fn();
  const { rerender } = renderHook(({ value }) => useOnChange(value, onChange), { initialProps: { value: 'a' } });
  rerender({ value: 'a' });
  rerender({ value: 'b' });
  rerender({ value: 'b' });
  expect(onChange.mock.calls).toEqual([['b', 'a']]);
});

test('marks empty fields, drops the marks of fields that are gone', () => {
  const { result } = renderHook(() => useInputErrors());
  const validate = (fields: Record<string, unknown>) => {
    let valid: boolean | undefined;
    act(() => {
      valid = result.current.validate(fields);
    });
    return valid;
  };
  expect(validate({ email: '', pay: 0, name: 'Amara' })).toBe(false);
  expect(result.current.errors).toEqual({ email: true, pay: true });
  act(() => result.current.clearError('email'));
  expect(result.current.errors).toEqual({ pay: true });
  expect(validate({})).toBe(true);
  expect(result.current.errors).toEqual({});
});

test('a scroll ends when its run of events has been silent', () => {
  vi.useFakeTimers();
  const onScrollEnd = vi.fn();
  const { result, unmount } = renderHook(() => useWebOnScroll({ onScroll: vi.fn(), onScrollEnd }));
  const scroll = () => result.current({} as Parameters<typeof result.current>[0]);
  scroll();
  vi.advanceTimersByTime(1000);
  expect(onScrollEnd).not.toHaveBeenCalled();
  scroll();
  vi.advanceTimersByTime(249);
  expect(onScrollEnd).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(onScrollEnd).toHaveBeenCalledTimes(1);
  scroll();
  scroll();
  unmount();
  vi.advanceTimersByTime(1000);
  expect(onScrollEnd).toHaveBeenCalledTimes(1);
});
