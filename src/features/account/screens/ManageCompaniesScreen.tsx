import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AppHeader } from '@/components/screen/AppHeader';
import { AppLogoText } from '@/components/icons/brand';
import { SvgIds } from '@/components/icons/Icon';
import { ScrollView } from '@/components/scrolling/ScrollView';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, MAX_CENTER_MODAL_WIDTH, spacing } from '@/components/theme';
import { setStatusBar } from '@/components/theme/statusBar';
import { useDimensions } from '@/components/theme/useDimensions';
import type { BoundLookup } from '@/i18n';
import { withNamespaces } from '@/i18n/withNamespaces';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { ActionTypes } from '@/store/actionTypes';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getActiveUser, selectUsersCompaniesList } from '@/store/selectors';
import { CompaniesFooter } from '../companies/CompaniesFooter';
import { ManageCompaniesOptionButton } from '../companies/ManageCompaniesOptionButton';
import { NewUserOnboarding } from '../companies/NewUserOnboarding';
import { useInviteAcceptance } from '../companies/useInviteAcceptance';
import { useNotificationsPrompt } from '../companies/useNotificationsPrompt';
import { UsersCompaniesList } from '../companies/UsersCompaniesList';
import { listenToCompanyInvites } from '../listeners/emailInvites';

function ManageCompanies({ t }: { t: BoundLookup<'company'> }) {
  const dispatch = useAppDispatch();
  const navigation = useAppNavigation();
  const { webLayout } = useDimensions();
  const { top, bottom } = useSafeAreaInsets();
  const companies = useAppSelector(selectUsersCompaniesList);
  const companyInvites = useAppSelector((state) => state.companyInvites.companyInvites);
  const { id: userId, email } = useAppSelector(getActiveUser);
  const acceptInvite = useInviteAcceptance();
  const isNewUser = companies.length === 0 && companyInvites.length === 0;
  const hasHeader = !isNewUser && (!webLayout || navigation.canGoBack());

  useEffect(() => (email ? dispatch(listenToCompanyInvites()) : undefined), [dispatch, email]);
  useNotificationsPrompt();
  useStatusBar(hasHeader ? 'light' : 'dark');

  const createCompany = () => {
    void logFirebaseEvent('ob_crt_cmpny');
    void trackAmplitude(AmplitudeEvents.onb_start, { answer: 'Create a Company' });
    navigation.navigate('create-company');
  };
  const joinCompany = () => {
    void logFirebaseEvent('ob_jn_cmpny');
    void trackAmplitude(AmplitudeEvents.onb_start, { answer: 'Join a company' });
    navigation.navigate('join-company');
  };
  const renderFooter = () => <CompaniesFooter t={t} />;
  if (isNewUser) return <NewUserOnboarding {...{ t, createCompany, joinCompany, renderFooter }} />;

  return (
    <View style={AppTheme.screenContainer}>
      {hasHeader && <AppHeader title={webLayout ? undefined : t('onboarding:manage_companies_title')} />}
      <ScrollView
        contentContainerStyle={[
          styles.page,
          { paddingTop: hasHeader ? 0 : top + spacing('sm'), paddingBottom: bottom + spacing('sm') },
        ]}
      >
        {webLayout && (
          <View style={styles.heading}>
            <AppLogoText height={30} color={colors.black} />
            <Text role="heading" style={[AppTheme.titleJumbo, AppTheme.centerText, styles.title]}>
              {t('onboarding:manage_companies_title')}
            </Text>
            <Text style={[AppTheme.textMedium, AppTheme.centerText]}>{t('onboarding:manage_companies_message')}</Text>
          </View>
        )}
        <View style={webLayout && [AppTheme.card, styles.card]}>
          <UsersCompaniesList
            t={t}
            companies={companies}
            companyInvites={companyInvites}
            changeCompany={({ pin }) => dispatch({ type: ActionTypes.SET_COMPANY_ACTIVE, companyPin: pin })}
            acceptCompanyInvite={acceptInvite}
          />
          {!companies.some(({ owner }) => owner === userId) && (
            <ManageCompaniesOptionButton
              icon={SvgIds.plus}
              title={t('common:create_new_company')}
              onPress={createCompany}
            />
          )}
          <ManageCompaniesOptionButton
            lastItem
            icon={SvgIds.addUsers}
            title={t('common:join_new_company')}
            onPress={joinCompany}
          />
        </View>
        <View style={styles.footer}>{renderFooter()}</View>
      </ScrollView>
    </View>
  );
}

/** The companies of a person: to enter, leave, join or create one. */
export const ManageCompaniesScreen = withNamespaces('company')(ManageCompanies);

/** The header is in ink, everything else on paper. */
function useStatusBar(style: 'dark' | 'light'): void {
  useFocusEffect(
    useCallback(() => {
      // The bar follows every change of the route first.
      const frame = requestAnimationFrame(() => setStatusBar(style));
      return () => cancelAnimationFrame(frame);
    }, [style]),
  );
}

const styles = StyleSheet.create({
  page: { flexGrow: 1 },
  heading: { alignItems: 'center', paddingVertical: spacing('xxl'), paddingHorizontal: spacing('xl') },
  title: { fontSize: 40, lineHeight: 48, marginTop: spacing('xl'), marginBottom: spacing('sm') },
  card: { width: '100%', maxWidth: MAX_CENTER_MODAL_WIDTH, alignSelf: 'center', overflow: 'hidden' },
  footer: { flexGrow: 1, justifyContent: 'flex-end', paddingTop: spacing('xl') },
});
