export const colors = {
  highlight: '#0B7285',
  highlightSecondary: '#287F93',
  highlightFaded: '#E2F1F4',
  /** The parts of `highlight`, for the accent at an opacity. */
  highlightRGBA: '11, 114, 133',
  secondary: '#0C1D24',
  secondaryUnderlay: '#4A99AC',
  secondaryLight: '#1A343E',
  text: '#17262C',
  textMeta: '#4C6069',
  textLight: '#54666F',
  textDark: '#12222A',
  bgTextMeta: '#51656E',
  empty: '#586A73',
  white: '#FFFFFF',
  black: '#0A1216',
  grey: '#52646D',
  darkGrey: '#24414B',
  darkGreyUnderlay: '#3B5560',
  lightGrey: '#EFECE6',
  lightGreyUnderlay: '#888E8C',
  lightGreyBorder: '#D3CEC4',
  borderLight: '#DFDAD0',
  bg: '#F7F5F1',
  bgAlt: '#E9F4F6',
  bgDark: '#D8D2C7',
  appBackground: '#F7F5F1',
  header: '#10262E',
  statusBar: '#10262E',
  tabBarBg: '#0C1D24',
  activeIcon: '#FFFFFF',
  inactiveIcon: '#9FB4BC',
  inactiveTabText: '#9FB4BC',
  red: '#C2331F',
  green: '#367325',
  greenUnderlay: '#295A1B',
  timeOffColor: '#985C00',
  lightYellow: '#FFF1C7',
  avatarRed: '#B3402F',
  mediumShadow: 'rgba(12, 29, 36, 0.45)',
  lightShadow: 'rgba(12, 29, 36, 0.28)',
  frost: 'rgba(247, 245, 241, 0.86)',
} as const;

/** Stored in the records of people, tasks and policies: never change, reorder or remove an entry. */
export const avatarColors = [
  '#861332', // overtime
  '#3A2460', // statutory holidays
  '#B8502A',
  '#55780F',
  '#8A3FA0',
  '#1C8052', // the sample employee
  '#1F2FD6', // paid time
  '#5F6F78', // somebody without a name
  '#C93A78',
  '#7D6608',
  '#2A6FBF',
  '#6B4636',
] as const;
