import { useEffect, useState } from 'react';
import { LayoutAnimation, Platform, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { industryIllustrations } from '@/components/icons/illustrations/companyProfile';
import { ChoiceSurface } from '@/components/surfaces/ChoiceSurface';
import { SvgIcon, SvgIds } from '@/components/icons/Icon';
import { ScrollView } from '@/components/scrolling/ScrollView';
import { Text } from '@/components/text/Text';
import { AppTheme, BORDER_RADIUS, colors, spacing } from '@/components/theme';
import { industryCategories, type IndustryCategory } from './industries';

interface Choice {
  selectedIndustry?: string;
  /** Called without one when the chosen industry is put away. */
  onIndustrySelect: (industry?: string) => void;
}

/** The industries in groups that open. */
export const IndustrySelect = ({ style, ...choice }: Choice & { style?: StyleProp<ViewStyle> }) => (
  <ScrollView style={[styles.box, style]} contentContainerStyle={styles.list}>
    {industryCategories.map((category) => (
      <Category key={category.id} category={category} {...choice} />
    ))}
  </ScrollView>
);

function Category({ category, ...choice }: Choice & { category: IndustryCategory }) {
  const { id, title, industries } = category;
  const { selectedIndustry, onIndustrySelect } = choice;
  const holdsChoice = selectedIndustry !== undefined && industries.includes(selectedIndustry);
  const [isOpen, setOpen] = useState(holdsChoice);
  const toggle = () => {
    if (isOpen && holdsChoice) onIndustrySelect();
    LayoutAnimation.configureNext(LayoutAnimation.Presets.easeInEaseOut);
    setOpen(!isOpen);
  };
  const Illustration = industryIllustrations[id];
  return (
    <View>
      <ChoiceSurface
        aria-expanded={isOpen}
        onPress={toggle}
        pressedStyle={styles.chosen}
        style={[AppTheme.row, styles.category, isOpen && styles.chosen]}
      >
        <Illustration width={DRAWING_SIZE} height={DRAWING_SIZE} />
        <Text selectable={false} style={[AppTheme.subtitleMedium, styles.title]}>
          {title}
        </Text>
        <Arrow isOpen={isOpen} />
      </ChoiceSurface>
      {isOpen && (
        <View style={styles.industries}>
          {industries.map((industry) => (
            <Industry key={industry} industry={industry} {...choice} />
          ))}
        </View>
      )}
    </View>
  );
}

function Industry({ industry, selectedIndustry, onIndustrySelect }: Choice & { industry: string }) {
  const isChosen = industry === selectedIndustry;
  return (
    <ChoiceSurface
      role="radio"
      aria-checked={isChosen}
      slop="small"
      onPress={() => onIndustrySelect(industry)}
      pressedStyle={styles.chosen}
      style={[styles.industry, isChosen && styles.chosen]}
    >
      <Text selectable={false} style={isChosen ? styles.chosenText : AppTheme.text}>
        {industry}
      </Text>
    </ChoiceSurface>
  );
}

function Arrow({ isOpen }: { isOpen: boolean }) {
  const turn = useSharedValue(isOpen ? 180 : 0);
  useEffect(() => turn.set(withTiming(isOpen ? 180 : 0, { duration: 200 })), [isOpen, turn]);
  const turned = useAnimatedStyle(() => ({ transform: [{ rotate: `${turn.get()}deg` }] }));
  return (
    <Animated.View style={turned}>
      <SvgIcon id={SvgIds.arrowDown} size={16} tint={colors.empty} />
    </Animated.View>
  );
}

const DRAWING_SIZE = Platform.OS === 'web' ? 38 : 34;

const styles = StyleSheet.create({
  // Room for the focus rings, which a scrolling view would cut.
  box: { marginHorizontal: -spacing('xs') },
  list: { gap: spacing('sm'), padding: spacing('xs') },
  category: {
    gap: spacing('md'),
    minHeight: 58,
    paddingHorizontal: spacing('md'),
    paddingVertical: spacing('sm'),
    borderWidth: 1,
    borderColor: colors.borderLight,
    borderRadius: BORDER_RADIUS,
    backgroundColor: colors.white,
  },
  title: { flex: 1 },
  chosen: { borderColor: colors.highlight, backgroundColor: colors.bgAlt },
  industries: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing('sm'), paddingVertical: spacing('md') },
  industry: {
    justifyContent: 'center',
    minHeight: 36,
    maxWidth: '100%',
    paddingHorizontal: spacing('md'),
    paddingVertical: spacing('xs'),
    borderWidth: 1,
    borderColor: colors.borderLight,
    borderRadius: 18,
    backgroundColor: colors.white,
  },
  chosenText: { ...AppTheme.subtitle, color: colors.highlight },
});
