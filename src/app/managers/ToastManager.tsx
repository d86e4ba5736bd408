import { useEffect, useRef } from 'react';
import { shallowEqual } from 'react-redux';
import { useToast } from '@/components/feedback/toast';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { newFailureText, selectFailures } from './errorToasts';

/** Shows the failures that no screen shows by itself. Draws nothing but toasts. */
export const ToastManager = () => {
  const toast = useToast();
  const failures = useAppSelector(selectFailures, shallowEqual);
  const last = useRef(failures);
  useEffect(() => {
    const text = newFailureText(last.current, failures);
    last.current = failures;
    if (text) toast.show(t(text));
  }, [failures, toast]);
  return null;
};
