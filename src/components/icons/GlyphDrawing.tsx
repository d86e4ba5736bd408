import Svg, { Path } from './svg';
import type { DrawingProps, Glyph } from './types';

interface Props extends DrawingProps {
  glyph: Glyph;
}

export function GlyphDrawing({ glyph, width = 24, height = 24, fill, style }: Props) {
  const { line, area, over, lineWidth = 1.75, box = '0 0 24 24' } = glyph;
  const pen = { fill: 'none', strokeWidth: lineWidth, strokeLinecap: 'round', strokeLinejoin: 'round' } as const;
  return (
    <Svg width={width} height={height} viewBox={box} style={style}>
      {area !== undefined && <Path d={area} fill={fill} />}
      {line !== undefined && <Path d={line} stroke={fill} {...pen} />}
      {over !== undefined && <Path d={over} stroke="#fff" {...pen} />}
    </Svg>
  );
}
