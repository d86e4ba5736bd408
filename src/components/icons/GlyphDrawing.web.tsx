import { unstable_createElement } from 'react-native-web';
import type { DrawingProps, Glyph } from './types';

interface Props extends DrawingProps {
  glyph: Glyph;
}

/** The page's own vector graphics: lists draw hundreds of icons, and this is the cheapest way. */
export function GlyphDrawing({ glyph, width = 24, height = 24, fill, style }: Props) {
  const { line, area, over, lineWidth = 1.75, box = '0 0 24 24' } = glyph;
  const color = fill === undefined ? undefined : String(fill);
  const pen = { fill: 'none', strokeWidth: lineWidth, strokeLinecap: 'round', strokeLinejoin: 'round' } as const;
  return unstable_createElement('svg', {
    width,
    height,
    viewBox: box,
    style: [still, style],
    'aria-hidden': true,
    children: (
      <>
        {area !== undefined && <path d={area} fill={color} />}
        {line !== undefined && <path d={line} stroke={color} {...pen} />}
        {over !== undefined && <path d={over} stroke="#fff" {...pen} />}
      </>
    ),
  });
}

const still = { flexShrink: 0 };
