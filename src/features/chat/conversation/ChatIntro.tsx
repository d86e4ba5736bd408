/*
 * Picks one of four heads for a conversation: task, team, group or direct, tested in that order,
 * and the first match wins. Each is built by Head from a picture, a title and optional members,
 * with short lines of text below. What is said about the history depends on isLastPage, together
 * with the connection state from the store. Presses go out through the two callbacks.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { Avatar } from '@/components/people/Avatar';
import { EmployeeDisplay } from '@/components/people/EmployeeDisplay';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import type { Chat } from '@/domain/records/chat';
import type { Instruction } from '@/domain/records/instruction';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { makeUserCache } from '@/store/selectors';
import { isGroupChat, isTaskChat } from '../chatKinds';
import { selectChatPartner } from '../row/chatTitle';
import { GroupChatAvatar } from '../row/GroupChatAvatar';

interface ChatIntroProps {
  chat: Chat;
  /**
   * With none, the task counts as deleted: a notice takes the place of the text and the surface
   * cannot be pressed.
   */
  instruction?: Instruction | null;
  /** Unknown before the server has answered. */
  isLastPage?: boolean;
  showUsersModal: () => void;
  showTaskModal: () => void;
}

const PICTURE = 50;

/** The head of a conversation, above its oldest message. */
export function ChatIntro({ chat, instruction, isLastPage, showUsersModal, showTaskModal }: ChatIntroProps) {
  // Needed by the direct chat alone, but hooks must run in the same order on every render, so it
  // stays above the early returns.
  const partner = useAppSelector((state) => selectChatPartner(state, chat));
  const members = { ids: chat.users, onPress: showUsersModal };
  const isOnline = useAppSelector(({ network }) => network.connected);
  // Nobody knows what came before.
  const missing = !isOnline && isLastPage === undefined && <Line>{t('common:no_internet_connection')}</Line>;
  // Comes before the group test, since a task chat of three members would pass that one too.
  if (isTaskChat(chat)) {
    const picture = <Icon svgId={SvgIds.taskCheck} size={PICTURE} tint={colors.empty} />;
    return (
      <Head picture={picture} title={t('chatMessaging:task_chat')} members={members}>
        <QuietSurface disabled={!instruction} onPress={showTaskModal} style={styles.part}>
          <Line>{instruction ? instruction.text : t('common:task_deleted_message')}</Line>
          <Text style={[AppTheme.altText, !instruction && styles.dead]}>{t('common:view_task')}</Text>
        </QuietSurface>
        {missing}
      </Head>
    );
  }
  // An empty member list is what marks the team chat here. Head gets no members, so its title is
  // not pressable.
  if (chat.users.length === 0) {
    const picture = <Icon svgId={SvgIds.teamChat} size={PICTURE} tint={colors.empty} />;
    return (
      <Head picture={picture} title={t('chatMessaging:team_chat')}>
        {missing || <Line>{t('chatMessaging:team_chat_intro')}</Line>}
      </Head>
    );
  }
  // Online, this stays empty while isLastPage is undefined or false; the intro waits until the
  // oldest page is known to be loaded.
  const line = missing || (isLastPage && <Line>{t('chatMessaging:chat_intro')}</Line>);
  if (isGroupChat(chat)) {
    const picture = <GroupChatAvatar numberOfUsers={chat.users.length} size={PICTURE} />;
    return (
      <Head picture={picture} title={t('chatMessaging:group_chat')} members={members}>
        {line}
      </Head>
    );
  }
  return (
    <Head picture={<Avatar user={partner} size={PICTURE} />} title={partner?.name ?? 'Anonymous'}>
      {line}
    </Head>
  );
}

interface HeadProps {
  picture: ReactNode;
  title: string;
  /**
   * When given, picture, title and avatars become one button. The children stay outside it, so the
   * task surface keeps its own press.
   */
  members?: { ids: string[]; onPress: () => void };
  children: ReactNode;
}

function Head({ picture, title, members, children }: HeadProps) {
  const top = (
    <>
      <View style={styles.picture}>{picture}</View>
      <Text style={[AppTheme.titleLarge, AppTheme.centerText]}>{title}</Text>
    </>
  );
  return (
    <View style={[styles.part, styles.head]}>
      {members ? (
        <QuietSurface onPress={members.onPress} style={styles.part}>
          {top}
          <Members ids={members.ids} />
        </QuietSurface>
      ) : (
        top
      )}
      {children}
    </View>
  );
}

const AVATAR = 27;
const MAX_AVATARS = 5;

/** The row has no width of its own, and needs one to be centred. */
function Members({ ids }: { ids: string[] }) {
  const userCache = useAppSelector(makeUserCache);
  // A list longer than the maximum takes one extra place: 3 ids give 3, 5 give 5 and 8 give 6. At
  // 24 a place plus 7, those rows are 79, 127 and 151 wide.
  const places = Math.min(ids.length, MAX_AVATARS + 1);
  if (places === 0) return null;
  return (
    <View style={[styles.members, { width: places * (AVATAR - 3) + 7 }]}>
      <EmployeeDisplay ids={ids} userCache={userCache} size={AVATAR} maxEmployees={MAX_AVATARS} />
    </View>
  );
}

const Line = ({ children }: { children: ReactNode }) => (
  <Text numberOfLines={2} style={[AppTheme.textMeta, AppTheme.centerText]}>
    {children}
  </Text>
);

/**
 * The width limit on part keeps a long title inside its parent, where it can wrap.
 */
const styles = StyleSheet.create({
  head: { paddingHorizontal: spacing('xl'), paddingTop: spacing('sm'), paddingBottom: spacing('lg') },
  part: { alignItems: 'center', gap: spacing('xxs'), maxWidth: '100%' },
  picture: { marginBottom: 6 },
  members: { flexDirection: 'row', marginVertical: spacing('xs') },
  dead: { color: colors.empty },
});
