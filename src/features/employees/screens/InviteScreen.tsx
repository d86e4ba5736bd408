import { type RouteProp, useRoute } from '@react-navigation/native';
import { useEffect, useRef, useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AppButton } from '@/components/buttons/AppButton';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { KeyboardScrollView } from '@/components/keyboard/KeyboardScrollView';
import { AppHeader } from '@/components/screen/AppHeader';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing, WEB_LAYOUT_PARENT_WIDTH } from '@/components/theme';
import { isRTL } from '@/components/theme/direction';
import { useDimensions } from '@/components/theme/useDimensions';
import { loadCompanyInviteLink } from '@/features/account';
import { t } from '@/i18n';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import type { Routes } from '@/services/navigation/routes';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { EmailInvite } from '../invitations/EmailInvite';
import { InviteLinkCode } from '../invitations/InviteLinkCode';
import type { LabelSearchHandle } from '../invitations/LabelSearch';
import { ShareLinkButton } from '../invitations/ShareLinkButton';

/** Brings people into the company, by a link or by e-mail. The wide layout shows both side by side. */
export function InviteScreen() {
  const dispatch = useAppDispatch();
  const navigation = useAppNavigation();
  const placement = useRoute<RouteProp<Routes, 'link-employee'>>().params?.placement;
  const { webLayout } = useDimensions();
  const { bottom } = useSafeAreaInsets();
  const inviteLink = useAppSelector((state) => state.companyInvites.inviteLink);
  const emailField = useRef<LabelSearchHandle>(null);
  // Stays when a tablet is turned, with the addresses in it.
  const [withEmail, setWithEmail] = useState(webLayout);
  if (webLayout && !withEmail) setWithEmail(true);

  useEffect(() => {
    dispatch(loadCompanyInviteLink()).catch(() => {});
    void trackAmplitude(AmplitudeEvents.invite_screen_view);
  }, [dispatch]);

  const paddingTop = webLayout ? 2 * spacing('xl') : spacing('xl');
  return (
    <View style={webLayout ? AppTheme.screenContainer : AppTheme.container}>
      <AppHeader />
      <KeyboardScrollView contentContainerStyle={{ paddingTop, paddingBottom: bottom + spacing('xl') }}>
        <View style={webLayout && styles.cards}>
          <View style={[styles.link, webLayout && [AppTheme.card, styles.linkCard]]}>
            <View style={AppTheme.alignCenter}>
              <Icon svgId={SvgIds.sendInvite} size={45} tint={colors.highlight} style={isRTL && styles.mirrored} />
              <Text role="heading" style={[AppTheme.titleJumbo, styles.title]}>
                {t('invite:header_text')}
              </Text>
            </View>
            <View style={styles.buttons}>
              <AppButton
                highlighted={!webLayout}
                icon={SvgIds.mail}
                title={t('invite:email')}
                onPress={() =>
                  withEmail ? emailField.current?.focus() : navigation.navigate('email-link', { placement })
                }
              />
              <ShareLinkButton highlighted={!webLayout} placement={placement} />
            </View>
            {inviteLink && <InviteLinkCode inviteLink={inviteLink} />}
          </View>
          {withEmail && (
            <View style={webLayout && [AppTheme.card, styles.emailCard]}>
              <EmailInvite
                disableNavigation
                fieldRef={emailField}
                placement={placement}
                onViewPendingEmailInvites={() => navigation.navigate('pending-invites')}
              />
            </View>
          )}
        </View>
      </KeyboardScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  cards: {
    flexDirection: 'row',
    alignSelf: 'center',
    width: '100%',
    maxWidth: WEB_LAYOUT_PARENT_WIDTH,
    gap: spacing('xl'),
    paddingHorizontal: spacing('xl'),
  },
  link: { alignItems: 'center', gap: spacing('xl'), padding: spacing('lg') },
  linkCard: { flex: 1, justifyContent: 'center', paddingVertical: spacing('xxl') },
  emailCard: { flex: 1, alignSelf: 'flex-start', overflow: 'hidden' },
  title: { marginTop: spacing('sm'), textAlign: 'center' },
  buttons: { width: '100%', maxWidth: Platform.OS === 'web' ? 300 : 400, gap: spacing('md') },
  mirrored: { transform: [{ scaleX: -1 }] },
});
