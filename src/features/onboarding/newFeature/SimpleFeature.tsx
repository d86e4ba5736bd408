/*
 * Lays out a feature announcement from top to bottom: heading, picture, then the text with one or
 * two buttons. It keeps no state of its own: the texts, the picture and the actions come from the
 * caller. Only the picture's size is worked out here, from the width offered and the limit set.
 */
import type { ComponentType } from 'react';
import { Image, type ImageSourcePropType, Platform, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AppButton, type AppButtonProps } from '@/components/buttons/AppButton';
import type { DrawingProps } from '@/components/icons/types';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';

interface SimpleFeatureProps {
  subtitle?: string;
  title: string;
  message: string;
  /**
   * Spread after the defaults, so a caller may override the highlight. For `secondButton` the same
   * goes for the outline: a `style` passed there replaces it and is not merged with it.
   */
  button: AppButtonProps;
  secondButton?: AppButtonProps;
  /** Wins over the picture. */
  Drawing?: ComponentType<DrawingProps>;
  picture?: ImageSourcePropType;
  /**
   * The width the caller has room for; `maxImageSize` limits it on large screens.
   */
  imageWidth: number;
  maxImageSize: number;
}

/** The announcement of a new feature. */
export function SimpleFeature(props: SimpleFeatureProps) {
  const { subtitle, title, message, button, secondButton, Drawing, picture } = props;
  // Applied as margins outside the page's own padding, to keep the content clear of notches and
  // system bars.
  const { top, bottom } = useSafeAreaInsets();
  const width = Math.min(props.imageWidth, props.maxImageSize);
  // Three to two: an offered width of 600 with a limit of 350 gives 350 by about 233. An `Image`
  // is fitted inside this box uncropped, whatever its own proportions.
  const size = { width, height: width / 1.5 };
  return (
    <View style={[styles.page, { marginTop: top, marginBottom: bottom }]}>
      <View style={styles.block}>
        {!!subtitle && (
          <Text allowFontScaling={false} style={[AppTheme.textExtraLarge, AppTheme.centerText, styles.light]}>
            {subtitle}
          </Text>
        )}
        <Text role="heading" style={[AppTheme.titleJumbo, AppTheme.centerText, styles.highlight]}>
          New Feature
        </Text>
      </View>
      {Drawing ? <Drawing {...size} /> : <Image source={picture} resizeMode="contain" style={size} />}
      <View style={styles.block}>
        <Text allowFontScaling={false} style={[AppTheme.titleExtraLarge, AppTheme.centerText]}>
          {title}
        </Text>
        <Text allowFontScaling={false} style={[AppTheme.textMediumMeta, AppTheme.centerText, styles.message]}>
          {message}
        </Text>
        <AppButton highlighted {...button} />
        {secondButton && <AppButton style={AppTheme.buttonOutline} titleStyle={styles.highlight} {...secondButton} />}
      </View>
    </View>
  );
}

/**
 * On the web the page is only as tall as its content. Elsewhere it grows to fill the space, which
 * `space-evenly` then shares out between the three parts, with the gap as the least distance.
 */
const styles = StyleSheet.create({
  page: {
    flexGrow: Platform.OS === 'web' ? 0 : 1,
    alignItems: 'center',
    justifyContent: 'space-evenly',
    gap: spacing('xl'),
    padding: spacing('xl'),
  },
  block: { alignSelf: 'stretch', alignItems: 'center', gap: spacing('sm') },
  light: { color: colors.textLight },
  highlight: { color: colors.highlight },
  message: { marginBottom: spacing('lg') },
});
