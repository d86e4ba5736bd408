import { useCallback } from 'react';
import { StyleSheet, View } from 'react-native';
import { currencyOfRegion } from '@/domain/regions/regions';
import type { Lookup } from '@/i18n';
import { useLayoutSize, useUpdatedRef } from '../hooks/hooks';
import { surface } from '../theme/surface';
import { colors } from '../theme';
import { useDimensions } from '../theme/useDimensions';
import { useKeyPress } from '../hosts/useKeyPress';
import { ConnectButtons } from './ConnectButtons';
import { RegionListComponent } from './RegionListComponent';
import { RegionOverlay } from './RegionOverlay';
import { RegionSearch } from './RegionSearch';
import { SelectRegionText } from './SelectRegionText';
import { useRowsInSight } from './useRowsInSight';
import { useWheel } from './useWheel';
import { ITEM_HEIGHT } from './wheel';

export interface RegionSelectProps {
  /** The region to start from. */
  locale: string;
  /** Called with the region's code in capitals and its currency. The owner closes the picker. */
  onRegionSelect: (region: string, currency: string) => void;
  onCancel: () => void;
  t: Lookup;
}

/** A wheel of flags, the band that names the one in the middle, and a search by name. */
export function RegionSelect({ locale, onRegionSelect, onCancel, t }: RegionSelectProps) {
  const { wheel, list, offset, getRegion, hold, rest, press, step, search, onContentSizeChange } = useWheel(locale);
  const minHeight = lowestHeight(useDimensions().height);
  const { handleLayout, layout } = useLayoutSize();
  const height = layout?.height ?? minHeight;
  const top = (height - ITEM_HEIGHT) / 2;
  const rows = useRowsInSight(wheel, offset, height);

  const latest = useUpdatedRef({ getRegion, onRegionSelect });
  const done = useCallback(() => {
    const region = latest.current.getRegion();
    if (region) latest.current.onRegionSelect(region.alpha2.toUpperCase(), currencyOfRegion(region.alpha2));
  }, [latest]);
  useKeyPress('Enter', done);

  return (
    <View
      {...surface({ focus: 'none' })}
      {...keys(step)}
      onLayout={handleLayout}
      style={[styles.picker, { minHeight }]}
    >
      <RegionListComponent
        ref={list}
        rows={rows}
        count={wheel.regions.length}
        chosen={wheel.chosen}
        offset={offset}
        space={top}
        onPress={press}
        onHold={hold}
        onRest={rest}
        onContentSizeChange={onContentSizeChange}
      />
      <SelectRegionText height={height} t={t} />
      <RegionSearch value={wheel.search} onChangeText={search} chosen={wheel.chosen?.alpha2} t={t} />
      <RegionOverlay rows={rows} offset={offset} top={top} t={t} />
      <ConnectButtons top={top + ITEM_HEIGHT} onDone={done} onCancel={onCancel} t={t} />
    </View>
  );
}

/** In low windows the picker takes more than its share, as far as a dialog can. */
const lowestHeight = (window: number): number => Math.round(Math.max(window * 0.7, Math.min(520, window - 64)));

const rowsOfKeys: Partial<Record<string, number>> = { ArrowUp: -1, ArrowDown: 1, PageUp: -5, PageDown: 5 };

/** In the browser keys turn the wheel wherever the focus is. They are heard before the search field keeps them. */
const keys = (step: (rows: number) => void): object => ({
  tabIndex: -1,
  onKeyDownCapture: (event: KeyboardEvent) => {
    const rows = rowsOfKeys[event.key];
    if (!rows) return;
    event.preventDefault();
    step(rows);
  },
});

const styles = StyleSheet.create({ picker: { flex: 1, backgroundColor: colors.white } });
