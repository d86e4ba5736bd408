import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AppButton } from '@/components/buttons/AppButton';
import { Text } from '@/components/text/Text';
import { AppTheme, AUTH_MAX_CONTAINER_WIDTH, HORIZONTAL_PADDING, spacing } from '@/components/theme';
import { lazyLoadModule } from '@/domain/platform/modules';
import { t } from '@/i18n';
import type { AppThunk } from '@/store/dispatch';
import { useAppDispatch, useAppSelector } from '@/store/hooks';

/** Appears when the companies or the invitations of the person could not be loaded. */
export function RetryBar() {
  const dispatch = useAppDispatch();
  const { bottom } = useSafeAreaInsets();
  const hasFailed = useAppSelector(({ usersCompanies, companyInvites }) =>
    Boolean(usersCompanies.error || companyInvites.error),
  );
  if (!hasFailed) return null;
  return (
    <View role="alert" style={[AppTheme.borderLightTop, styles.bar, { paddingBottom: bottom + spacing('lg') }]}>
      <Text style={[AppTheme.textMedium, AppTheme.centerText]}>{t('common:network_error_toast')}</Text>
      <AppButton
        highlighted
        title={t('common:retry')}
        // After a failure the bar stays for another try.
        onPress={() => dispatch(loadAgain()).catch(() => {})}
        style={styles.button}
      />
    </View>
  );
}

/** What loads the lists is no part of this screen, which comes first after the start. */
const loadAgain = (): AppThunk<Promise<void>> => async (dispatch, getState) => {
  const { usersCompanies, companyInvites } = getState();
  const [{ listenToCompanyAccess }, { loadCompanyInvites }] = await lazyLoadModule(() =>
    Promise.all([import('../listeners/companyAccess'), import('../operations/companyInvites')]),
  );
  if (usersCompanies.error) dispatch(listenToCompanyAccess());
  if (companyInvites.error) await dispatch(loadCompanyInvites());
};

const styles = StyleSheet.create({
  // Over the page, which stays where it is.
  bar: {
    position: 'absolute',
    bottom: 0,
    start: 0,
    end: 0,
    alignItems: 'center',
    paddingHorizontal: HORIZONTAL_PADDING,
    paddingTop: spacing('lg'),
  },
  button: { maxWidth: AUTH_MAX_CONTAINER_WIDTH, marginTop: spacing('md') },
});
