import { StyleSheet, View } from 'react-native';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { AppTheme, CHAT_HEADERHEIGHT, colors } from '@/components/theme';
import { t } from '@/i18n';

/** Opens the announcements of a chat. */
export function AnnouncementButton({ isUnread, onPress }: { isUnread: boolean; onPress: () => void }) {
  const label = t('common:announcements');
  return (
    <QuietSurface
      accessibilityLabel={isUnread ? `${label}, ${t('chatMessaging:unread')}` : label}
      onPress={onPress}
      style={styles.button}
    >
      <View>
        <Icon svgId={SvgIds.announcementFilled} size={25} tint={colors.white} />
        {isUnread && <View style={styles.dot} />}
      </View>
    </QuietSurface>
  );
}

const styles = StyleSheet.create({
  button: { ...AppTheme.alignCenter, width: CHAT_HEADERHEIGHT, height: CHAT_HEADERHEIGHT },
  dot: { position: 'absolute', top: 0, start: 0, width: 10, height: 10, borderRadius: 5, backgroundColor: colors.red },
});
