import { FlashList, type FlashListRef } from '@shopify/flash-list';
import { type ReactElement, type ReactNode, useMemo, useRef, useState } from 'react';
import { type NativeScrollEvent, type NativeSyntheticEvent, Platform, StyleSheet, View } from 'react-native';
import { IconButton } from '@/components/buttons/IconButton';
import { useOnChange } from '@/components/hooks/hooks';
import { SvgIds } from '@/components/icons/Icon';
import { AppTheme, colors, spacing } from '@/components/theme';
import { t } from '@/i18n';
import type { ShownMessage } from './chatComponentProps';
import { DaySeparator } from './DaySeparator';
import { messageColumn } from './messageColumn';
import { useReadingOrder } from './useReadingOrder';

interface MessageListProps {
  /** Newest first. */
  messages: readonly ShownMessage[];
  /** Each shows the newest message. */
  openings?: number;
  renderBubble: (message: ShownMessage) => ReactNode;
  /** Above the oldest message. */
  header: ReactElement;
  /** Kept free under the newest. */
  bottomSpace: number;
  /** The header grows by it. */
  keyboardHeight: number;
  onOldestReached?: () => void;
  /** The newest message has left the view, or is back. */
  onAwayChange: (isAway: boolean) => void;
}

/** As a share of the view. Nearer to the end, a new message scrolls into view by itself. */
const AWAY_FROM_NEWEST = 0.2;
const keepPosition = {
  startRenderingFromBottom: true,
  autoscrollToBottomThreshold: AWAY_FROM_NEWEST,
  animateAutoScrollToBottom: false,
};

/** The messages, newest at the bottom. The list is not inverted: that would turn the browser's scrolling keys round. */
export function MessageList(props: MessageListProps) {
  const { messages, renderBubble, header, bottomSpace, keyboardHeight, onOldestReached } = props;
  const list = useRef<FlashListRef<ShownMessage>>(null);
  const rows = useMemo(() => [...messages].reverse(), [messages]);
  const [isAway, setIsAway] = useState(false);
  const [hasPlaces, setHasPlaces] = useState(false);
  const showNewest = () => list.current?.scrollToEnd({ animated: false });
  const order = useReadingOrder();
  // The list leaves what a short conversation does not fill between its header and the oldest message.
  const [roomAbove, setRoomAbove] = useState(0);
  const lastHeight = useRef(0);
  const measure = () => {
    if (!list.current) return;
    const { height } = list.current.getWindowSize();
    const used = list.current.getFirstItemOffset() + list.current.getChildContainerDimensions().height;
    setRoomAbove(Math.max(0, height - used));
    // A keyboard that comes or goes moves nothing, so that no scrolling tells of what it covers or uncovers.
    if (lastHeight.current && height !== lastHeight.current) {
      const below = used + bottomSpace - list.current.getAbsoluteLastScrollOffset() - height;
      if (!isAway || below <= AWAY_FROM_NEWEST * height) {
        setIsAway(false);
        showNewest();
      }
    }
    lastHeight.current = height;
  };

  // Who writes wants to see it, wherever they were reading.
  const [newest] = messages;
  useOnChange(newest, (message, before) => {
    if (message?.pending && message.id !== before?.id) showNewest();
  });
  useOnChange(props.openings, showNewest);
  useOnChange(`${bottomSpace} ${keyboardHeight}`, () => !isAway && showNewest());
  useOnChange(isAway, props.onAwayChange);

  /** The button comes back under the pointer that has pressed it, as soon as its user scrolls up again. */
  const passesWheel: object = {
    onWheel: ({ deltaY }: WheelEvent) => list.current?.getScrollableNode().scrollBy(0, deltaY),
  };

  const onScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const { contentSize, contentOffset, layoutMeasurement } = nativeEvent;
    // A view that has just changed its height tells of an older scrolling first: `measure` then judges where it stands.
    if (Math.abs(layoutMeasurement.height - lastHeight.current) > 1) return;
    const below = contentSize.height - contentOffset.y - layoutMeasurement.height;
    setIsAway(below > AWAY_FROM_NEWEST * layoutMeasurement.height);
  };

  if (!newest) return <View style={styles.empty}>{header}</View>;
  return (
    <View style={AppTheme.flex}>
      <FlashList
        ref={list}
        data={rows}
        keyExtractor={idOf}
        getItemType={typeOf}
        renderItem={({ item, index }) => (
          <View ref={order.row} style={messageColumn}>
            {renderBubble(item)}
            {/* With the older message, so that a page of older ones changes no row that is in sight. */}
            <DaySeparator previous={item.createdAt} time={rows[index + 1]?.createdAt} />
          </View>
        )}
        ListHeaderComponent={header}
        ListHeaderComponentStyle={{ transform: [{ translateY: roomAbove }] }}
        // Until then its header stands where the messages will be.
        style={!hasPlaces && styles.unseen}
        onLoad={() => setHasPlaces(true)}
        onCommitLayoutEffect={() => {
          measure();
          order.restore?.();
        }}
        ListFooterComponent={<View style={{ height: bottomSpace }} />}
        maintainVisibleContentPosition={keepPosition}
        onStartReached={onOldestReached}
        onScroll={onScroll}
        keyboardShouldPersistTaps="handled"
        // Android has its Back for that.
        keyboardDismissMode={Platform.OS === 'ios' ? 'on-drag' : 'none'}
      />
      {isAway && (
        <View {...passesWheel} style={styles.toNewest}>
          <IconButton
            lightStyle
            icon={SvgIds.arrowDown}
            size={22}
            accessibilityLabel={t('chatMessaging:newest_messages')}
            onPress={showNewest}
            style={styles.disc}
          />
        </View>
      )}
    </View>
  );
}

const idOf = ({ id }: ShownMessage) => id;
const typeOf = ({ messageType }: ShownMessage) => messageType;

const styles = StyleSheet.create({
  unseen: { opacity: 0 },
  empty: { flex: 1, justifyContent: 'flex-end' },
  toNewest: { position: 'absolute', end: spacing('lg'), bottom: spacing('md') },
  disc: { ...AppTheme.shadow, width: 40, height: 40, backgroundColor: colors.white },
});
