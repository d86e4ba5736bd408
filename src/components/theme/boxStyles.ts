import { StyleSheet } from 'react-native';
import { colors } from './colors';
import { textStyles } from './textStyles';
import {
  BORDER_RADIUS,
  getHeaderHeight,
  HORIZONTAL_PADDING,
  MAX_CONTAINER_WIDTH,
  spacing,
  SPINNER_SIZE,
} from './metrics';

const CARD_RADIUS = 16;
const SHEET_RADIUS = 24;
const PILL_RADIUS = 999;
const SPINNER_GAP = spacing('sm');
const line = 1;

const shadows = {
  light: '0 1px 2px rgba(12, 29, 36, 0.08)',
  normal: '0 2px 8px rgba(12, 29, 36, 0.10)',
  dark: '0 8px 24px rgba(12, 29, 36, 0.18)',
};

const smallPill = {
  flexDirection: 'row',
  alignItems: 'center',
  justifyContent: 'space-between',
  maxWidth: '100%',
  minHeight: 32,
  paddingHorizontal: spacing('md'),
  paddingVertical: 7,
  borderRadius: PILL_RADIUS,
} as const;

export const boxStyles = StyleSheet.create({
  // Layout
  flex: { flex: 1 },
  flexGrow: { flexGrow: 1 },
  flexEnd: { alignItems: 'flex-end' },
  row: { flexDirection: 'row', alignItems: 'center' },
  rowBetween: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  alignCenter: { alignItems: 'center', justifyContent: 'center' },
  container: { flex: 1, backgroundColor: colors.white },
  screenContainer: { flex: 1, backgroundColor: colors.bg },
  spacer: { height: spacing('xl') },
  borderSpacer: { height: line, backgroundColor: colors.borderLight, marginVertical: spacing('lg') },

  // Sections and cards
  section: { paddingHorizontal: HORIZONTAL_PADDING, paddingVertical: spacing('lg') },
  sectionSmall: { paddingHorizontal: HORIZONTAL_PADDING, paddingVertical: spacing('sm') },
  sectionContainer: { width: '100%', maxWidth: MAX_CONTAINER_WIDTH, alignSelf: 'center' },
  card: { backgroundColor: colors.white, borderRadius: CARD_RADIUS, boxShadow: shadows.light },
  greyArea: { backgroundColor: colors.lightGrey, borderRadius: BORDER_RADIUS, padding: spacing('md') },
  lightGreyContainer: { backgroundColor: colors.lightGrey },
  instructionContainer: {
    backgroundColor: colors.bg,
    borderRadius: BORDER_RADIUS,
    borderWidth: line,
    borderColor: colors.borderLight,
    padding: spacing('md'),
  },

  // Lists
  listContent: { flexGrow: 1, paddingBottom: spacing('xl') },
  listItem: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 52,
    paddingHorizontal: HORIZONTAL_PADDING,
    backgroundColor: colors.white,
  },
  listItemContainer: { backgroundColor: colors.white, paddingStart: HORIZONTAL_PADDING },
  listItemInner: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    minHeight: 52,
    paddingEnd: HORIZONTAL_PADDING,
    borderBottomWidth: line,
    borderBottomColor: colors.borderLight,
  },
  timeOffPreviewListHeader: { marginHorizontal: HORIZONTAL_PADDING, marginVertical: spacing('sm') },
  workDayTotalsListHeader: {
    height: 60,
    marginHorizontal: HORIZONTAL_PADDING,
    marginVertical: spacing('sm'),
    paddingStart: spacing('lg'),
    paddingEnd: spacing('md'),
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing('md'),
    overflow: 'hidden',
    backgroundColor: colors.white,
    borderRadius: CARD_RADIUS,
    boxShadow: shadows.light,
  },

  // Settings
  settingsListContainer: { width: '100%', maxWidth: MAX_CONTAINER_WIDTH, alignSelf: 'center' },
  settingItem: { backgroundColor: colors.white, paddingStart: HORIZONTAL_PADDING },
  settingsItemInner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing('md'),
    minHeight: 52,
    paddingVertical: spacing('sm'),
    paddingEnd: HORIZONTAL_PADDING,
    borderBottomWidth: line,
    borderBottomColor: colors.borderLight,
  },
  companySetting: {
    backgroundColor: colors.white,
    borderRadius: CARD_RADIUS,
    padding: spacing('lg'),
    marginBottom: spacing('lg'),
  },
  companySettingsInputContainer: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: spacing('md'),
    minHeight: 48,
    paddingVertical: spacing('xs'),
  },

  // Inputs
  input: {
    ...textStyles.textMedium,
    minHeight: 44,
    paddingHorizontal: spacing('md'),
    paddingVertical: spacing('sm'),
    borderWidth: line,
    borderColor: colors.lightGreyUnderlay,
    borderRadius: BORDER_RADIUS,
    backgroundColor: colors.white,
  },
  inputContainer: { width: '100%', marginTop: spacing('sm') },
  inputView: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: spacing('sm'),
    minHeight: 44,
    paddingHorizontal: spacing('md'),
    borderWidth: line,
    borderColor: colors.lightGreyUnderlay,
    borderRadius: BORDER_RADIUS,
    backgroundColor: colors.white,
  },
  multiLineInput: { minHeight: 96, paddingTop: spacing('sm'), textAlignVertical: 'top' },
  messagingInput: {
    ...textStyles.textMedium,
    flex: 1,
    minHeight: 45,
    paddingHorizontal: spacing('lg'),
    paddingVertical: spacing('sm'),
    borderRadius: 23,
    backgroundColor: colors.white,
  },

  // Buttons
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    width: '100%',
    minHeight: 48,
    paddingHorizontal: spacing('md'),
    paddingVertical: spacing('sm'),
    borderRadius: PILL_RADIUS,
    backgroundColor: colors.lightGrey,
  },
  buttonText: { ...textStyles.subtitleMedium, flexShrink: 1, textAlign: 'center' },
  buttonOutline: { backgroundColor: colors.white, borderWidth: line, borderColor: colors.lightGreyBorder },
  smallButton: { ...smallPill, backgroundColor: colors.highlight },
  smallGreyButton: { ...smallPill, backgroundColor: colors.lightGrey },
  // Follows the label without taking room, so that the label stays where it is.
  buttonSpinner: { marginStart: SPINNER_GAP, marginEnd: -SPINNER_GAP - SPINNER_SIZE },
  relativeButtonSpinner: { marginStart: SPINNER_GAP },
  cameraTopButton: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: PILL_RADIUS,
    backgroundColor: colors.mediumShadow,
  },
  chatSendButton: {
    width: 45,
    height: 45,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: PILL_RADIUS,
    backgroundColor: colors.highlight,
  },
  chatIconContainer: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  appPickerIconInnerStyle: { width: 28, height: 28, alignItems: 'center', justifyContent: 'center' },

  // Borders
  borderLight: { borderWidth: line, borderColor: colors.borderLight },
  borderLightTop: { borderTopWidth: line, borderTopColor: colors.borderLight },
  borderLightBottom: { borderBottomWidth: line, borderBottomColor: colors.borderLight },
  borderLightRight: { borderEndWidth: line, borderEndColor: colors.borderLight },
  incompleteBorder: { borderWidth: line, borderColor: colors.red },

  // Shadows
  shadow: { boxShadow: shadows.normal },
  shadowLight: { boxShadow: shadows.light },
  shadowDark: { boxShadow: shadows.dark },
  shadowDarkWide: { boxShadow: '0 18px 44px rgba(12, 29, 36, 0.32)' },
  shadowWhite: { boxShadow: '0 0 12px rgba(255, 255, 255, 0.8)' },
  shadowBelow: { boxShadow: '0 2px 8px rgba(12, 29, 36, 0.10)' },
  shadowAbove: { boxShadow: '0 -2px 8px rgba(12, 29, 36, 0.10)' },

  // Modals
  modalTop: {
    borderTopLeftRadius: SHEET_RADIUS,
    borderTopRightRadius: SHEET_RADIUS,
    backgroundColor: colors.white,
  },
  innerModal: {
    backgroundColor: colors.white,
    borderRadius: CARD_RADIUS,
    overflow: 'hidden',
    boxShadow: shadows.dark,
  },
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    height: getHeaderHeight(),
    paddingHorizontal: HORIZONTAL_PADDING,
    backgroundColor: colors.header,
  },

  avatar: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden', borderRadius: PILL_RADIUS },
  webStartAddress: { flex: 1, minWidth: 0 },
});
