import Svg, { Path, Rect, Text } from './svg';
import { colors, FontFamilies } from '../theme';
import type { DrawingProps } from './types';

interface Props extends DrawingProps {
  /** The file's type, on a badge across the sheet. */
  label?: string;
  color?: string;
}

/** A sheet with a folded corner. */
export function FileDrawing({ label, color, width = 24, height = 24, style }: Props) {
  return (
    <Svg width={width} height={height} viewBox="0 0 24 24" style={style}>
      <Path
        d="M6 1.5h8.2L20 7.3V20a2.5 2.5 0 0 1-2.5 2.5H6A2.5 2.5 0 0 1 3.5 20V4A2.5 2.5 0 0 1 6 1.5z"
        fill={colors.bgDark}
      />
      <Path d="M14.2 1.5L20 7.3h-3.8a2 2 0 0 1-2-2z" fill={colors.lightGreyUnderlay} />
      {label ? (
        <>
          <Rect x="1.5" y="10.5" width="20.5" height="8.5" rx="2" fill={color} />
          <Text
            fontFamily={FontFamilies.bold}
            fontWeight="700"
            x="11.75"
            y="17.2"
            fontSize={label.length > 3 ? 6.4 : 7}
            textAnchor="middle"
            fill={colors.white}
          >
            {label}
          </Text>
        </>
      ) : (
        <Path d="M7.5 11.5H16M7.5 15H16M7.5 18.5h5" stroke={colors.empty} strokeWidth="1.5" strokeLinecap="round" />
      )}
    </Svg>
  );
}
