/*
 * Shows an animation, a text and the two ways on: to create a company or to join one. The text
 * depends on `parting` in the store: if it is set, a heading tells why and when the person left,
 * otherwise the usual welcome appears. Navigation and the footer are left to the caller.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { WelcomeAnimation } from '@/components/animations/welcomeAnimation';
import { AnimationPlayer } from '@/components/motion/AnimationPlayer';
import { AppButton } from '@/components/buttons/AppButton';
import { isRTL } from '@/components/theme/direction';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { ScrollView } from '@/components/scrolling/ScrollView';
import { Text } from '@/components/text/Text';
import {
  AppTheme,
  AUTH_MAX_CONTAINER_WIDTH,
  colors,
  DEVICE_WIDTH,
  HORIZONTAL_PADDING,
  spacing,
} from '@/components/theme';
import { localizedMoment } from '@/domain/dates/localizedDates';
import type { Lookup } from '@/i18n';
import { useAppSelector } from '@/store/hooks';

interface NewUserOnboardingProps {
  t: Lookup;
  createCompany: () => void;
  joinCompany: () => void;
  /**
   * Rendered below the centred column and inside the scroll view, so it scrolls along on small
   * screens.
   */
  renderFooter: () => ReactNode;
}

/** Welcomes somebody who belongs to no company, or to none any more. */
export function NewUserOnboarding({ t, createCompany, joinCompany, renderFooter }: NewUserOnboardingProps) {
  const { top, bottom } = useSafeAreaInsets();
  // Its `reason` is used as a translation key under `company:`, so each reason needs a text there,
  // which may use the date. Without a parting the welcome is shown.
  const parting = useAppSelector(({ usersCompanies }) => usersCompanies.parting);
  return (
    <ScrollView
      style={AppTheme.container}
      contentContainerStyle={[styles.page, { paddingTop: top + spacing('xl'), paddingBottom: bottom + spacing('lg') }]}
    >
      <View style={styles.column}>
        <View style={styles.animation}>
          <AnimationPlayer autoPlay source={WelcomeAnimation} style={styles.player} />
        </View>
        {parting ? (
          <Text role="heading" style={[AppTheme.titleExtraLarge, AppTheme.centerText]}>
            {t(`company:${parting.reason}`, { date: localizedMoment(parting.at).format('ll') })}
          </Text>
        ) : (
          <>
            <Text role="heading" style={[AppTheme.titleJumbo, AppTheme.centerText]}>
              {t('company:start_working_smarter')}
            </Text>
            <Text style={[AppTheme.textMedium, AppTheme.centerText, styles.message]}>
              {t('company:all_set_to_start')}
            </Text>
          </>
        )}
        <AppButton highlighted title={t('company:create')} onPress={createCompany} style={styles.create} />
        <QuietSurface slop="small" onPress={joinCompany} style={styles.join}>
          <Icon svgId={SvgIds.addUsers} size={25} tint={colors.highlight} />
          <Text selectable={false} style={[AppTheme.subtitleMedium, styles.joinText]}>
            {t('company:trying_to_join_your_team')}
          </Text>
          <Icon svgId={SvgIds.arrowRight} size={25} tint={colors.highlight} style={isRTL && styles.mirrored} />
        </QuietSurface>
      </View>
      {renderFooter()}
    </ScrollView>
  );
}

/**
 * The player is a square wider than the screen, up to 500. At a width of 390 it is 468, and from
 * about 417 on the limit holds. It is worked out once, when the module loads.
 */
const side = Math.min(1.2 * DEVICE_WIDTH, 500);

/**
 * The column grows to fill the page, which centres its content and pushes the footer to the
 * bottom; taller content scrolls instead. The animation's frame is smaller than the player: for a
 * side of 468 it is about 309 by 234, so the margins of the drawing take no room in the layout.
 * `flexShrink: 0` keeps the player from being squeezed into that frame. `mirrored` turns the arrow
 * around for languages written from right to left.
 */
const styles = StyleSheet.create({
  page: { flexGrow: 1, alignItems: 'center', paddingHorizontal: HORIZONTAL_PADDING },
  column: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    width: '100%',
    maxWidth: AUTH_MAX_CONTAINER_WIDTH,
    paddingBottom: spacing('xl'),
  },
  animation: {
    alignItems: 'center',
    justifyContent: 'center',
    width: side * 0.66,
    height: side / 2,
    marginBottom: spacing('xl'),
  },
  player: { flexShrink: 0, width: side, height: side },
  message: { marginTop: spacing('sm') },
  create: { marginTop: spacing('xl') },
  join: { flexDirection: 'row', alignItems: 'center', gap: spacing('sm'), marginTop: spacing('xl') },
  joinText: { flexShrink: 1, color: colors.highlight },
  mirrored: { transform: [{ scaleX: -1 }] },
});
