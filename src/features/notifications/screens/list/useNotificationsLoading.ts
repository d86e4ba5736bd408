import { useEffect, useState } from 'react';
import type { Notification } from '@/domain/records/notification';
import { keepList } from '@/store/keepIdentity';
import { listenToNotifications } from '../../listeners/notifications';

const PAGE = 15;

/** A member's newest notices, live; none before the first answer. The list grows by listening with a larger limit. */
export function useNotificationsLoading(pin: string, userId: string) {
  const [notifications, setNotifications] = useState<Notification[]>();
  const [hasFailed, setFailed] = useState(false);
  const [limit, setLimit] = useState(PAGE);
  useEffect(() => {
    const show = (delivered: Notification[]) => setNotifications((shown = []) => keepList(shown, delivered));
    return listenToNotifications(pin, userId, limit, show, () => setFailed(true));
  }, [pin, userId, limit]);

  // With fewer, either there are no more or the last page is still on its way.
  const loadNotifications = () => {
    if (notifications?.length === limit) setLimit(limit + PAGE);
  };
  return { notifications, hasFailed, loadNotifications };
}
