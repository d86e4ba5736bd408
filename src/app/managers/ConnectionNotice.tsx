import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Z_INDEX } from '@/domain/constants';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing, TAB_BAR_HEIGHT } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { useAppSelector } from '@/store/hooks';

const SHOWN_FOR = 4000;

/** Says for a moment that the connection is gone. What lies under it can still be used. */
export const ConnectionNotice = () => {
  const online = useAppSelector(({ network }) => network.connected);
  const { top } = useSafeAreaInsets();
  const { webLayout } = useDimensions();
  // Wide windows have the tabs at the top.
  const place = { top: top + spacing('sm') + (webLayout ? TAB_BAR_HEIGHT : 0) };
  return (
    <View aria-live="polite" pointerEvents="none" style={[styles.place, place]}>
      {!online && <Notice />}
    </View>
  );
};

const Notice = () => {
  const [visible, setVisible] = useState(true);
  useEffect(() => {
    const timer = setTimeout(() => setVisible(false), SHOWN_FOR);
    return () => clearTimeout(timer);
  }, []);
  if (!visible) return null;
  return (
    <View style={[AppTheme.shadowDark, styles.pill]}>
      <Text style={AppTheme.titleWhite}>Ovanto offline</Text>
    </View>
  );
};

const styles = StyleSheet.create({
  place: { position: 'absolute', start: 0, end: 0, alignItems: 'center', zIndex: Z_INDEX.alert },
  pill: {
    paddingHorizontal: spacing('lg'),
    paddingVertical: spacing('sm'),
    borderRadius: 20,
    backgroundColor: `rgba(${colors.highlightRGBA}, 0.9)`,
  },
});
