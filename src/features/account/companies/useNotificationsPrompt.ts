import { useEffect } from 'react';
import { ActionTypes } from '@/store/actionTypes';
import { useAppDispatch } from '@/store/hooks';

const DELAY = 1000;

/** Lets the app ask for notifications, which tell of invitations, once the screen has been seen. */
export function useNotificationsPrompt(): void {
  const dispatch = useAppDispatch();
  useEffect(() => {
    const timer = setTimeout(() => dispatch({ type: ActionTypes.ENABLE_NOTIFICATIONS }), DELAY);
    return () => clearTimeout(timer);
  }, [dispatch]);
}
