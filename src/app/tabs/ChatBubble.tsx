import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/text/Text';
import { AppTheme, colors } from '@/components/theme';
import { deviceNumber } from '@/domain/utils/format';
import { useAppSelector } from '@/store/hooks';
import { selectUnreadAnnouncementsCount, selectUnreadChatsCount } from '@/store/selectors';

/** How much waits in the chat, at the upper right corner of its icon in every language. */
export function ChatBubble() {
  const count = useAppSelector((state) => selectUnreadChatsCount(state) + selectUnreadAnnouncementsCount(state));
  if (count === 0) return null;
  return (
    <View style={styles.bubble}>
      <Text allowFontScaling={false} style={AppTheme.titleExtraSmallWhite}>
        {deviceNumber.format(count)}
      </Text>
    </View>
  );
}

const SIZE = 18;

const styles = StyleSheet.create({
  // Centred over the icon and then moved: a distance from the left would change sides where the interface mirrors.
  bubble: {
    position: 'absolute',
    top: -3,
    transform: [{ translateX: 15 }],
    minWidth: SIZE,
    height: SIZE,
    borderRadius: 10,
    paddingHorizontal: 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.red,
  },
});
