import { StyleSheet, View } from 'react-native';
import { Text } from '../text/Text';

/** Says each new text to whoever uses a screen reader. Nobody sees it. */
export const Announcement = ({ text }: { text: string }) => (
  <View role="status" pointerEvents="none" style={styles.hidden}>
    <Text>{text}</Text>
  </View>
);

const styles = StyleSheet.create({
  // Readers pass over what is not drawn at all.
  hidden: { position: 'absolute', width: 1, height: 1, overflow: 'hidden', opacity: 0 },
});
