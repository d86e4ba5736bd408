import { Platform, StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { Spinner } from '@/components/feedback/Spinner';
import { AppTheme, colors } from '@/components/theme';
import { t } from '@/i18n';

const isWeb = Platform.OS === 'web';

/** Stands above the oldest message while there are older ones. Phones fetch them by themselves. */
export const LoadEarlier = ({ isLoading, onPress }: { isLoading: boolean; onPress: () => void }) => (
  <View style={styles.area}>
    {isWeb ? (
      <ButtonSmall lightStyle label={t('common:load_earlier_messages')} loading={isLoading} onPress={onPress} />
    ) : (
      <Spinner color={colors.empty} />
    )}
  </View>
);

const styles = StyleSheet.create({ area: { ...AppTheme.alignCenter, height: isWeb ? 80 : 40 } });
