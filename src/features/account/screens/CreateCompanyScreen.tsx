import { useEffect, useRef, useState } from 'react';
import { Keyboard, Platform, StyleSheet, View } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { useUpdatedRef } from '@/components/hooks/hooks';
import { SvgIds } from '@/components/icons/Icon';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { PagerFrame } from '@/components/scrolling/pager';
import { colors, spacing } from '@/components/theme';
import { useBackPress } from '@/components/hooks/useBackPress';
import { useDimensions } from '@/components/theme/useDimensions';
import type { ModalHandle } from '@/components/dialogs/useModalRef';
import { useWrite } from '@/components/dialogs/useWrite';
import { presentAlert } from '@/domain/platform/alerts';
import type { BoundLookup, TextKey } from '@/i18n';
import { withNamespaces } from '@/i18n/withNamespaces';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { forceGoBack } from '@/services/navigation/leaving';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getUsersCompanies } from '@/store/selectors/getters';
import { selectNavigationStack } from '@/store/selectors/navigationStack';
import { FeatureInterests, UserRoleSelect } from '../createCompany/choices';
import { createCompany, findRefusal, isByInvitation } from '../createCompany/createCompany';
import { dropDraft } from '../createCompany/draft';
import { IndustrySelect } from '../createCompany/IndustrySelect';
import { LogoRow } from '../createCompany/LogoRow';
import { StepSlide } from '../createCompany/StepSlide';
import { TermsOfUseModal } from '../createCompany/TermsOfUseModal';
import { useFieldFocus } from '../createCompany/useFieldFocus';
import { useWizard } from '../createCompany/useWizard';
import { isAnswered, LAST_STEP, toggleInterest, type Wizard, withCompany } from '../createCompany/wizard';
import { WizardHeader } from '../createCompany/WizardHeader';

function CreateCompany({ t }: { t: BoundLookup<'company'> }) {
  const { webLayout } = useDimensions();
  const terms = useRef<ModalHandle>(null);
  const [wizard, change] = useWizard();
  const { step, company, interests, role, industry } = wizard;
  const fields = useFieldFocus(step);
  const { create, loading } = useCreation(t, wizard);
  const leave = useLeaving();
  useRefusal(t, wizard, leave);

  const goTo = (next: number) => change((current) => ({ ...current, step: next }));
  const goBack = () => (step > 0 ? goTo(step - 1) : leave());
  useBackPress(step > 0, goBack);

  const goOn = () => {
    if (!isAnswered(wizard, step) || loading) return;
    trackAnswer(wizard);
    if (step === LAST_STEP) return void create();
    void logFirebaseEvent(`ob_crte_cmpny_${step + 1}`);
    goTo(step + 1);
  };
  const slide = (number: number) => ({
    step: number,
    currentStep: step,
    nextStep: goOn,
    nextDisabled: !isAnswered(wizard, number),
  });
  const openTerms = () => {
    Keyboard.dismiss();
    terms.current?.open();
  };
  return (
    <View style={[styles.screen, webLayout && styles.wideScreen]}>
      <WizardHeader step={step} onBack={goBack} />
      <PagerFrame style={styles.slides}>
        <StepSlide {...slide(0)} title={t('whats_your_company_name')} toggleTerms={openTerms}>
          <ModalTextInput
            {...nameField}
            svgId={SvgIds.companyProfile}
            placeholder={t('company_name')}
            value={company.name}
            onChangeText={(name) => change((current) => withCompany(current, { name }))}
            onSubmitEditing={goOn}
            innerRef={fields.name}
          />
          {Platform.OS === 'web' && (
            <LogoRow company={company} onChange={(logo) => change((current) => withCompany(current, { logo }))} />
          )}
        </StepSlide>
        <StepSlide {...slide(1)} title={t('whats_your_name')}>
          <ModalTextInput
            {...nameField}
            svgId={SvgIds.employee}
            placeholder={t('your_name')}
            value={company.displayName}
            onChangeText={(displayName) => change((current) => withCompany(current, { displayName }))}
            onSubmitEditing={goOn}
            innerRef={fields.displayName}
          />
        </StepSlide>
        <StepSlide {...slide(2)} title={t('whats_your_role_at_work')} keyboardDisabled>
          <UserRoleSelect
            selectedRole={role}
            onPress={(chosen) => change((current) => ({ ...current, role: chosen }))}
            style={styles.control}
          />
        </StepSlide>
        <StepSlide {...slide(3)} title={t('select_your_industry')} keyboardDisabled fillsHeight>
          <IndustrySelect
            selectedIndustry={industry}
            onIndustrySelect={(chosen) => change((current) => ({ ...current, industry: chosen }))}
            style={[styles.control, styles.list]}
          />
        </StepSlide>
        <StepSlide
          {...slide(4)}
          title={t('feature_interests_title')}
          subtitle={t('feature_interests_subtitle')}
          keyboardDisabled
          loading={loading}
        >
          <FeatureInterests
            selected={interests}
            onPress={(interest) => change((current) => toggleInterest(current, interest))}
            style={styles.control}
          />
        </StepSlide>
      </PagerFrame>
      <TermsOfUseModal ref={terms} />
    </View>
  );
}

