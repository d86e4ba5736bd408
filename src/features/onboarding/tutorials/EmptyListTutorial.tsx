import { StyleSheet, View } from 'react-native';
import { AppButton } from '@/components/buttons/AppButton';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { SvgIds } from '@/components/icons/Icon';
import type { Drawing } from '@/components/icons/types';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, HORIZONTAL_PADDING, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { t } from '@/i18n';
import { useVideo } from '../player/videoContext';

interface EmptyListTutorialProps {
  title: string;
  message: string;
  /** What the list will look like. */
  image: Drawing;
  /** The picture's height over its width. */
  heightRatio: number;
  /** The address of a video; without one there is no button. */
  video?: string;
}

const MAX_WIDTH = 450;

/** Stands in a list that has no rows yet and explains what it is for. */
export function EmptyListTutorial({ title, message, image: Picture, heightRatio, video }: EmptyListTutorialProps) {
  const { startVideo } = useVideo();
  const width = Math.min(useDimensions().width, MAX_WIDTH) - 2 * HORIZONTAL_PADDING;
  return (
    <View style={styles.panel}>
      <Text role="heading" style={[AppTheme.titleExtraLarge, AppTheme.centerText]}>
        {title}
      </Text>
      <Text style={[AppTheme.textMediumMeta, AppTheme.centerText]}>{message}</Text>
      <View aria-hidden style={styles.picture}>
        <Picture width={width} height={width * heightRatio} style={styles.fitting} />
      </View>
      {!!video && (
        <AppButton
          title={t('common:how_it_works')}
          icon={SvgIds.playCircle}
          onPress={() => startVideo({ uri: video })}
          style={[AppTheme.buttonOutline, styles.button]}
        />
      )}
    </View>
  );
}

/** Offers the same video under a list that has rows; nothing without one. */
export function HowItWorksButton({ video }: { video?: string }) {
  const { startVideo } = useVideo();
  if (!video) return null;
  return (
    <ButtonSmall
      lightStyle
      label={t('common:how_it_works')}
      svgId={SvgIds.playCircle}
      onPress={() => startVideo({ uri: video })}
      style={styles.smallButton}
    />
  );
}

const styles = StyleSheet.create({
  panel: {
    width: '100%',
    maxWidth: MAX_WIDTH,
    alignSelf: 'center',
    alignItems: 'center',
    gap: spacing('sm'),
    paddingHorizontal: HORIZONTAL_PADDING,
    paddingVertical: spacing('xl'),
  },
  picture: { maxWidth: '100%', marginTop: spacing('sm'), marginBottom: spacing('lg'), opacity: 0.8 },
  fitting: { maxWidth: '100%' },
  button: { width: 'auto', paddingHorizontal: spacing('xl') },
  smallButton: { alignSelf: 'flex-end', marginTop: spacing('lg'), backgroundColor: colors.white },
});
