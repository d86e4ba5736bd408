import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Spinner } from '@/components/feedback/Spinner';
import { useLastValue } from '@/components/hooks/hooks';
import { AppTheme, colors, spacing } from '@/components/theme';
import type { FileRecord } from '@/domain/records/file';
import { FileItem } from './FileItem';

/** The bar that names a file while it is fetched. */
export function FileLoadingToast({ file }: { file?: FileRecord }) {
  // Stays in sight while the bar leaves.
  const last = useLastValue(file);
  return last ? <Bar file={last} visible={file !== undefined} /> : null;
}

function Bar({ file, visible }: { file: FileRecord; visible: boolean }) {
  const bottom = useSafeAreaInsets().bottom + spacing('md');
  const shown = useSharedValue(0);
  useEffect(
    () => shown.set(withTiming(visible ? 1 : 0, { duration: 400, easing: Easing.out(Easing.cubic) })),
    [shown, visible],
  );
  const motion = useAnimatedStyle(() => ({
    opacity: shown.get(),
    transform: [{ translateY: (1 - shown.get()) * (HEIGHT + bottom + 50) }],
  }));
  return (
    <Animated.View
      pointerEvents="none"
      aria-hidden={!visible}
      aria-live="polite"
      style={[AppTheme.row, AppTheme.shadowLight, styles.bar, { bottom }, motion]}
    >
      <FileItem file={file} layout="vertical" textStyle={AppTheme.textWhite} textProps={oneLine} style={styles.file} />
      {visible && <Spinner size="large" color={colors.secondaryUnderlay} />}
    </Animated.View>
  );
}

const HEIGHT = 70;
const oneLine = { numberOfLines: 1 };

const styles = StyleSheet.create({
  bar: {
    position: 'absolute',
    start: spacing('lg'),
    end: spacing('lg'),
    height: HEIGHT,
    gap: spacing('md'),
    paddingHorizontal: spacing('lg'),
    borderRadius: 10,
    backgroundColor: colors.darkGrey,
  },
  file: { backgroundColor: 'transparent', flex: 1, paddingHorizontal: 0, borderBottomWidth: 0 },
});
