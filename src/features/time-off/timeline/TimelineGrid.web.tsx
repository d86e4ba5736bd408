import { type CSSProperties, useEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { useReducedMotion } from '@/components/motion/useReducedMotion';
import { AppTheme, colors } from '@/components/theme';
import { isRTL } from '@/components/theme/direction';
import { AvatarBlock, AVATARS_WIDTH, Bars, DayLabels, LABELS_HEIGHT } from './gridParts';
import type { TimelineGridProps } from './gridProps';

/** One scroller for both directions. Labels and avatars are sticky, so that no script has to keep them in step. */
export function TimelineGrid({ scrollTarget, contentStyle, ...bars }: TimelineGridProps) {
  const view = useRef<HTMLDivElement>(null);
  const behavior = useReducedMotion() ? 'auto' : 'smooth';
  useEffect(() => {
    view.current?.scrollTo({ left: isRTL ? -scrollTarget : scrollTarget, behavior });
  }, [scrollTarget, behavior]);

  return (
    <div ref={view} style={scroller}>
      <div style={sheet}>
        <div style={labels}>
          <div style={avatars}>
            <View style={styles.corner} />
          </div>
          <DayLabels days={bars.days} />
        </div>
        <View style={[styles.body, contentStyle]}>
          <div style={avatars}>
            {bars.rows.map(({ userId }) => (
              <AvatarBlock key={userId} userId={userId} />
            ))}
          </div>
          <Bars {...bars} />
        </View>
      </div>
    </div>
  );
}

const scroller: CSSProperties = {
  flex: '1 1 auto',
  overflow: 'auto',
  scrollbarWidth: 'thin',
  // A bar that takes the focus comes out from under what is sticky.
  scrollPaddingTop: LABELS_HEIGHT,
  scrollPaddingInlineStart: AVATARS_WIDTH,
};
const sheet: CSSProperties = { width: 'max-content' };
const sticky: CSSProperties = { position: 'sticky', backgroundColor: colors.white };
const labels: CSSProperties = { ...sticky, top: 0, zIndex: 2, display: 'flex' };
const avatars: CSSProperties = { ...sticky, insetInlineStart: 0, zIndex: 1, width: AVATARS_WIDTH };

const styles = StyleSheet.create({
  corner: { ...AppTheme.borderLightBottom, height: LABELS_HEIGHT },
  body: { flexDirection: 'row' },
});
