import { memo, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLayoutSize } from '@/components/hooks/hooks';
import { colors } from '@/components/theme';
import { readLevels, resampleAudioFrequencies } from './metering';

interface MeteringLevelsProps {
  meteringSignature: string;
  /** Fits the whole recording into the width. Otherwise the newest levels stand at the end and the oldest leave. */
  compress?: boolean;
}

const BAR_SPACE = 4;
const MAX_HEIGHT = 30;

/** The loudness of a recording as bars. */
export const MeteringLevels = memo(function MeteringLevels({ meteringSignature, compress }: MeteringLevelsProps) {
  const { layout, handleLayout } = useLayoutSize();
  const count = Math.floor((layout?.width ?? 0) / BAR_SPACE);
  const levels = useMemo(() => {
    const all = readLevels(meteringSignature);
    return compress ? resampleAudioFrequencies(all, count) : all.slice(Math.max(0, all.length - count));
  }, [meteringSignature, compress, count]);
  return (
    <View onLayout={handleLayout} style={styles.row}>
      {levels.map((level, index) => (
        <View key={index} style={[styles.bar, { height: Math.min(MAX_HEIGHT, Math.max(2, level + 35)) }]} />
      ))}
    </View>
  );
});

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-end',
    height: MAX_HEIGHT,
    overflow: 'hidden',
  },
  bar: { width: 2, marginHorizontal: 1, borderRadius: 1, backgroundColor: colors.highlight },
});
