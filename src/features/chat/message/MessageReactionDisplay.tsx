import { Platform, StyleSheet, View } from 'react-native';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { PressSurface } from '@/components/surfaces/PressSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import type { MessageReactions } from '@/domain/records/chat';
import { t } from '@/i18n';
import { EmojiText } from '../emoji/EmojiText';
import { listReactions } from './reactions';

interface MessageReactionDisplayProps {
  reactions: MessageReactions;
  activeUserId: string;
  onPress: (emoji: string) => void;
  onAdd: () => void;
}

/** The chips under a message. */
export const MessageReactionDisplay = ({ reactions, activeUserId, onPress, onAdd }: MessageReactionDisplayProps) => (
  <View style={styles.row}>
    {listReactions(reactions).map(({ emoji, userIds }) => (
      <PressSurface
        key={emoji}
        {...{ [PRESSED]: userIds.includes(activeUserId) }}
        onPress={() => onPress(emoji)}
        pressedStyle={styles.own}
        style={[styles.chip, userIds.includes(activeUserId) && styles.own]}
      >
        <EmojiText size={16}>{emoji}</EmojiText>
        <Text selectable={false} style={styles.count}>
          {userIds.length}
        </Text>
      </PressSurface>
    ))}
    <PressSurface
      aria-label={t('chatMessaging:add_reaction')}
      onPress={onAdd}
      pressedStyle={styles.own}
      style={styles.chip}
    >
      <Icon svgId={SvgIds.addEmoji} tint={colors.empty} />
    </PressSurface>
  </View>
);

const PRESSED = Platform.OS === 'web' ? 'aria-pressed' : 'aria-selected';

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing('sm'), marginTop: spacing('sm') },
  chip: {
    ...AppTheme.row,
    gap: 5,
    minHeight: 28,
    paddingHorizontal: 9,
    borderRadius: 14,
    backgroundColor: colors.lightGrey,
  },
  own: { backgroundColor: colors.highlightFaded },
  count: { ...AppTheme.subtitleSmall, color: colors.highlight },
});
