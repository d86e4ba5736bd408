import { useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { withFreshStart } from '@/components/dialogs/withFreshStart';
import { SearchBar } from '@/components/inputs/SearchBar';
import { SheetModal } from '@/components/sheets/SheetModal';
import { SheetTextInput } from '@/components/sheets/sheetViews';
import { spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { t } from '@/i18n';
import type { Category } from './emoji';
import { EmojiSelector } from './EmojiSelector';
import { EmojiTabBar } from './EmojiTabBar';

interface EmojiModalProps {
  visible: boolean;
  /** The picker stays open until its owner closes it. */
  onSelect: (emoji: string) => void;
  onRequestClose: () => void;
}

const isWeb = Platform.OS === 'web';

/** Picks one emoji, by its category or its name. */
export const EmojiModal = withFreshStart(({ visible, onSelect, onRequestClose }: EmojiModalProps) => {
  const { webLayout } = useDimensions();
  const [emojiSearch, setEmojiSearch] = useState('');
  const [category, setCategory] = useState<Category>();
  const header = () => (
    <>
      {isWeb && <ModalTitleHeader title={t('chatMessaging:emoji_search')} onRequestClose={onRequestClose} />}
      <View style={styles.filters}>
        <SearchBar t={t} value={emojiSearch} onChangeText={setEmojiSearch} TextInputComponent={SheetTextInput} />
        <EmojiTabBar
          selected={category}
          onPress={(pressed) => setCategory(pressed === category ? undefined : pressed)}
        />
      </View>
    </>
  );
  return (
    <SheetModal
      visible={visible}
      onRequestClose={onRequestClose}
      onLeave={onRequestClose}
      headerComponent={header}
      isSnapping
      tapToDismiss
    >
      <EmojiSelector
        columns={isWeb && webLayout ? 12 : 8}
        selectedCategory={category}
        searchQuery={emojiSearch}
        onEmojiSelected={onSelect}
      />
    </SheetModal>
  );
});

const styles = StyleSheet.create({
  filters: { gap: spacing('sm'), padding: spacing('lg'), paddingBottom: spacing('sm') },
});
