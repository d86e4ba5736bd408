import { Platform, type ViewStyle } from 'react-native';

/** For a view in which time runs to the right in every language. Browsers take the direction as a prop, phones as a style. */
export const leftToRight: { props: object; style?: ViewStyle } =
  Platform.OS === 'web' ? { props: { dir: 'ltr' } } : { props: {}, style: { direction: 'ltr' } };
