import type { CompanyInvite } from '@/domain/records/invitations';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';

/** Goes on to the name under which the person joins. */
export function useInviteAcceptance(): (invite: CompanyInvite) => void {
  const { navigate } = useAppNavigation();
  return ({ pin }) => {
    void logFirebaseEvent('ob_accpt_cmpny_inv');
    navigate('create-company-profile', { companyPin: pin });
  };
}
