import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { withFreshStart } from '@/components/dialogs/withFreshStart';
import { ScrollView } from '@/components/scrolling/ScrollView';
import { FullBottomSheetModal } from '@/components/sheets/FullBottomSheetModal';
import { ChoiceSurface } from '@/components/surfaces/ChoiceSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, BORDER_RADIUS, colors, spacing } from '@/components/theme';
import type { MessageReactions } from '@/domain/records/chat';
import { EmployeeSimpleItem } from '@/features/employees/views';
import { t } from '@/i18n';
import { EmojiText } from '../emoji/EmojiText';
import { listReactions, type Reaction } from './reactions';

interface MessageReactionModalProps {
  visible: boolean;
  reactions?: MessageReactions | null;
  onRequestClose: () => void;
}

/** Who reacted, and with what. */
export const MessageReactionModal = withFreshStart(
  ({ visible, reactions, onRequestClose }: MessageReactionModalProps) => (
    <FullBottomSheetModal
      visible={visible}
      onRequestClose={onRequestClose}
      onLeave={onRequestClose}
      isSnapping
      headerComponent={() => (
        <ModalTitleHeader isSnapping title={t('common:reactions')} onRequestClose={onRequestClose} />
      )}
    >
      <MessageReactionList reactions={listReactions(reactions)} />
    </FullBottomSheetModal>
  ),
);

function MessageReactionList({ reactions }: { reactions: Reaction[] }) {
  const [selected, setSelected] = useState(reactions[0]?.emoji);
  const users = reactions.find(({ emoji }) => emoji === selected)?.userIds ?? [];
  return (
    <View>
      <ScrollView horizontal role="tablist" contentContainerStyle={styles.tabs}>
        {reactions.map(({ emoji, userIds }) => (
          <ChoiceSurface
            key={emoji}
            role="tab"
            aria-selected={emoji === selected}
            onPress={() => setSelected(emoji)}
            style={[styles.tab, emoji === selected && styles.selected]}
          >
            <EmojiText size={30}>{emoji}</EmojiText>
            <Text style={AppTheme.subtitleMedium}>{userIds.length}</Text>
          </ChoiceSurface>
        ))}
      </ScrollView>
      {users.map((id, index) => (
        <EmployeeSimpleItem key={index} employeeId={id} isLast={index === users.length - 1} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  tabs: { gap: spacing('sm'), paddingHorizontal: spacing('lg'), paddingVertical: spacing('md') },
  tab: {
    ...AppTheme.row,
    gap: spacing('sm'),
    paddingHorizontal: spacing('md'),
    paddingVertical: spacing('xs'),
    borderRadius: BORDER_RADIUS,
  },
  selected: { backgroundColor: colors.highlightFaded },
});
