import Svg, { Path } from 'react-native-svg';

interface RefreshIconProps {
  size: number;
}

/** The mark's ring on its way round, for coloured ground. */
export function RefreshIcon({ size }: RefreshIconProps) {
  const pen = {
    fill: 'none',
    stroke: '#fff',
    strokeWidth: 2.4,
    strokeLinecap: 'round',
    strokeLinejoin: 'round',
  } as const;
  return (
    <Svg width={size} height={size} viewBox="0 0 24 24">
      <Path d="M20.2 13.4A8.4 8.4 0 1 1 17.3 5.6M17.6 2.2V6.2H13.6M12 12L14.8 9.2" {...pen} />
    </Svg>
  );
}
