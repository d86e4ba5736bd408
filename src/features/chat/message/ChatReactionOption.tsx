import { StyleSheet, View } from 'react-native';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { OPTION_HEIGHT } from '@/components/pickers/OptionItem';
import { PressSurface, type PressSurfaceProps } from '@/components/surfaces/PressSurface';
import { AppTheme, colors, iconSize, spacing } from '@/components/theme';
import { t } from '@/i18n';
import { EmojiText } from '../emoji/EmojiText';

const QUICK_REACTIONS = ['👍', '🔥', '😂', '😮', '😔'];

interface ChatReactionOptionProps {
  onEmojiSelect: (emoji: string) => void;
  openEmojiSelect: () => void;
}

/** The quick reactions at the top of a message's options. */
export const ChatReactionOption = ({ onEmojiSelect, openEmojiSelect }: ChatReactionOptionProps) => (
  <View style={styles.row}>
    {QUICK_REACTIONS.map((emoji) => (
      <Disc key={emoji} onPress={() => onEmojiSelect(emoji)}>
        <EmojiText size={28}>{emoji}</EmojiText>
      </Disc>
    ))}
    <Disc aria-label={t('chatMessaging:add_reaction')} onPress={openEmojiSelect}>
      <Icon svgId={SvgIds.addEmoji} size={iconSize('lg')} tint={colors.empty} />
    </Disc>
  </View>
);

const Disc = (props: PressSurfaceProps) => (
  <PressSurface {...props} hoverStyle={styles.touched} pressedStyle={styles.touched} style={styles.disc} />
);

const styles = StyleSheet.create({
  row: { ...AppTheme.rowBetween, height: OPTION_HEIGHT, paddingHorizontal: spacing('md') },
  disc: { ...AppTheme.avatar, width: 45, height: 45 },
  touched: { backgroundColor: colors.highlightFaded },
});
