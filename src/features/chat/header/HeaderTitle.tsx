import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { type DerivedValue, interpolate, useAnimatedStyle } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, CHAT_HEADERHEIGHT, colors, getHeaderHeight } from '@/components/theme';
import { AnnouncementButton } from './AnnouncementButton';
import { HeaderLeft } from './HeaderLeft';

interface HeaderTitleProps {
  title: string;
  /** What the back button does. */
  onPress: () => void;
  /** How far the pane is open. Absent in the wide layout. */
  transition?: DerivedValue<number>;
  /** The conversation is a screen of its own. */
  fullScreen?: boolean;
  /** The title opens the members. */
  isGroup: boolean;
  onUsersPress: () => void;
  hasUnreadAnnouncements: boolean;
  onAnnouncementPress: () => void;
  renderChatIcon: () => ReactNode;
}

/** The bar above a conversation. It grows under the status bar while its pane opens. */
export const HeaderTitle = memo(function HeaderTitle(props: HeaderTitleProps) {
  const { title, transition, fullScreen = false } = props;
  const fullHeight = getHeaderHeight() + useSafeAreaInsets().top;
  const size = useAnimatedStyle(() => ({
    height: fullScreen
      ? fullHeight
      : interpolate(transition?.get() ?? 0, [0, 0.2], [CHAT_HEADERHEIGHT, fullHeight], 'clamp'),
  }));
  const name = (
    <Text numberOfLines={1} style={AppTheme.textHeader}>
      {title}
    </Text>
  );
  return (
    <Animated.View style={[styles.header, size]}>
      <View style={[AppTheme.row, { height: fullScreen ? getHeaderHeight() : CHAT_HEADERHEIGHT }]}>
        <HeaderLeft
          fullScreen={fullScreen}
          transition={transition}
          onPress={props.onPress}
          renderChatIcon={props.renderChatIcon}
        />
        <View role={title ? 'heading' : undefined} style={styles.middle}>
          {props.isGroup ? (
            <QuietSurface slop="small" pressedStyle={null} onPress={props.onUsersPress} style={styles.title}>
              {name}
            </QuietSurface>
          ) : (
            <View style={styles.title}>{name}</View>
          )}
        </View>
        <AnnouncementButton isUnread={props.hasUnreadAnnouncements} onPress={props.onAnnouncementPress} />
      </View>
    </Animated.View>
  );
});

const styles = StyleSheet.create({
  header: { justifyContent: 'flex-end', backgroundColor: colors.header },
  middle: { flex: 1, minWidth: 0, alignItems: 'center' },
  title: { maxWidth: '100%' },
});
