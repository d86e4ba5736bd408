import { StyleSheet } from 'react-native';
import { RowSurface } from '@/components/surfaces/RowSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { placeOf, type WorkDayMapPoint } from './mapPoints';

interface PointsListProps {
  points: readonly WorkDayMapPoint[];
  selectedPoint?: WorkDayMapPoint;
  /** With nothing when the selected one is pressed again. */
  selectPoint?: (point?: WorkDayMapPoint) => void;
}

export function PointsList({ points, selectedPoint, selectPoint }: PointsListProps) {
  return points.map((point, index) => {
    const isSelected = !!selectedPoint && placeOf(selectedPoint) === placeOf(point);
    return (
      <RowSurface
        key={index}
        role="checkbox"
        aria-checked={isSelected}
        disabled={!selectPoint}
        onPress={() => selectPoint?.(isSelected ? undefined : point)}
        style={[styles.row, isSelected && styles.selected]}
      >
        <Text style={AppTheme.subtitle}>{point.title}</Text>
        {!!point.address && <Text>{point.address}</Text>}
      </RowSurface>
    );
  });
}

const styles = StyleSheet.create({
  row: { minHeight: 44, padding: spacing('sm'), borderWidth: 1, borderColor: 'transparent', borderRadius: 10 },
  selected: { borderColor: colors.lightGreyBorder, backgroundColor: colors.bg },
});
