import type { ViewStyle } from 'react-native';
import { BORDER_RADIUS, colors } from '@/components/theme';
import { shadeColor } from '@/domain/company/colors';

export const FRAME_WIDTH = 2;

/** How a task looks everywhere: a frame in its colour, and a tint of it inside. */
export function taskFrame(color: string | undefined, tint = 0.1): ViewStyle {
  const borderColor = color || colors.highlight;
  return { ...frame, borderColor, backgroundColor: shadeColor(borderColor, tint) };
}

const frame = { borderWidth: FRAME_WIDTH, borderRadius: BORDER_RADIUS };

/** The same frame where there is no task. */
export const emptyFrame: ViewStyle = {
  ...frame,
  borderColor: shadeColor(colors.highlight, 0.5),
  backgroundColor: colors.bg,
};
