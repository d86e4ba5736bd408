import { StyleSheet, View } from 'react-native';
import { MotionView } from '@/components/motion/MotionView';
import { Spinner } from '@/components/feedback/Spinner';

/** Shows while a screen is fetched; what comes at once shows no wheel. */
export const LoadingPage = () => (
  <View style={styles.page}>
    <MotionView style={late}>
      <Spinner size="large" />
    </MotionView>
  </View>
);

const late = { animationName: { from: { opacity: 0 }, '99%': { opacity: 0 } }, animationDuration: 400 };

const styles = StyleSheet.create({ page: { flex: 1, alignItems: 'center', justifyContent: 'center' } });
