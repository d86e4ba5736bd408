import { useEffect, useImperativeHandle } from 'react';
import { Keyboard, Platform, StyleSheet, useWindowDimensions, View } from 'react-native';
import { interpolate, useDerivedValue } from 'react-native-reanimated';
import { useSafeAreaFrame, useSafeAreaInsets } from 'react-native-safe-area-context';
import { useOnChange } from '@/components/hooks/hooks';
import { AppTheme, colors, TAB_BAR_HEIGHT } from '@/components/theme';
import { setStatusBar } from '@/components/theme/statusBar';
import { useDimensions } from '@/components/theme/useDimensions';
import { useAppSelector } from '@/store/hooks';
import { ScreenPortal } from './ScreenPortal';
import { CARD_RADIUS, GROWN, LeftPane, SlidingPane } from './SlidingPanes';
import { PAGE_MARGIN, SPACING } from './spacing';
import { Swipeable } from './Swipeable';
import type { MessagingSwiperProps } from './swiperProps';
import { type PaneMotion, usePaneMotion } from './usePaneMotion';

const isWeb = Platform.OS === 'web';

/** The chat list and the conversation: side by side in the wide layout, else one slides over the other. */
export function MessagingSwiper<Data>(props: MessagingSwiperProps<Data>) {
  const { LeftComp, RightComp, data, isActive, withPortal, topOffset = 0, bottomOffset = 0, ref } = props;
  const { width, webLayout } = useDimensions();
  const insets = useSafeAreaInsets();
  const [frame, window] = [useSafeAreaFrame(), useWindowDimensions()];
  // In the browser the frame does not follow a resize.
  const frameHeight = isWeb ? window.height : frame.height;
  const motion = usePaneMotion(width, webLayout, isActive);
  const { isOpen, transition, openDrawer, closeDrawer } = motion;
  useImperativeHandle(ref, () => ({ openDrawer, closeDrawer }), [openDrawer, closeDrawer]);
  useSurroundings(motion, webLayout, isActive);

  const cardHeight = frameHeight - insets.top - TAB_BAR_HEIGHT - insets.bottom - 2 * SPACING - topOffset - bottomOffset;
  const height = useDerivedValue(() => interpolate(transition.get(), [0, GROWN], [cardHeight, frameHeight], 'clamp'));
  const right = (
    <RightComp
      data={data}
      height={height}
      transition={webLayout ? undefined : transition}
      isOpen={isOpen || (webLayout && isActive)}
      close={closeDrawer}
    />
  );
  // In the browser the tab bar stands at the top.
  const sliding = (
    <SlidingPane motion={motion} top={SPACING + (isWeb ? TAB_BAR_HEIGHT : insets.top + topOffset)} height={height}>
      {right}
    </SlidingPane>
  );

  return (
    <Swipeable gesture={motion.gestures.container}>
      <View style={[styles.container, webLayout && [styles.wide, { paddingBottom: PAGE_MARGIN + bottomOffset }]]}>
        <LeftPane motion={motion} top={insets.top} width={webLayout ? listWidth(width) : undefined}>
          <LeftComp data={data} />
        </LeftPane>
        {webLayout && <View style={[styles.beside, { marginTop: insets.top + topOffset }]}>{right}</View>}
        {!webLayout && (withPortal ? <ScreenPortal>{sliding}</ScreenPortal> : sliding)}
      </View>
    </Swipeable>
  );
}

const listWidth = (windowWidth: number) => Math.min(400, Math.max(325, windowWidth * 0.25));

/** What an open pane gives way to, and what follows it. */
function useSurroundings({ isOpen, closeDrawer }: PaneMotion, isWide: boolean, isActive: boolean) {
  // Also when the screen was left while the pane was still opening.
  useEffect(() => {
    if (isOpen && !isActive) closeDrawer();
  }, [isOpen, isActive, closeDrawer]);

  useEffect(() => {
    if (!isOpen || !isWide) return;
    const timer = setTimeout(closeDrawer, 200);
    return () => clearTimeout(timer);
  }, [isOpen, isWide, closeDrawer]);

  useOnChange(isOpen, () => {
    Keyboard.dismiss();
    setStatusBar(isOpen ? 'light' : 'dark');
  });

  const notification = useAppSelector((state) => state.notifications.notification);
  useOnChange(notification, (opened, previous) => {
    // A chat's notice opens the pane, which would not hear that while it closes.
    if (isOpen && opened && opened.id !== previous?.id && !opened.data?.chatId) closeDrawer();
  });
}

const styles = StyleSheet.create({
  container: { flex: 1, flexDirection: 'row', paddingTop: SPACING, backgroundColor: colors.bg },
  wide: { gap: PAGE_MARGIN, paddingTop: PAGE_MARGIN, paddingHorizontal: PAGE_MARGIN },
  beside: { ...AppTheme.shadow, flex: 1, overflow: 'hidden', borderRadius: CARD_RADIUS, backgroundColor: colors.white },
});
