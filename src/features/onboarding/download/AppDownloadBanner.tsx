/*
 * Slides a banner open in a narrow browser window, one second after mounting, if
 * `claimBannerShowing` grants it. The effect claims the showing at once, and the timer then passes
 * the answer to the state. A press on the banner closes it and opens the download dialog, while
 * the cross only closes it. After that it stays closed until the effect runs again.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { IconButton } from '@/components/buttons/IconButton';
import { useSheet } from '@/components/hooks/useSheet';
import { AppIconSvg } from '@/components/icons/brand';
import { SvgIds } from '@/components/icons/Icon';
import { MotionView } from '@/components/motion/MotionView';
import { PressSurface } from '@/components/surfaces/PressSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, DESKTOP_LAYOUT_MIN_WIDTH, iconSize, spacing } from '@/components/theme';
import { t } from '@/i18n';
import { useTranslationsReady } from '@/i18n/withNamespaces';
import { AppDownloadModal } from './AppDownloadModal';
import { claimBannerShowing } from './bannerCount';

/**
 * Shared by the banner and its opened clip. It is a fixed number because a CSS transition needs a
 * definite height to run to.
 */
const HEIGHT = 85;
const OPEN_DELAY = 1000;

/** Offers the phone app above the screens of a narrow browser window, on its first few page loads. */
export function AppDownloadBanner({ limitTimesShown = 3 }: { limitTimesShown?: number }) {
  const [isOpen, setOpen] = useState(false);
  const hasTexts = useTranslationsReady();
  const dialog = useSheet();
  useEffect(() => {
    // Read only when the effect runs: a window that is resized later neither gains nor loses the
    // banner. A wide window returns before the claim and uses up no showing.
    if (window.outerWidth >= DESKTOP_LAYOUT_MIN_WIDTH) return undefined;
    // Counted before the delay, so a page left within that second has still used up a showing.
    const isDue = claimBannerShowing(limitTimesShown);
    // The promise gives a boolean, which goes straight into the state: a refused claim leaves the
    // banner closed.
    const timer = setTimeout(() => void isDue.then(setOpen), OPEN_DELAY);
    return () => clearTimeout(timer);
  }, [limitTimesShown]);

  // Must stay below the hooks. The effect runs even while the texts are missing, so the delay is
  // not prolonged by their loading.
  if (!hasTexts) return null;

  const download = () => {
    setOpen(false);
    dialog.open();
  };
  // The dialog is a sibling of the clip, so hiding the banner does not hide the dialog it has
  // opened.
  return (
    <>
      <MotionView style={[styles.clip, isOpen ? opened : closed]}>
        <PressSurface onPress={download} style={[AppTheme.row, styles.banner]}>
          <AppIconSvg size={40} style={styles.icon} />
          <View style={AppTheme.flex}>
            <Text style={AppTheme.textWhite}>{t('common:for_a_better_experience')}</Text>
            <Text style={AppTheme.titleLargeWhite}>{t('download:cta')}</Text>
          </View>
        </PressSurface>
        <IconButton icon={SvgIds.close} size={iconSize('sm')} onPress={() => setOpen(false)} style={styles.close} />
      </MotionView>
      <AppDownloadModal {...dialog.modal} />
    </>
  );
}

// Hidden once it has closed, so that the keyboard passes it.
const sliding = { transitionProperty: 'height, visibility', transitionTimingFunction: 'ease-out' };
const opened: object = { ...sliding, height: HEIGHT, transitionDuration: '300ms' };
/**
 * `visibility` is among the transitioned properties, so it turns to hidden only at the end of the
 * 150 ms. Without that the banner would vanish before it had slid shut.
 */
const closed: object = { ...sliding, height: 0, visibility: 'hidden', transitionDuration: '150ms' };

const styles = StyleSheet.create({
  clip: { overflow: 'hidden' },
  banner: {
    height: HEIGHT,
    gap: spacing('md'),
    paddingStart: spacing('lg'),
    paddingEnd: spacing('xxl'),
    backgroundColor: colors.highlight,
  },
  icon: { borderWidth: 1, borderColor: colors.secondaryUnderlay },
  close: { position: 'absolute', top: spacing('sm'), end: spacing('sm'), backgroundColor: 'transparent' },
});
