import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { colors } from '@/components/theme';
import { t } from '@/i18n';

/** The dot of a chat with unread messages. */
export const UneadChatBubble = ({ style }: { style?: StyleProp<ViewStyle> }) => (
  <View role="img" aria-label={t('chatMessaging:unread')} style={[styles.dot, style]} />
);

const styles = StyleSheet.create({
  dot: { width: 10, height: 10, borderRadius: 5, backgroundColor: colors.highlight },
});
