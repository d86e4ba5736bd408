import { type RouteProp, useRoute } from '@react-navigation/native';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { useWrite } from '@/components/dialogs/useWrite';
import { AppButton } from '@/components/buttons/AppButton';
import { useFocusOnceOpened } from '@/components/hooks/useFocusOnceOpened';
import { Avatar } from '@/components/people/Avatar';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { AppTheme, spacing } from '@/components/theme';
import { MAX_EMPLOYEE_NAME_LENGTH } from '@/domain/constants';
import { extractError } from '@/domain/utils/errors';
import type { BoundLookup, TextKey } from '@/i18n';
import { withNamespaces } from '@/i18n/withNamespaces';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { authentication } from '@/services/firebase/auth';
import type { StackRoutes } from '@/services/navigation/routes';
import { askedForProof } from '@/services/server/proofOfAddress';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { ActionTypes } from '@/store/actionTypes';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getActiveUser, getUsersCompanies, getUsersCompaniesLoaded } from '@/store/selectors/getters';
import { JoinPage } from '../companies/JoinPage';
import { acceptCompanyEmailInvite, acceptCompanyInviteLink } from '../operations/companyInvites';
import { verifyEmail } from '../operations/emailLinks';
import { authFailure } from '../security/authFailure';

function CreateCompanyProfile({ t }: { t: BoundLookup<'company'> }) {
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const navigation = useAppNavigation();
  const { companyPin = '', linkId = '' } = useRoute<RouteProp<StackRoutes, 'create-company-profile'>>().params ?? {};
  const knownName = useAppSelector((state) => getActiveUser(state).name);
  const [name, setName] = useState(knownName ?? '');
  const companies = useAppSelector((state) => (getUsersCompaniesLoaded(state) ? getUsersCompanies(state) : undefined));
  const companiesBefore = useRef<typeof companies>(undefined);
  const joining = useWrite();
  const proving = useWrite();
  const field = useFocusOnceOpened();

  const refuse = (title: TextKey, message: TextKey) =>
    alert(
      t(title),
      t(message, { email: authentication().currentUser?.email ?? '' }),
      [{ text: t('common:ok'), onPress: navigation.goBack }],
      { cancelable: false },
    );

  const join = async (ownName: string) => {
    const before = (companiesBefore.current ??= companies);
    const accepted = linkId
      ? acceptCompanyInviteLink({ linkId, name: ownName })
      : dispatch(acceptCompanyEmailInvite({ companyPin, name: ownName }));
    const company = await accepted.catch((error) => {
      // An earlier try has arrived, and only its answer was lost.
      const joined = Object.values(companies ?? {}).find(({ pin }) => !before?.[pin]);
      if (joined && extractError(error) === 'has-joined-company') return joined;
      throw error;
    });
    dispatch({ type: ActionTypes.SET_COMPANY_ACTIVE, companyPin: company.pin, company });
    void trackAmplitude(AmplitudeEvents.join_company, { companyId: company.pin, companyName: company.name });
  };
  const explain = (error: unknown) => {
    const reason = extractError(error);
    const texts = finalFailures.get(reason);
    if (texts) return refuse(...texts);
    const proof = askedForProof(error, 'joining', t('common:create_profile'));
    if (proof) return void mailProof(proof);
    return { title: t('errors:common_title'), message: t('errors:common_message') };
  };
  /** Only whoever reads the mails of an invited address may accept. */
  const mailProof = async ({ title, message }: { title: string; message: string }) => {
    // The link in the mail may lead away from here.
    dispatch({ type: ActionTypes.UPDATE_ACTIVE_USER, update: { name: name.trim() } });
    const email = authentication().currentUser?.email ?? '';
    if (await proving.write(() => verifyEmail(email), { failure: authFailure('errors:verification_failed') })) {
      alert(title, message);
    }
  };
  const handleSubmit = async () => {
    const ownName = name.trim();
    if (!companyPin && !linkId) refuse('errors:common_title', 'errors:common_message');
    else if (!ownName) alert(t('job:incomplete'), t('job:enter_name'));
    else await joining.write(() => join(ownName), { failure: explain });
  };

  return (
    <JoinPage title={t('whats_your_name')} message={t('create_profile_message')}>
      <View style={[AppTheme.row, styles.row]}>
        <Avatar explicitName={name.trim()} size={40} />
        <ModalTextInput
          innerRef={field}
          placeholder={t('your_name')}
          autoCapitalize="words"
          autoComplete="name"
          maxLength={MAX_EMPLOYEE_NAME_LENGTH}
          returnKeyType="go"
          blurOnSubmit={false}
          value={name}
          onChangeText={setName}
          onSubmitEditing={handleSubmit}
          containerStyle={styles.field}
        />
      </View>
      <AppButton
        highlighted
        title={t('common:create_profile')}
        loading={joining.busy || proving.busy}
        onPress={handleSubmit}
        style={styles.button}
      />
    </JoinPage>
  );
}

/** Asks for the name under which the person joins, and accepts the invitation. */
export const CreateCompanyProfileScreen = withNamespaces('company')(CreateCompanyProfile);

/** No other try can help against these. */
const finalFailures = new Map<string, [title: TextKey, message: TextKey]>([
  ['company-not-found', ['errors:company_not_found_title', 'errors:company_not_found_message']],
  ['link-not-found', ['errors:link_not_found_title', 'errors:link_not_found_message']],
  ['link-expired', ['errors:link_expired_title', 'errors:link_expired_message']],
  ['was-dismissed', ['company:already_joined_title', 'company:dismissed']],
  // On a shared phone it may be somebody else who joined.
  ['has-joined-company', ['company:already_joined_title', 'company:already_joined_as']],
]);

const styles = StyleSheet.create({
  row: { gap: spacing('md'), marginTop: spacing('xl') },
  field: { flex: 1, marginTop: 0 },
  button: { marginTop: spacing('xl') },
});
