import { memo } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { shallowEqual } from 'react-redux';
import { useToday } from '@/components/hooks/clock';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { Avatar, type AvatarUser } from '@/components/people/Avatar';
import { AppPressable } from '@/components/surfaces/AppPressable';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, HORIZONTAL_PADDING, spacing } from '@/components/theme';
import { toDay } from '@/domain/dates/dates';
import { localizedMoment } from '@/domain/dates/localizedDates';
import { t } from '@/i18n';
import type { ShownMessage } from '../conversation/chatComponentProps';
import type { MessageActions } from './messageActions';
import { mediaOf, MessageMedia } from './MessageMedia';
import { MessageReactionDisplay } from './MessageReactionDisplay';
import { MessageText } from './MessageText';
import { ReadReceipt } from './ReadReceipt';

interface ChatBubbleProps {
  message: ShownMessage;
  /** The sender, if the company still knows them. */
  user?: AvatarUser;
  activeUserId: string;
  actions: MessageActions;
  /** A row of the list of announcements: ruled, not yellow. */
  announcementList?: boolean;
  isLast?: boolean;
}

/** One message. A press opens its options. */
export const ChatBubble = memo(function ChatBubble(props: ChatBubbleProps) {
  const { message, user, activeUserId, actions, announcementList, isLast } = props;
  const { id, messageType, reactions, isAnnouncement } = message;
  const showOptions = () => actions.onMessageLongPress(message);
  const isRuled = announcementList && !(isLast && Platform.OS === 'web');
  return (
    <View style={[isAnnouncement && !announcementList && styles.announcement, isRuled && AppTheme.borderLightBottom]}>
      <AppPressable
        onPress={showOptions}
        onLongPress={showOptions}
        // Else a phone's screen reader would not reach the controls in it.
        accessible={false}
        style={styles.row}
      >
        <Avatar user={user} size={34} />
        <View style={AppTheme.flex}>
          <Header {...props} />
          {/* The list hands a row on to another message: what has a state is keyed. */}
          {MEDIA_TYPES.has(messageType) ? (
            <MessageMedia key={id} message={message} />
          ) : (
            <MessageText message={message} actions={actions} />
          )}
          {!!reactions && (
            <MessageReactionDisplay
              reactions={reactions}
              activeUserId={activeUserId}
              onPress={(emoji) => actions.onReaction(emoji, message)}
              onAdd={() => actions.onAddReaction(message)}
            />
          )}
        </View>
      </AppPressable>
    </View>
  );
}, isSameBubble);

const MEDIA_TYPES = new Set(['image', 'video', 'audio']);

function isSameBubble({ message: a, ...before }: ChatBubbleProps, { message: b, ...after }: ChatBubbleProps): boolean {
  return shallowEqual(before, after) && (a === b || JSON.stringify(a) === JSON.stringify(b));
}

function Header({ message, user, activeUserId, actions }: ChatBubbleProps) {
  const { createdAt, senderId, chatId, readBy, pending = false, isFailed } = message;
  const isOfToday = toDay(createdAt) === useToday();
  const line = (
    <>
      <Text numberOfLines={1} style={[AppTheme.subtitle, styles.name]}>
        {user?.name ?? 'User'}
      </Text>
      <Text style={[AppTheme.textSmallMeta, AppTheme.flexGrow]}>
        {localizedMoment(createdAt).format(isOfToday ? 'h:mm a' : 'MM/DD/YYYY')}
      </Text>
    </>
  );
  if (!isFailed) {
    return (
      <View style={styles.header}>
        {line}
        {senderId === activeUserId && (
          <ReadReceipt pending={pending} senderId={senderId} readBy={readBy} chatId={chatId} />
        )}
      </View>
    );
  }

  const media = mediaOf(message);
  const handleRetry = () =>
    media.length > 0 ? actions.handleSend([message], message.messageType, media) : actions.handleSend([message]);
  return (
    <QuietSurface slop="small" onPress={handleRetry} style={styles.header}>
      {line}
      <Icon svgId={SvgIds.infoCircle} tint={colors.red} />
      <Text style={styles.retry}>{t('common:retry')}</Text>
    </QuietSurface>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    gap: spacing('md'),
    paddingHorizontal: HORIZONTAL_PADDING,
    paddingVertical: spacing('sm'),
  },
  announcement: { backgroundColor: colors.lightYellow },
  header: { ...AppTheme.row, gap: spacing('sm') },
  name: { flexShrink: 1 },
  retry: { ...AppTheme.subtitleSmall, marginStart: -spacing('xs'), color: colors.red },
});
