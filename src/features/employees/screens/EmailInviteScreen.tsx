import { type RouteProp, useRoute } from '@react-navigation/native';
import { View } from 'react-native';
import { useFocusOnceOpened } from '@/components/hooks/useFocusOnceOpened';
import { AppHeader } from '@/components/screen/AppHeader';
import { CardPage } from '@/components/screen/CardPage';
import { AppTheme } from '@/components/theme';
import { t } from '@/i18n';
import type { Routes } from '@/services/navigation/routes';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { EmailInvite } from '../invitations/EmailInvite';
import type { LabelSearchHandle } from '../invitations/LabelSearch';

export function EmailInviteScreen() {
  const navigation = useAppNavigation();
  const { params } = useRoute<RouteProp<Routes, 'email-link'>>();
  const field = useFocusOnceOpened<LabelSearchHandle>();

  return (
    <View style={AppTheme.container}>
      <AppHeader title={t('invite:email')} />
      <CardPage>
        <EmailInvite
          fieldRef={field}
          placement={params?.placement}
          onViewPendingEmailInvites={() => navigation.navigate('pending-invites')}
        />
      </CardPage>
    </View>
  );
}
