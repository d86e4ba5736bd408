import { ScrollView } from '@/components/scrolling/ScrollView';
import { AppTheme } from '@/components/theme';
import type { PointsSheetProps } from './workMapProps';

/** In the browser the list stands under the map. */
export const PointsSheet = ({ children }: PointsSheetProps) => (
  <ScrollView style={AppTheme.flex} contentContainerStyle={AppTheme.sectionContainer}>
    {children}
  </ScrollView>
);
