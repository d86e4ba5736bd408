import { Dimensions, PixelRatio, Platform } from 'react-native';

const window = Dimensions.get('window');
const isWeb = Platform.OS === 'web';
/** The screen the sizes were drawn for. */
const DESIGN_WIDTH = 390;
const clamp = (value: number, min: number, max: number) => Math.min(Math.max(value, min), max);

export const DEVICE_WIDTH = window.width;
export const DEVICE_HEIGHT = window.height;

const spacings = { xxs: 2, xs: 4, sm: 8, md: 12, lg: 16, xl: 24, xxl: 40 } as const;
const iconSizes = { xxs: 12, xs: 16, sm: 20, md: 24, lg: 28, xl: 36, xxl: 48 } as const;
const avatarSizes = { sm: 32, md: 48 } as const;
export type SizeStep = keyof typeof spacings;

export const spacing = (step: SizeStep): number => spacings[step];
export const iconSize = (step: SizeStep): number => iconSizes[step];
export const avatarSize = (step: keyof typeof avatarSizes): number => avatarSizes[step];

export const MAX_FONT_SCALE = 1.4;
/** For small letters inside a larger text: in a browser they would take over its line height, and so raise its line. */
export const INNER_LINE_HEIGHT = isWeb ? 0 : undefined;
/** For rows and icons that grow with the text beside them. */
export const fontScale = clamp(PixelRatio.getFontScale(), 1, MAX_FONT_SCALE);
export const FONT_WIDTH_SCALE = clamp(DEVICE_WIDTH / DESIGN_WIDTH, 0.9, 1);
/** Day cells are 52 high on a phone and 60 on a wide screen. */
export const WIDTH_SCALE = clamp(DEVICE_WIDTH / DESIGN_WIDTH, 0.9, 60 / 52);
export const normalize = (size: number): number => PixelRatio.roundToNearestPixel(size * FONT_WIDTH_SCALE);

/** The wide layout is used while the window is wider than this. */
export const DESKTOP_LAYOUT_MIN_WIDTH = 900;
export const DRAWER_WIDTH = 280;
export const MAX_CENTER_MODAL_WIDTH = 600;
export const MAX_CURSOR_MODAL_WIDTH = 300;
export const MAX_CONTAINER_WIDTH = 640;
export const AUTH_MAX_CONTAINER_WIDTH = 420;
export const WEB_LAYOUT_PARENT_WIDTH = 1080;

const HEADER_HEIGHT = 52;
export const TAB_BAR_HEIGHT = isWeb ? 64 : 56;
/** Of the bar that tells a developer as whom they see the app. */
export const VIEW_AS_BAR_HEIGHT = 50;
export const HEADER_ICON_BUTTON_SIZE = iconSize('xs');
export const DATE_RANGE_SUMMARY_HEIGHT = 60;
export const CHAT_HEADERHEIGHT = 52;
export const SPINNER_SIZE = 18;
export const ACTION_BUTTON_SIZE = 55;
/** What a list keeps free under its last row for the floating button. */
export const ACTION_BUTTON_CONTAINER_SPACE = ACTION_BUTTON_SIZE + 2 * spacing('lg');

export const BORDER_RADIUS = 12;
export const VERTICAL_PADDING = spacing('lg');
export const HORIZONTAL_PADDING = spacing('lg');
export const ITEM_CONTENT_SPACING = 6;

export const HIGHEST_ELEVATION = 20;

export const WORK_DAY_HEADER_ELEMENTS = { main: 48, holiday: 28 } as const;

/** The bar itself, without the inset above it. */
export const getHeaderHeight = (): number => HEADER_HEIGHT;

export const getWorkDayHeaderHeight = ({ withHoliday }: { withHoliday: boolean }): number =>
  WORK_DAY_HEADER_ELEMENTS.main + (withHoliday ? WORK_DAY_HEADER_ELEMENTS.holiday : 0);
