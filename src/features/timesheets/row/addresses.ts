import type { StyleProp, ViewStyle } from 'react-native';
import type { GeoPosition, WorkDay } from '@/domain/records/workDay';
import { t } from '@/i18n';

export interface LocationProps {
  workDay: WorkDay;
  /** Phones only. */
  onMapPress?: () => void;
  style?: StyleProp<ViewStyle>;
}

/** An address is looked up some time after its position was taken. */
export function describePlace(
  position: GeoPosition | null | undefined,
  address: string | null | undefined,
  nowhere = '--',
): string {
  return position ? address || t('common:finding_address') : nowhere;
}
