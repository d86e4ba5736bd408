import { MAX_CONTAINER_WIDTH } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { StaticMap } from '@/features/workdays/views';
import type { WorkMapProps } from './workMapProps';

/** Where no live map can be shown: a picture of one point. */
export function WorkMapPicture({ points, selectedPoint = points[0], bottomPadding = 0 }: WorkMapProps) {
  const { height } = useDimensions();
  return <StaticMap coords={selectedPoint?.position} width={MAX_CONTAINER_WIDTH} height={height - bottomPadding} />;
}
