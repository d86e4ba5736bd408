import BottomSheet from '@gorhom/bottom-sheet';
import { useRef } from 'react';
import { useOnChange } from '@/components/hooks/hooks';
import { SheetScrollView } from '@/components/sheets/sheetViews';
import { AppTheme } from '@/components/theme';
import { type PointsSheetProps, SHEET_SHARE } from './workMapProps';

const SNAP_POINTS = [`${SHEET_SHARE * 100}%`, '75%'];

/** Lies over the map and never closes. */
export function PointsSheet({ selectedPoint, children }: PointsSheetProps) {
  const sheet = useRef<BottomSheet>(null);
  useOnChange(selectedPoint, () => sheet.current?.snapToIndex(0));
  return (
    <BottomSheet
      ref={sheet}
      accessible={false}
      snapPoints={SNAP_POINTS}
      enableDynamicSizing={false}
      backgroundStyle={[AppTheme.modalTop, AppTheme.shadowAbove]}
    >
      <SheetScrollView>{children}</SheetScrollView>
    </BottomSheet>
  );
}
