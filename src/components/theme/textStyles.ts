import { StyleSheet, type TextStyle } from 'react-native';
import { isRTL } from './direction';
import { colors } from './colors';
import { type FontWeight, fontWeightStyle } from './fonts';

const steps = {
  extraSmall: { fontSize: 11, lineHeight: 14 },
  small: { fontSize: 13, lineHeight: 18 },
  base: { fontSize: 15, lineHeight: 21 },
  medium: { fontSize: 16, lineHeight: 22 },
  large: { fontSize: 18, lineHeight: 24 },
  extraLarge: { fontSize: 22, lineHeight: 28 },
  jumbo: { fontSize: 28, lineHeight: 34 },
} as const;

/** Digits of equal width, so that running times and columns of hours stand still. */
const type = (step: keyof typeof steps, weight: FontWeight, color: string = colors.text): TextStyle => ({
  ...steps[step],
  ...fontWeightStyle(weight),
  color,
  fontVariant: ['tabular-nums'],
});

/** Large titles stand closer, except in joined scripts, which would break. */
const tight = (letterSpacing: number): TextStyle => (isRTL ? {} : { letterSpacing });

const title = (step: keyof typeof steps, color?: string) => type(step, 'bold', color);
const subtitle = (step: keyof typeof steps, color?: string) => type(step, 'semibold', color);
const text = (step: keyof typeof steps, color?: string) => type(step, 'regular', color);

export const textStyles = StyleSheet.create({
  textExtraSmall: text('extraSmall'),
  textSmall: text('small'),
  text: text('base'),
  textMedium: text('medium'),
  textLarge: text('large'),
  textExtraLarge: text('extraLarge'),
  textJumbo: text('jumbo'),

  textExtraSmallWhite: text('extraSmall', colors.white),
  textSmallWhite: text('small', colors.white),
  textWhite: text('base', colors.white),
  textMediumWhite: text('medium', colors.white),
  textLargeWhite: text('large', colors.white),
  textExtraLargeWhite: text('extraLarge', colors.white),

  textExtraSmallMeta: text('extraSmall', colors.textMeta),
  textSmallMeta: text('small', colors.textMeta),
  textMeta: text('base', colors.textMeta),
  textMediumMeta: text('medium', colors.textMeta),

  titleExtraSmall: title('extraSmall'),
  titleSmall: title('small'),
  title: title('base'),
  titleMedium: title('medium'),
  titleLarge: title('large'),
  titleExtraLarge: { ...title('extraLarge'), ...tight(-0.2) },
  titleJumbo: { ...title('jumbo'), ...tight(-0.5) },

  titleExtraSmallWhite: title('extraSmall', colors.white),
  titleSmallWhite: title('small', colors.white),
  titleWhite: title('base', colors.white),
  titleMediumWhite: title('medium', colors.white),
  titleLargeWhite: title('large', colors.white),
  titleExtraLargeWhite: { ...title('extraLarge', colors.white), ...tight(-0.2) },
  titleJumboWhite: { ...title('jumbo', colors.white), ...tight(-0.5) },

  subtitleSmall: subtitle('small'),
  subtitle: subtitle('base'),
  subtitleMedium: subtitle('medium'),
  subtitleLarge: subtitle('large'),
  subtitleExtraLarge: subtitle('extraLarge'),
  subtitleWhite: subtitle('base', colors.white),
  subtitleMediumWhite: subtitle('medium', colors.white),

  titleScreen: { ...title('jumbo'), ...tight(-0.5) },
  titleTab: subtitle('extraSmall', colors.inactiveTabText),
  textHeader: title('large', colors.white),
  sectionTitle: title('medium'),
  settingTitle: subtitle('medium'),
  inputHeader: subtitle('small', colors.textMeta),
  textDescription: text('base', colors.textMeta),
  textGrey: text('base', colors.grey),
  altText: subtitle('base', colors.highlight),
  textAvatar: { ...fontWeightStyle('bold'), color: colors.white, textAlign: 'center', ...tight(-0.2) },
  centerText: { textAlign: 'center' },
});
