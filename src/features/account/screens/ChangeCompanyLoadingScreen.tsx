import { StyleSheet, View } from 'react-native';
import { AppLogoText } from '@/components/icons/brand';
import { CompanyBadge } from '@/components/company/CompanyBadge';
import { MotionView } from '@/components/motion/MotionView';
import { Spinner } from '@/components/feedback/Spinner';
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

  return (
    <View style={AppTheme.container}>
      <View style={styles.page}>
        <MotionView style={[styles.block, rise]}>
          {company ? (
            <CompanyBadge company={company} size={45} titleStyle={[AppTheme.subtitleExtraLarge, styles.name]} />
          ) : pin ? (
            <Spinner size="large" />
          ) : (
            <AppLogoText width={Math.min(250, DEVICE_WIDTH * 0.7)} color={colors.black} />
          )}
        </MotionView>
      </View>
      <RetryBar />
    </View>
  );
}

const rise = { animationName: { from: { opacity: 0, transform: [{ translateY: 10 }] } }, animationDuration: 350 };

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: spacing('lg') },
  block: { maxWidth: 400, alignItems: 'center' },
  name: { marginStart: 5 },
});
