import { useEffect, useState } from 'react';
import { AppState, Dimensions, Platform, StatusBar } from 'react-native';
import {
  type AndroidRoot,
  calculateDimensions,
  type CalculatedDimensions,
  type DimensionOptions,
  type Size,
} from './dimensions';

let rootLayout: Size | undefined;

/** The first layout of the app's root view stays the measure, whatever rotations follow. */
export function setRootLayout({ width, height }: Size): void {
  rootLayout ??= { width, height };
}

/** How wide and high a screen may draw. */
export function useDimensions(options?: DimensionOptions): CalculatedDimensions {
  return calculateDimensions(useWindowSize(), options, androidRoot());
}

const androidRoot = (): AndroidRoot | undefined =>
  Platform.OS === 'android' && rootLayout
    ? { layout: rootLayout, statusBarHeight: StatusBar.currentHeight ?? 0 }
    : undefined;

/** Changes in the background report sizes of no use; the size is read again when the app comes back. */
function useWindowSize(): Size {
  const [size, setSize] = useState<Size>(readWindow);
  useEffect(() => {
    let active = AppState.currentState === 'active';
    const update = (next: Size) =>
      setSize((current) => (current.width === next.width && current.height === next.height ? current : next));
    const state = AppState.addEventListener('change', (next) => {
      active = next === 'active';
      if (active) update(readWindow());
    });
    const window = Dimensions.addEventListener('change', ({ window: { width, height } }) => {
      if (active) update(width && height ? { width, height } : readWindow());
    });
    return () => {
      state.remove();
      window.remove();
    };
  }, []);
  return size;
}

function readWindow(): Size {
  const { width, height } = Dimensions.get('window');
  return { width, height };
}
