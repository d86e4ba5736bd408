import regular from '@expo-google-fonts/hanken-grotesk/400Regular/HankenGrotesk_400Regular.ttf';
import medium from '@expo-google-fonts/hanken-grotesk/500Medium/HankenGrotesk_500Medium.ttf';
import semibold from '@expo-google-fonts/hanken-grotesk/600SemiBold/HankenGrotesk_600SemiBold.ttf';
import bold from '@expo-google-fonts/hanken-grotesk/700Bold/HankenGrotesk_700Bold.ttf';
import heavy from '@expo-google-fonts/hanken-grotesk/800ExtraBold/HankenGrotesk_800ExtraBold.ttf';
import { useEffect, useState } from 'react';
import type { TextStyle } from 'react-native';

export const FontWeights = {
  regular: 'regular',
  medium: 'medium',
  semibold: 'semibold',
  bold: 'bold',
  heavy: 'heavy',
} as const;
export type FontWeight = keyof typeof FontWeights;

const FAMILY = 'Hanken Grotesk';
const files = { regular, medium, semibold, bold, heavy };
const weights = { regular: '400', medium: '500', semibold: '600', bold: '700', heavy: '800' } as const;

// One family with five weights, so that a script the font lacks is drawn by the next family in the same weight.
const stack = `"${FAMILY}", "Noto Sans Arabic", system-ui, -apple-system, "Segoe UI", sans-serif`;
export const FontFamilies: Record<FontWeight, string> = {
  regular: stack,
  medium: stack,
  semibold: stack,
  bold: stack,
  heavy: stack,
};

export const fontWeightStyle = (weight: FontWeight): TextStyle => ({
  fontFamily: stack,
  fontWeight: weights[weight],
});

let loading: Promise<unknown> | undefined;

const loadFonts = (): Promise<unknown> => {
  loading ??= Promise.allSettled(
    Object.values(FontWeights).map(async (name) => {
      const face = new FontFace(FAMILY, `url(${files[name]})`, { weight: weights[name] });
      document.fonts.add(face);
      await face.load();
    }),
  );
  return loading;
};

/** True once texts can be drawn: the fonts are there, or they failed and the system's font stands in. */
export function useAppFonts(): boolean {
  const [ready, setReady] = useState(false);
  useEffect(() => {
    let mounted = true;
    void loadFonts().then(() => mounted && setReady(true));
    return () => {
      mounted = false;
    };
  }, []);
  return ready;
}