/** Five questions, and the person who answers them owns a company. */
export const CreateCompanyScreen = withNamespaces('company')(CreateCompany);

function useCreation(t: BoundLookup<'company'>, wizard: Wizard) {
  const dispatch = useAppDispatch();
  const { busy, write } = useWrite();
  const create = async () => {
    void logFirebaseEvent('ob_crte_cmpny_complete');
    const failure = (error: unknown) => ({
      title: t('creation_error_title'),
      message: t(findRefusal(error) ?? 'common:please_try_again'),
    });
    if (await write(() => dispatch(createCompany(wizard)), { failure })) dropDraft();
  };
  return { create, loading: busy };
}

function useLeaving() {
  const navigation = useAppNavigation();
  const stack = useAppSelector(selectNavigationStack);
  return () => {
    Keyboard.dismiss();
    dropDraft();
    if (navigation.canGoBack()) navigation.goBack();
    else forceGoBack(navigation, stack);
  };
}

/** Nobody owns two companies, and some servers take no others: people are told so before they answer anything. */
function useRefusal(t: BoundLookup<'company'>, { company }: Wizard, leave: () => void) {
  const alert = useAlert();
  const owned = useAppSelector(getUsersCompanies)[company.pin];
  const ownsOther = owned !== undefined && owned.initDate !== company.initDate;
  const [reason, setReason] = useState<TextKey | undefined>(ownsOther ? 'company:owner_cannot_join' : undefined);
  const refuse = useUpdatedRef((text: TextKey) => {
    presentAlert(alert, t('creation_error_title'), t(text), t);
    leave();
  });
  useEffect(() => {
    // Where that cannot be asked, the creation itself is refused.
    isByInvitation().then(
      (isSo) => isSo && setReason((known) => known ?? 'company:by_invitation'),
      () => {},
    );
  }, []);
  useEffect(() => {
    if (reason) refuse.current(reason);
  }, [reason, refuse]);
}

function trackAnswer({ step, company, interests, role, industry }: Wizard): void {
  const events = [
    () => trackAmplitude(AmplitudeEvents.onb_company_name, { value: company.name }),
    () => trackAmplitude(AmplitudeEvents.onb_display_name, { value: company.displayName }),
    () => trackAmplitude(AmplitudeEvents.user_role, { role }),
    () => trackAmplitude(AmplitudeEvents.company_industry, { industry }),
    () => trackAmplitude(AmplitudeEvents.feature_interests, { features: interests }),
  ];
  void events[step]?.();
}

const nameField = {
  autoCorrect: false,
  autoComplete: 'off',
  autoCapitalize: 'words',
  returnKeyType: 'next',
  blurOnSubmit: false,
  containerStyle: { marginTop: spacing('lg'), marginBottom: spacing('xl') },
} as const;

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: colors.white },
  wideScreen: { backgroundColor: colors.bg },
  slides: { flex: 1 },
  control: { marginVertical: spacing('xl') },
  list: { flex: 1 },
});
