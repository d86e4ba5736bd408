import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { useAlert } from '@/components/dialogs/alert';
import { useOverlappingWrites, useWrite } from '@/components/dialogs/useWrite';
import { Screen } from '@/components/drawer/Screen';
import { EmptyText } from '@/components/feedback/emptyStates';
import { Spinner } from '@/components/feedback/Spinner';
import { SvgIds } from '@/components/icons/Icon';
import { defaultLayoutAnimation } from '@/components/motion/animations';
import { CardList } from '@/components/scrolling/CardList';
import { AppTheme, spacing } from '@/components/theme';
import type { Notification } from '@/domain/records/notification';
import { t } from '@/i18n';
import { clearDeliveredNotifications } from '@/services/device/notificationTray';
import { useAppSelector } from '@/store/hooks';
import { getActiveUser, getCompany } from '@/store/selectors';
import { useNotificationClickHandler } from '../messaging/useNotificationClickHandler';
import {
  clearAllNotifications,
  clearNotification,
  markAllNotificationsRead,
  markNotificationsRead,
} from '../operations/notices';
import { NotificationItem } from './list/NotificationItem';
import { useNotificationsLoading } from './list/useNotificationsLoading';

/** The notices that the server wrote for the member in the active company. */
export function NotificationsScreen() {
  const pin = useAppSelector((state) => getCompany(state).pin);
  const userId = useAppSelector((state) => getActiveUser(state).id);
  useFocusEffect(clearTray);
  return (
    <Screen title={t('common:notifications')}>
      {pin && userId ? <Notices key={`${pin}/${userId}`} pin={pin} userId={userId} /> : null}
    </Screen>
  );
}

const clearTray = () => void clearDeliveredNotifications().catch(() => undefined);

function Notices({ pin, userId }: { pin: string; userId: string }) {
  const alert = useAlert();
  const open = useNotificationClickHandler();
  const { notifications, hasFailed, loadNotifications } = useNotificationsLoading(pin, userId);
  const [hiddenIds, setHiddenIds] = useState<string[]>([]);
  const { running, write } = useWrite<'read' | 'clear'>();
  const writeBeside = useOverlappingWrites();

  const onPress = useCallback(
    ({ id, title, body, data }: Notification) => {
      open({ id, title, message: body ?? '', data: data ?? {} });
      markNotificationsRead([id], userId).catch(() => undefined);
    },
    [open, userId],
  );
  const onClear = useCallback(
    async (id: string) => {
      defaultLayoutAnimation();
      setHiddenIds((ids) => [...ids, id]);
      const failure = { toast: t('errors:clear_notification') };
      const isCleared = await writeBeside(() => clearNotification(id, userId), { failure });
      if (!isCleared) setHiddenIds((ids) => ids.filter((other) => other !== id));
    },
    [writeBeside, userId],
  );

  const changeAll = (button: 'read' | 'clear', change: typeof clearAllNotifications) =>
    write(() => change(pin, userId), { button, failure: { toast: t('errors:common_title') } });
  const markAllRead = () => notifications?.length && changeAll('read', markAllNotificationsRead);
  const askToClearAll = () => {
    if (!notifications?.length) return;
    alert(t('notifications:confirm_clear_all_title'), t('notifications:confirm_clear_all_message'), [
      { text: t('common:no'), style: 'cancel' },
      { text: t('common:yes'), onPress: () => changeAll('clear', clearAllNotifications) },
    ]);
  };

  const emptyText = t(hasFailed ? 'common:failed_to_load' : 'notifications:empty_message');
  return (
    <CardList
      data={notifications?.filter(({ id }) => !hiddenIds.includes(id))}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => <NotificationItem notice={item} {...{ userId, onPress, onClear }} />}
      onEndReached={loadNotifications}
      onEndReachedThreshold={0.2}
      ListHeaderComponent={
        <View style={[AppTheme.listItem, AppTheme.borderLightBottom, styles.header]}>
          <ButtonSmall
            lightStyle
            label={t('common:mark_all_read')}
            loading={running === 'read'}
            onPress={markAllRead}
          />
          <ButtonSmall lightStyle label={t('common:clear_all')} loading={running === 'clear'} onPress={askToClearAll} />
        </View>
      }
      ListEmptyComponent={
        notifications || hasFailed ? (
          <EmptyText svgId={SvgIds.notifications} title={emptyText} style={styles.empty} />
        ) : (
          <Spinner size="large" style={styles.empty} />
        )
      }
    />
  );
}

const styles = StyleSheet.create({
  header: { justifyContent: 'flex-end', flexWrap: 'wrap', gap: spacing('md'), paddingVertical: spacing('md') },
  empty: { alignSelf: 'center', marginVertical: spacing('xxl') },
});
