import { memo } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { useElapsed } from '@/components/hooks/clock';
import { RowSurface } from '@/components/surfaces/RowSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { localizedMoment } from '@/domain/dates/localizedDates';
import type { Notification } from '@/domain/records/notification';
import { t } from '@/i18n';
import { Clearable } from './Clearable';

interface NotificationItemProps {
  notice: Notification;
  userId: string;
  onPress: (notice: Notification) => void;
  onClear: (id: string) => void;
}

export const NotificationItem = memo(function Item({ notice, userId, onPress, onClear }: NotificationItemProps) {
  const { id, title, body, timestamp, unreadUsers } = notice;
  const isUnread = unreadUsers ? unreadUsers[userId] : notice.unread;
  // The device's clock may lag behind the server's.
  const age = Math.max(0, useElapsed(timestamp));
  return (
    <Clearable onClear={() => onClear(id)}>
      <RowSurface
        onPress={() => onPress(notice)}
        hoverStyle={styles.hovered}
        accessibilityActions={[{ name: 'clear', label: t('common:clear') }]}
        onAccessibilityAction={() => onClear(id)}
        style={[AppTheme.listItem, AppTheme.borderLightBottom, styles.row, !isUnread && styles.read]}
      >
        <View style={styles.texts}>
          <Text numberOfLines={1} style={AppTheme.subtitleMedium}>
            {title}
          </Text>
          {!!body && <Text>{body}</Text>}
          <Text style={AppTheme.textSmallMeta}>{localizedMoment(Date.now() - age).fromNow()}</Text>
        </View>
        {isUnread && <View role="img" aria-label={t('chatMessaging:unread')} style={styles.dot} />}
      </RowSurface>
    </Clearable>
  );
});

const DOT = 10;
/** In the browser the clear button lies over the row's end. */
const ROOM_AT_END = Platform.OS === 'web' ? 56 : spacing('md');

const styles = StyleSheet.create({
  row: { paddingVertical: spacing('md') },
  read: { backgroundColor: colors.bg },
  hovered: { backgroundColor: colors.white },
  texts: { flex: 1, gap: 2, marginEnd: ROOM_AT_END },
  dot: { width: DOT, height: DOT, borderRadius: DOT / 2, backgroundColor: colors.highlight },
});
