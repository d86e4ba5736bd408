interface DrawerPlace {
  /** 0 closed, 1 open. */
  open: number;
  /** How far the finger has pulled the panel to the right. */
  drag: number;
  windowWidth: number;
  isRTL: boolean;
}

/** How far the panel stands from its open place: to the right, or to the left where texts run from the right. */
export function drawerOffset({ open, drag, windowWidth, isRTL }: DrawerPlace): number {
  'worklet';
  const outwards = isRTL ? -1 : 1;
  const closed = 1 - Math.min(Math.max(open, 0), 1);
  return outwards * Math.min(Math.max(closed * windowWidth + outwards * drag, 0), windowWidth);
}

const DARKEST = 0.2;

/** How dark the screen behind is while the panel stands at an offset. */
export function drawerDimming(offset: number, drawerWidth: number): number {
  'worklet';
  return DARKEST * Math.max(0, 1 - Math.abs(offset) / drawerWidth);
}

interface DrawerSwipe {
  /** In points, to the right. */
  drag: number;
  /** In points a second, to the right. */
  speed: number;
  drawerWidth: number;
  isRTL: boolean;
}

const FLING = 1000;

/** Whether a swipe closes the drawer when the finger lets go. A fling counts by its direction, however short it was. */
export function closesDrawer({ drag, speed, drawerWidth, isRTL }: DrawerSwipe): boolean {
  'worklet';
  const outwards = isRTL ? -1 : 1;
  if (Math.abs(speed) > FLING) return outwards * speed > 0;
  return outwards * drag > drawerWidth / 3;
}
