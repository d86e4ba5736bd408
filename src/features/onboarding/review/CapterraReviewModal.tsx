import { useIsFocused } from '@react-navigation/native';
import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { GiftCardIllustration } from '@/components/icons/illustrations/onboarding';
import { amber } from '@/components/icons/illustrations/palette';
import { AppButton } from '@/components/buttons/AppButton';
import { ModalCloseButton } from '@/components/buttons/IconButton';
import { AppCenterModal } from '@/components/dialogs/AppCenterModal';
import { OvantoLogoText } from '@/components/icons/brand';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { constructWebUrl } from '@/domain/platform/links';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { settings } from '@/settings';
import { useAppSelector } from '@/store/hooks';
import { getActiveUser } from '@/store/selectors';
import { isReviewDue, markReviewSeen } from '../operations/reviewRequest';

const SHOW_DELAY = 500;
const TITLE = 'Review us and receive a gift card.';
const [, GOLD] = amber(0, 0, 0, 0).colors;

/** Invites an admin to write a review: once for each user and device, and only if a page and a gift are set. */
export function CapterraReviewModal() {
  const navigation = useAppNavigation();
  const [visible, close] = useReviewRequest();
  const review = () => {
    close();
    if (Platform.OS === 'web') window.open(constructWebUrl(settings.REVIEW_URL), '_blank', 'noopener,noreferrer');
    else setTimeout(() => navigation.navigate('web-fallback', { uri: settings.REVIEW_URL }), 1);
  };
  return (
    <AppCenterModal visible={visible} label={TITLE} onRequestClose={close} containerStyle={styles.dialog}>
      <Offer />
      <View style={styles.request}>
        <Text role="heading" style={[AppTheme.titleLarge, AppTheme.centerText]}>
          {TITLE}
        </Text>
        <Text style={[AppTheme.textMeta, AppTheme.centerText]}>
          As a valued user, we would love for you to provide your feedback on your experience on Ovanto.
        </Text>
        <AppButton highlighted title="Write a Review" onPress={review} style={styles.button} />
      </View>
      <ModalCloseButton darkStyle onPress={close} style={styles.close} />
    </AppCenterModal>
  );
}

function useReviewRequest() {
  // The planner also lies under a screen that was opened by its address.
  const isFocused = useIsFocused();
  // A developer who views the app as somebody must not use up that person's one invitation.
  const isOwnView = useAppSelector(
    (state) => !state.activeUser.isViewingAsUserId && !state.company.isViewingAsCompanyOwner,
  );
  const activeId = useAppSelector((state) => getActiveUser(state).id);
  const userId = isFocused && isOwnView ? activeId : undefined;
  const [visible, setVisible] = useState(false);
  useEffect(() => {
    if (!userId || !settings.REVIEW_URL || !settings.REVIEW_GIFT) return undefined;
    let isWanted = true;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const decide = async () => {
      if (!(await isReviewDue(userId)) || !isWanted) return;
      timer = setTimeout(() => setVisible(true), SHOW_DELAY);
      await markReviewSeen(userId);
    };
    // The next mount tries again.
    decide().catch(() => {});
    return () => {
      isWanted = false;
      clearTimeout(timer);
    };
  }, [userId]);
  return [visible, () => setVisible(false)] as const;
}

function Offer() {
  const { webLayout } = useDimensions();
  const line = [AppTheme.textMediumWhite, AppTheme.centerText];
  return (
    <LinearGradient
      colors={[colors.secondary, colors.darkGrey]}
      start={{ x: 0, y: 0 }}
      end={webLayout ? { x: 1, y: 0 } : { x: 0, y: 1 }}
      style={[styles.offer, webLayout && styles.wideOffer]}
    >
      <View style={styles.column}>
        <Text style={[AppTheme.titleExtraLargeWhite, AppTheme.centerText]}>Love Ovanto?</Text>
        <Text style={line}>Receive a</Text>
        <Text style={[AppTheme.titleJumbo, AppTheme.centerText, styles.amount]}>{settings.REVIEW_GIFT}</Text>
        <Text style={line}>gift card</Text>
        <Text style={line}>When you leave a review on Capterra</Text>
      </View>
      {!webLayout && <View style={styles.rule} />}
      <View style={[styles.column, styles.picture]}>
        <GiftCardIllustration width={200} height={webLayout ? 75 : 55} />
        <Stars size={webLayout ? 29 : 20} />
        <OvantoLogoText size={webLayout ? 15 : 12} color={colors.white} />
      </View>
    </LinearGradient>
  );
}

const Stars = ({ size }: { size: number }) => (
  <View style={[AppTheme.row, styles.stars]}>
    {[1, 2, 3, 4, 5].map((star) => (
      <Icon key={star} svgId={SvgIds.starFilled} size={size} tint={GOLD} />
    ))}
  </View>
);

const styles = StyleSheet.create({
  dialog: { maxWidth: 800 },
  offer: { alignItems: 'center', gap: spacing('lg'), padding: spacing('xl'), backgroundColor: colors.secondary },
  wideOffer: { flexDirection: 'row', justifyContent: 'space-evenly', paddingVertical: spacing('xxl') },
  column: { alignItems: 'center', gap: spacing('xs') },
  amount: { fontSize: 60, lineHeight: 64, color: GOLD },
  rule: { alignSelf: 'stretch', height: StyleSheet.hairlineWidth, opacity: 0.5, backgroundColor: colors.white },
  picture: { gap: spacing('md') },
  stars: { gap: 3 },
  request: { alignItems: 'center', gap: spacing('sm'), padding: spacing('xl') },
  button: { marginTop: spacing('md') },
  close: { position: 'absolute', top: spacing('lg'), end: spacing('lg') },
});
