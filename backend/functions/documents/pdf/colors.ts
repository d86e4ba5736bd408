/** Those of the app's theme that documents use. */
export const colors = {
  highlight: '#0B7285',
  highlightFaded: '#E2F1F4',
  text: '#17262C',
  textMeta: '#4C6069',
  empty: '#586A73',
  white: '#FFFFFF',
  black: '#0A1216',
  darkGrey: '#24414B',
  lightGrey: '#EFECE6',
  borderLight: '#DFDAD0',
  bg: '#F7F5F1',
  overtime: '#861332',
  holiday: '#3A2460',
  timeOff: '#985C00',
} as const;
