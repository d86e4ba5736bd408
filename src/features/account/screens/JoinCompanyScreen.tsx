import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AppHeader } from '@/components/screen/AppHeader';
import { ScrollView } from '@/components/scrolling/ScrollView';
import { AppTheme, MAX_CENTER_MODAL_WIDTH, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import type { BoundLookup } from '@/i18n';
import { withNamespaces } from '@/i18n/withNamespaces';
import { useAppSelector } from '@/store/hooks';
import { NoInvitations } from '../companies/NoInvitations';
import { useInviteAcceptance } from '../companies/useInviteAcceptance';
import { useNotificationsPrompt } from '../companies/useNotificationsPrompt';
import { UsersCompaniesList } from '../companies/UsersCompaniesList';

function JoinCompany({ t }: { t: BoundLookup<'company'> }) {
  const { webLayout } = useDimensions();
  const { bottom } = useSafeAreaInsets();
  const companyInvites = useAppSelector((state) => state.companyInvites.companyInvites);
  const acceptInvite = useInviteAcceptance();
  useNotificationsPrompt();
  return (
    <View style={AppTheme.screenContainer}>
      <AppHeader title={t('common:join_company')} />
      <ScrollView contentContainerStyle={{ paddingBottom: bottom + spacing('xl') }}>
        <View style={webLayout && [AppTheme.card, styles.card]}>
          <UsersCompaniesList
            t={t}
            companyInvites={companyInvites}
            acceptCompanyInvite={acceptInvite}
            renderEmptyList={() => <NoInvitations t={t} />}
          />
        </View>
      </ScrollView>
    </View>
  );
}

/** The companies that have invited the person's address, or how to get invited. */
export const JoinCompanyScreen = withNamespaces('company')(JoinCompany);

const styles = StyleSheet.create({
  card: {
    width: '100%',
    maxWidth: MAX_CENTER_MODAL_WIDTH,
    alignSelf: 'center',
    marginTop: spacing('xxl'),
    overflow: 'hidden',
  },
});
