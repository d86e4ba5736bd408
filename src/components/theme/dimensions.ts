import { DESKTOP_LAYOUT_MIN_WIDTH, DRAWER_WIDTH } from './index';

export interface Size {
  width: number;
  height: number;
}

export interface CalculatedDimensions extends Size {
  /** The wide layout applies. */
  webLayout: boolean;
  orientation: 'LANDSCAPE' | 'PORTRAIT';
}

export interface DimensionOptions {
  /** The width beside the drawer, which stays open in the wide layout. */
  withDrawer?: boolean;
}

export interface AndroidRoot {
  layout: Size;
  statusBarHeight: number;
}

export function calculateDimensions(
  window: Size,
  options: DimensionOptions = {},
  root?: AndroidRoot,
): CalculatedDimensions {
  const webLayout = window.width > DESKTOP_LAYOUT_MIN_WIDTH;
  const width = webLayout && options.withDrawer ? window.width - DRAWER_WIDTH : window.width;
  const height = root ? heightInside(root, isLandscape(window)) : window.height;
  return { width, height, webLayout, orientation: isLandscape({ width, height }) ? 'LANDSCAPE' : 'PORTRAIT' };
}

const isLandscape = ({ width, height }: Size): boolean => width > height;

/** Android counts bars into the window's height that the app cannot draw on: the root's first layout knows better. */
function heightInside({ layout, statusBarHeight }: AndroidRoot, landscape: boolean): number {
  const rootIsLandscape = layout.height <= layout.width;
  return rootIsLandscape === landscape ? layout.height : layout.width - statusBarHeight;
}
