import { useEffect, useState } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View } from 'react-native';
import Animated, { useAnimatedProps, useAnimatedReaction, useSharedValue, withTiming } from 'react-native-reanimated';
import Svg, { Circle } from 'react-native-svg';
import { scheduleOnRN } from 'react-native-worklets';
import { t } from '@/i18n';
import { Text } from '../text/Text';
import { AppTheme, colors } from '../theme';
import { type RunningUpload, useUploadProgress } from './uploadProgress';

interface UploadTaskProps {
  tasks?: readonly RunningUpload[];
  /** The ring's diameter. */
  size: number;
  /** Of the ring's line. */
  width?: number;
  /** The room around the ring. */
  padding?: number;
  hideProgressText?: boolean;
  textStyle?: StyleProp<TextStyle>;
}

/** A ring that fills with the progress of uploads. */
export function UploadTask(props: UploadTaskProps) {
  const { tasks, size, width = 8, padding, hideProgressText = false, textStyle } = props;
  const progress = useUploadProgress(tasks);
  const fill = useSharedValue(progress);
  useEffect(() => fill.set(withTiming(progress)), [fill, progress]);
  const [shown, setShown] = useState(Math.floor(progress));
  useAnimatedReaction(
    () => Math.floor(fill.get()),
    (percent, previous) => {
      if (percent !== previous) scheduleOnRN(setShown, percent);
    },
  );

  const radius = (size - width) / 2;
  const length = 2 * Math.PI * radius;
  const line = useAnimatedProps(() => ({ strokeDashoffset: length * (1 - fill.get() / 100) }));
  const ring = { cx: size / 2, cy: size / 2, r: radius, fill: 'none', strokeWidth: width };
  return (
    <View
      role="progressbar"
      aria-label={t('common:uploading_files')}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={Math.floor(progress)}
      style={[styles.box, { padding: typeof padding === 'number' ? padding : 10 }]}
    >
      <Svg width={size} height={size} style={styles.fromTop}>
        <Circle {...ring} stroke={colors.bgDark} />
        <AnimatedCircle
          {...ring}
          stroke={colors.highlight}
          strokeLinecap="round"
          strokeDasharray={length}
          animatedProps={line}
        />
      </Svg>
      {!hideProgressText && (
        <View style={[StyleSheet.absoluteFill, styles.box]}>
          <Text style={[AppTheme.textExtraSmall, textStyle]}>{`${shown}%`}</Text>
        </View>
      )}
    </View>
  );
}

const AnimatedCircle = Animated.createAnimatedComponent(Circle);

const styles = StyleSheet.create({
  box: { alignItems: 'center', justifyContent: 'center' },
  fromTop: { transform: [{ rotate: '-90deg' }] },
});
