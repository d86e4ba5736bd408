import type { ComponentType } from 'react';
import { PixelRatio, StyleSheet, View } from 'react-native';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, fontWeightStyle } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import type { SceneProps } from './slides/parts';

export interface Slide {
  title: string;
  message: string;
  Picture: ComponentType<SceneProps>;
}

interface AuthSlideProps extends Slide {
  height: number;
  /** What lies over the slide's top. */
  topSpace: number;
}

/** A feature in two lines and a picture, side by side where the window is wider than high. */
export function AuthSlide({ title, message, Picture, height, topSpace }: AuthSlideProps) {
  const { width, orientation } = useDimensions();
  const isWide = orientation === 'LANDSCAPE';
  const side = Math.min((isWide ? height : height - 150) * 0.8, 700, width);
  const titleSize = PixelRatio.roundToNearestPixel(Math.min(width > 700 ? 46 : 34, height / 15));
  const messageSize = PixelRatio.roundToNearestPixel(Math.min(width > 700 ? 24 : 17, height / 25));
  return (
    <View style={[{ width, height }, isWide ? styles.row : styles.column]}>
      <View style={isWide ? styles.textBeside : [styles.textAbove, { marginTop: topSpace }]}>
        <Text
          role="heading"
          allowFontScaling={false}
          style={[styles.title, { fontSize: titleSize, lineHeight: titleSize * 1.18 }]}
        >
          {title}
        </Text>
        <Text
          allowFontScaling={false}
          style={[styles.message, { fontSize: messageSize, lineHeight: messageSize * 1.4 }]}
        >
          {message}
        </Text>
      </View>
      <View style={isWide && styles.atBottom}>
        <Picture width={side} height={side - 10} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  column: { alignItems: 'center', justifyContent: 'flex-end' },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
  textAbove: { flex: 1, justifyContent: 'center', marginBottom: 20 },
  textBeside: { flexShrink: 1, marginEnd: 32 },
  atBottom: { alignSelf: 'flex-end' },
  title: { ...fontWeightStyle('bold'), ...AppTheme.centerText, color: colors.white, marginBottom: 8 },
  message: { ...AppTheme.centerText, color: colors.highlightFaded },
});
