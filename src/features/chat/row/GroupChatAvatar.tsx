import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, normalize } from '@/components/theme';

interface GroupChatAvatarProps {
  numberOfUsers: number;
  size?: number;
  style?: StyleProp<ViewStyle>;
}

/** Stands for a group by the number of its members. */
export const GroupChatAvatar = ({ numberOfUsers, size = 28, style }: GroupChatAvatarProps) => (
  <View aria-hidden style={[styles.square, { width: size, height: size, borderRadius: size / 4 }, style]}>
    <Text
      allowFontScaling={false}
      selectable={false}
      style={[AppTheme.textAvatar, { fontSize: normalize(size * 0.4) }]}
    >
      {numberOfUsers}
    </Text>
  </View>
);

const styles = StyleSheet.create({ square: { ...AppTheme.alignCenter, backgroundColor: colors.empty } });
