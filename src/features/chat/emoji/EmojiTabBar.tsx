import { StyleSheet, View } from 'react-native';
import { ChoiceSurface } from '@/components/surfaces/ChoiceSurface';
import { AppTheme, colors } from '@/components/theme';
import { Categories, type Category } from './emoji';
import { EmojiText } from './EmojiText';

interface EmojiTabBarProps {
  selected?: Category;
  onPress: (category: Category) => void;
}

export const EmojiTabBar = ({ selected, onPress }: EmojiTabBarProps) => (
  <View role="tablist" style={AppTheme.rowBetween}>
    {Object.values(Categories).map((category) => (
      <ChoiceSurface
        key={category.name}
        role="tab"
        aria-label={category.name}
        aria-selected={category === selected}
        onPress={() => onPress(category)}
        hoverStyle={category !== selected && styles.hovered}
        style={[styles.tab, category === selected && styles.selected]}
      >
        <EmojiText size={18}>{category.symbol}</EmojiText>
      </ChoiceSurface>
    ))}
  </View>
);

const styles = StyleSheet.create({
  tab: { ...AppTheme.avatar, flex: 1, maxWidth: 42, aspectRatio: 1 },
  hovered: { backgroundColor: colors.highlightFaded },
  selected: { backgroundColor: colors.highlightSecondary },
});
