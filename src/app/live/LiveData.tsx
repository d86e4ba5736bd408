import { useEffect } from 'react';
import { Platform } from 'react-native';
import { fetchRemainingViews } from '@/components/hosts/lazyView';
import { listenForVerification } from '@/features/account/listeners/verification';
import { MessagingManager } from '@/features/notifications/messaging/MessagingManager';
import { useReminderEnd } from '@/features/payroll/reminder/useReminderEnd';
import { listenToUnsentWorkDays } from '@/features/workdays/listeners/unsent';
import { getClockInCache } from '@/features/workdays/offline/clockInCache';
import { resumePresses } from '@/features/workdays/offline/pressedClockIn';
import { useLostPhotoNotice } from '@/features/workdays/provider/useLostPhotoNotice';
import { useOverruledNotice } from '@/features/workdays/provider/useOverruledNotice';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getActiveUser, getCompany } from '@/store/selectors';
import { ClockOutManager } from '../managers/ClockOutManager';
import { UpdateVersionManager } from '../managers/UpdateVersionManager';
import { ClockAnnouncement } from './ClockAnnouncement';
import { DataLoadingManager } from './DataLoadingManager';
import { IdentityManager } from './IdentityManager';

/** The first screen and its data come before the screens that may be opened later. */
const FETCH_DELAY = 3000;

/**
 * For this page, and for those that will be opened without one: `public/sw.js` keeps the app for them. What the line broke off
 * goes on when it is back.
 */
async function prepareForNoConnection(): Promise<void> {
  // Private windows and plain HTTP have no workers, and a full disk takes none.
  const { serviceWorker } = navigator;
  const worker = serviceWorker?.register('/sw.js').then(
    () => serviceWorker.ready,
    () => undefined,
  );
  await fetchRemainingViews();
  (await worker)?.active?.postMessage('keep');
}

/** What runs beside the screens once somebody has signed in. It brings the databases. */
export function LiveData() {
  useEffect(() => {
    // It sends the hours that an earlier run could not.
    getClockInCache();
  }, []);
  useEffect(listenForVerification, []);

  const dispatch = useAppDispatch();
  const pin = useAppSelector((state) => getCompany(state).pin);
  const userId = useAppSelector((state) => getActiveUser(state).id);
  const isOnline = useAppSelector((state) => state.network.connected);
  useEffect(() => {
    if (Platform.OS !== 'web' || !isOnline) return undefined;
    const timer = setTimeout(() => void prepareForNoConnection(), FETCH_DELAY);
    return () => clearTimeout(timer);
  }, [isOnline]);
  useEffect(
    () => (pin && userId ? dispatch(listenToUnsentWorkDays(isOnline)) : undefined),
    [dispatch, pin, userId, isOnline],
  );
  useEffect(() => (userId ? resumePresses(userId) : undefined), [userId]);
  useReminderEnd();
  useOverruledNotice();
  useLostPhotoNotice();
  return (
    <>
      <DataLoadingManager />
      <IdentityManager />
      <MessagingManager />
      <ClockOutManager />
      <UpdateVersionManager />
      <ClockAnnouncement />
    </>
  );
}
