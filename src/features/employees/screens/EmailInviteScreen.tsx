import { type RouteProp, useNavigation, useRoute } from '@react-navigation/native';
import type { NativeStackNavigationProp } from '@react-navigation/native-stack';
import { useEffect, useRef } from 'react';
import { Platform, View } from 'react-native';
import { AppHeader } from '@/components/screen/AppHeader';
import { CardPage } from '@/components/screen/CardPage';
import { AppTheme } from '@/components/theme';
import { t } from '@/i18n';
import type { Routes } from '@/services/navigation/routes';
import { EmailInvite } from '../invitations/EmailInvite';
import type { LabelSearchHandle } from '../invitations/LabelSearch';

export function EmailInviteScreen() {
  const navigation = useNavigation<NativeStackNavigationProp<Routes>>();
  const { params } = useRoute<RouteProp<Routes, 'email-link'>>();
  const field = useRef<LabelSearchHandle>(null);

  useEffect(() => {
    // In the browser screens do not slide in.
    if (Platform.OS === 'web') field.current?.focus();
    return navigation.addListener('transitionEnd', ({ data }) => !data.closing && field.current?.focus());
  }, [navigation]);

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
