import { Platform, StyleSheet, View, type ViewProps } from 'react-native';

const isWeb = Platform.OS === 'web';

/** Cuts off the pages that lie beside the one in view. Focus on a page that still slides in cannot scroll it. */
export const PagerFrame = ({ style, ...props }: ViewProps) => <View {...props} style={[styles.frame, style]} />;

/** Props for a page that stays mounted: out of view, neither the keyboard nor a screen reader reaches it. */
export const pageInView = (isInView: boolean): ViewProps => ({
  'aria-hidden': !isInView,
  ...(isWeb && { inert: !isInView }),
});

/** A browser scrolls even a hidden overflow to what has the focus. React Native's types lack the value that it does not. */
export const clipped: object = { overflow: isWeb ? 'clip' : 'hidden' };
const styles = StyleSheet.create({ frame: clipped });
