import Svg, { Path } from '@/components/icons/svg';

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
      <Path d="M20.4 12A8.4 8.4 0 1 1 17.6 5.7L20.2 8M20.4 3.4V8.2H15.6M12 12L9.2 14.8" {...pen} />
    </Svg>
  );
}
