/*
 * Arranges the editor as a scrolling column of top panel, flexible gap and bottom panel, with a
 * foot that sticks to the keyboard. Measured heights tie the parts together: those of the two
 * panels go to the map, and that of the foot keeps a focused field clear of it. The map is the
 * first child, so the panels and fades paint over it.
 */
import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, View } from 'react-native';
import { KeyboardStickyView } from 'react-native-keyboard-controller';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useLayoutSize } from '@/components/hooks/hooks';
import { KeyboardScrollView } from '@/components/keyboard/KeyboardScrollView';
import { AppTheme, colors, spacing } from '@/components/theme';
import { shadeColor } from '@/domain/company/colors';
import { CurrentLocationMap } from '../location/CurrentLocationMap';
import { LOCATION_LOTTIE_SIZE } from '../location/SearchOverlay';
import type { EditorLayoutProps } from './editorLayoutProps';
import { RefusalsContext, useMissingFields } from './MissingField';

const VEIL = shadeColor(colors.white, 0.97);
const CLEAR = shadeColor(colors.white, 0);

/** The live map lies behind both panels, and shows the position in the gap between them. */
export function EditorLayout({ top, bottom, foot, onLocation, refusals: count }: EditorLayoutProps) {
  // Each box is unset until its first layout pass. The map therefore waits for both panels, and
  // the foot counts as 0 until measured.
  const { handleLayout: measureTop, layout: topBox } = useLayoutSize();
  const { handleLayout: measureBottom, layout: bottomBox } = useLayoutSize();
  const { handleLayout: measureFoot, layout: footBox } = useLayoutSize();
  // These three belong together: frame goes on the view around the scroller, scrollProps on the
  // scroller itself, and refusals to the fields through context. The frame's collapsable={false}
  // keeps Android from flattening that view away, which would leave the ref nothing to measure.
  const { frame, refusals, scrollProps } = useMissingFields(count);
  const insets = useSafeAreaInsets();
  // A foot 120 high gives a bottomOffset of 120 plus spacing('lg'). With an inset of 34, the
  // opened foot sits 34 lower than the keyboard's top edge would put it.
  return (
    <RefusalsContext value={refusals}>
      <View ref={frame} collapsable={false} style={AppTheme.flex}>
        <KeyboardScrollView
          {...scrollProps}
          keyboardDismissMode="on-drag"
          bottomOffset={(footBox?.height ?? 0) + spacing('lg')}
          contentContainerStyle={AppTheme.flexGrow}
        >
          {onLocation && topBox && bottomBox && (
            <CurrentLocationMap top={topBox.height} bottom={bottomBox.height} onLocation={onLocation} />
          )}
          <View onLayout={measureTop} style={styles.panel}>
            {top}
          </View>
          <View pointerEvents="none" style={[AppTheme.flexGrow, onLocation && styles.gap]}>
            {onLocation && <LinearGradient colors={[VEIL, CLEAR]} style={styles.fade} />}
            {onLocation && <LinearGradient colors={[CLEAR, VEIL]} style={styles.fade} />}
          </View>
          <View onLayout={measureBottom} style={styles.panel}>
            {bottom}
          </View>
        </KeyboardScrollView>
      </View>
      {/* The room for the window's edge stays behind the keyboard. */}
      <KeyboardStickyView offset={{ opened: insets.bottom }} onLayout={measureFoot}>
        {foot}
      </KeyboardStickyView>
    </RefusalsContext>
  );
}

/**
 * The minimum height keeps a strip of map visible when the panels fill the screen, and
 * space-between pushes the two fades against the panels they continue.
 */
const styles = StyleSheet.create({
  panel: { backgroundColor: VEIL },
  gap: { minHeight: LOCATION_LOTTIE_SIZE, justifyContent: 'space-between' },
  fade: { height: spacing('xl') },
});
