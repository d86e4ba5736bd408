import { StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { GradientScrollView } from '@/components/scrolling/GradientScrollView';
import { colors, HORIZONTAL_PADDING, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { isAdmin, selectPendingTimeOffRequests } from '@/store/selectors';
import { type Filter, FILTERS, isValidScreenFilter } from './parameters';

export function FilterChips({ filter, onChange }: { filter: Filter; onChange: (filter: Filter) => void }) {
  const { webLayout } = useDimensions();
  const admin = useAppSelector(isAdmin);
  const hasPending = useAppSelector((state) => selectPendingTimeOffRequests(state).length > 0);
  return (
    <GradientScrollView
      color={webLayout ? colors.lightGrey : colors.white}
      containerStyle={styles.scroller}
      scrollViewProps={{ horizontal: true, contentContainerStyle: styles.chips }}
    >
      {FILTERS.filter(({ name }) => isValidScreenFilter(name, admin)).map(({ name, title }) => (
        <View key={name}>
          <ButtonSmall
            label={t(title)}
            lightStyle={name !== filter}
            aria-pressed={name === filter}
            onPress={() => onChange(name)}
            style={webLayout && name !== filter && styles.onGrey}
          />
          {name === 'requests' && hasPending && (
            <View role="img" accessibilityLabel={t('common:pending')} style={styles.dot} />
          )}
        </View>
      ))}
    </GradientScrollView>
  );
}

const DOT = 12;

const styles = StyleSheet.create({
  scroller: { flexShrink: 1 },
  chips: { gap: spacing('sm'), paddingHorizontal: HORIZONTAL_PADDING, paddingVertical: spacing('md') },
  onGrey: { backgroundColor: colors.white },
  dot: {
    position: 'absolute',
    top: -2,
    end: -2,
    width: DOT,
    height: DOT,
    borderRadius: DOT / 2,
    backgroundColor: colors.red,
    pointerEvents: 'none',
  },
});
