import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { type DerivedValue, useAnimatedStyle, useDerivedValue, withTiming } from 'react-native-reanimated';
import { HeaderBackIcon } from '@/components/screen/HeaderBackButton';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { AppTheme, CHAT_HEADERHEIGHT } from '@/components/theme';
import { t } from '@/i18n';

interface HeaderLeftProps {
  fullScreen: boolean;
  transition?: DerivedValue<number>;
  onPress: () => void;
  renderChatIcon: () => ReactNode;
}

/** The start of the header: the way back, or the chat's icon where the list is still in sight. */
export function HeaderLeft({ fullScreen, transition, onPress, renderChatIcon }: HeaderLeftProps) {
  if (fullScreen) return <BackButton onPress={onPress} />;
  const icon = (
    <View aria-hidden style={styles.side}>
      {renderChatIcon()}
    </View>
  );
  return transition ? <Crossfade transition={transition} icon={icon} back={<BackButton onPress={onPress} />} /> : icon;
}

function Crossfade({ transition, icon, back }: { transition: DerivedValue<number>; icon: ReactNode; back: ReactNode }) {
  const isOpen = useDerivedValue(() => transition.get() > 0.3);
  const share = useDerivedValue(() => withTiming(isOpen.get() ? 1 : 0));
  const iconFade = useAnimatedStyle(() => ({ opacity: 1 - share.get() }));
  const backFade = useAnimatedStyle(() => ({ opacity: share.get() }));
  return (
    <View>
      <Animated.View style={iconFade}>{icon}</Animated.View>
      <Animated.View style={[StyleSheet.absoluteFill, backFade]}>{back}</Animated.View>
    </View>
  );
}

const BackButton = ({ onPress }: { onPress: () => void }) => (
  <QuietSurface slop="large" accessibilityLabel={t('common:back')} onPress={onPress} style={styles.side}>
    <HeaderBackIcon />
  </QuietSurface>
);

const styles = StyleSheet.create({
  side: { ...AppTheme.alignCenter, width: CHAT_HEADERHEIGHT, height: CHAT_HEADERHEIGHT },
});
