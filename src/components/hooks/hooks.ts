import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import type { LayoutChangeEvent, LayoutRectangle, NativeScrollEvent, NativeSyntheticEvent } from 'react-native';
import { KeyboardEvents, onKeyboardHide } from './keyboardEvents';

/** The open state of a modal: whether it shows, what opens (true) or closes (false) it, and the plain setter. */
export function useModalState(initial = false) {
  const [visible, setVisible] = useState(initial);
  const toggle = useMemo(() => {
    const open = () => setVisible(true);
    const close = () => setVisible(false);
    return (show: boolean) => (show ? open : close);
  }, []);
  return [visible, toggle, setVisible] as const;
}

/** Calls back after a draw in which the value is another one than before, never after the first. */
export function useOnChange<Value>(value: Value, onChange?: (value: Value, previous: Value) => void): void {
  const previous = useRef(value);
  useEffect(() => {
    if (Object.is(previous.current, value)) return;
    const before = previous.current;
    previous.current = value;
    onChange?.(value, before);
  });
}

/** A holder that has the latest value, for callbacks that outlive a draw. */
export function useUpdatedRef<Value>(value: Value) {
  const holder = useRef(value);
  useEffect(() => {
    holder.current = value;
  }, [value]);
  return holder;
}

/** The value, or while there is none the last one: what a dialog goes on showing as it fades out. */
export function useLastValue<Value>(value: Value | undefined): Value | undefined {
  const [last, setLast] = useState(value);
  if (value && value !== last) setLast(value);
  return value ?? last;
}

export function useLayoutSize() {
  const [layout, setLayout] = useState<LayoutRectangle | null>(null);
  const handleLayout = useCallback((event: LayoutChangeEvent) => setLayout(event.nativeEvent.layout), []);
  return { handleLayout, layout };
}

type FieldErrors = Partial<Record<string, true>>;

/** Marks the fields of a form that are left empty. */
export function useInputErrors() {
  const [errors, setErrors] = useState<FieldErrors>({});

  const validate = useCallback((fields: Record<string, unknown>): boolean => {
    const empty = Object.keys(fields).filter((name) => !fields[name]);
    setErrors(Object.fromEntries(empty.map((name) => [name, true])));
    return empty.length === 0;
  }, []);

  const clearError = useCallback((name: string) => {
    setErrors((current) => {
      if (!current[name]) return current;
      const { [name]: _cleared, ...rest } = current;
      return rest;
    });
  }, []);

  const clearAllErrors = useCallback(() => {
    setErrors((current) => (Object.keys(current).length > 0 ? {} : current));
  }, []);

  return { validate, errors, clearError, clearAllErrors };
}

/** The functions given at the first draw are the ones called. */
export function useKeyboardState(onShow?: (height: number) => void, onHide?: () => void) {
  const [keyboardHeight, setHeight] = useState(0);
  const [keyboardVisible, setVisible] = useState(false);
  const first = useRef({ onShow, onHide });
  useEffect(() => {
    const show = KeyboardEvents.addListener('keyboardWillShow', ({ height }) => {
      setVisible(true);
      setHeight(height);
      first.current.onShow?.(height);
    });
    const stopHiding = onKeyboardHide(() => {
      setVisible(false);
      setHeight(0);
      first.current.onHide?.();
    });
    return () => {
      show.remove();
      stopHiding();
    };
  }, []);
  return { keyboardVisible, keyboardHeight };
}

type ScrollEvent = NativeSyntheticEvent<NativeScrollEvent>;
const SCROLL_END_DELAY = 250;

/** The browser tells of no scroll's end: it is taken for granted when a run of events has been silent for a while. */
export function useWebOnScroll(handlers: {
  onScroll: (event: ScrollEvent) => void;
  onScrollEnd?: (event: ScrollEvent) => void;
}) {
  const latest = useUpdatedRef(handlers);
  const running = useRef(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  return useCallback(
    (event: ScrollEvent) => {
      latest.current.onScroll(event);
      clearTimeout(timer.current);
      if (running.current) {
        timer.current = setTimeout(() => {
          running.current = false;
          latest.current.onScrollEnd?.(event);
        }, SCROLL_END_DELAY);
      }
      running.current = true;
    },
    [latest],
  );
}
