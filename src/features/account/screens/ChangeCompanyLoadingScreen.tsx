import { StyleSheet, View } from 'react-native';
import Animated, { interpolate, useAnimatedStyle } from 'react-native-reanimated';
import { useFadeInAnimation } from '@/components/animations';
import { AppLogoText } from '@/components/brand';
import { CompanyBadge } from '@/components/company/CompanyBadge';
import { Spinner } from '@/components/Spinner';
import { AppTheme, colors, DEVICE_WIDTH, spacing } from '@/components/theme';
import { useAppSelector } from '@/store/hooks';
import { getActiveCompanyPin, getUsersCompanies } from '@/store/selectors/getters';
import { RetryBar } from '../companies/RetryBar';
import { useCompanySwitch } from '../companies/useCompanySwitch';

/** Stands between two companies, and until it is known to which ones the person belongs. */
export function ChangeCompanyLoadingScreen() {
  const pin = useAppSelector(getActiveCompanyPin);
  const company = useAppSelector((state) => (pin ? getUsersCompanies(state)[pin] : undefined));
  useCompanySwitch(pin, company);

  const progress = useFadeInAnimation(350);
  const rise = useAnimatedStyle(() => ({
    opacity: progress.get(),
    transform: [{ translateY: interpolate(progress.get(), [0, 1], [10, 0]) }],
  }));
  return (
    <View style={AppTheme.container}>
      <View style={styles.page}>
        <Animated.View style={[styles.block, rise]}>
          {company ? (
            <CompanyBadge company={company} size={45} titleStyle={[AppTheme.subtitleExtraLarge, styles.name]} />
          ) : pin ? (
            <Spinner size="large" />
          ) : (
            <AppLogoText width={Math.min(250, DEVICE_WIDTH * 0.7)} color={colors.black} />
          )}
        </Animated.View>
      </View>
      <RetryBar />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: spacing('lg') },
  block: { maxWidth: 400, alignItems: 'center' },
  name: { marginStart: 5 },
});
