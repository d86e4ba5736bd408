import { useEffect, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { IconButton } from '@/components/buttons/IconButton';
import { SvgIds } from '@/components/icons/Icon';
import { MotionView } from '@/components/motion/MotionView';
import { AppTheme, iconSize, spacing } from '@/components/theme';
import { t } from '@/i18n';

export interface MinimizedWindowProps {
  onClose: () => void;
  onExpand: () => void;
  /** Whether the press that just ended moved the window. */
  wasDragged: () => boolean;
}

interface MinimizedVideoControlsProps extends MinimizedWindowProps {
  isPlaying: boolean;
  onPlay: () => void;
  onPause: () => void;
}

const SHOWN_MS = 2000;

/** A tap on the small window pauses it and shows its buttons for a moment; so does the keyboard's focus show them. */
export function MinimizedVideoControls(props: MinimizedVideoControlsProps) {
  const { isPlaying, onPlay, onPause, onClose, onExpand, wasDragged } = props;
  // Counts the reasons to show them, so that each starts the wait anew; 0 while they are hidden.
  const [reveals, setReveals] = useState(0);
  const reveal = () => setReveals((count) => count + 1);
  useEffect(() => {
    const timer = setTimeout(() => setReveals(0), SHOWN_MS);
    return () => clearTimeout(timer);
  }, [reveals]);

  const tap = () => {
    if (wasDragged()) return;
    onPause();
    reveal();
  };
  const button = { onFocus: reveal, size: iconSize('sm'), style: styles.button };
  return (
    <>
      <Pressable accessible={false} tabIndex={-1} onPress={tap} style={StyleSheet.absoluteFill} />
      <MotionView
        pointerEvents={reveals ? 'auto' : 'none'}
        style={[StyleSheet.absoluteFill, AppTheme.alignCenter, styles.options, { opacity: reveals ? 1 : 0 }, fading]}
      >
        <View style={[AppTheme.rowBetween, styles.corners]}>
          <IconButton {...button} icon={SvgIds.close} onPress={onClose} />
          <IconButton {...button} icon={SvgIds.expand} accessibilityLabel={t('common:expand')} onPress={onExpand} />
        </View>
        <IconButton
          {...button}
          icon={isPlaying ? SvgIds.pause : SvgIds.play}
          size={iconSize('xxl')}
          accessibilityLabel={t(isPlaying ? 'common:pause' : 'common:play')}
          onPress={isPlaying ? onPause : onPlay}
        />
      </MotionView>
    </>
  );
}

const fading: object = { transitionProperty: 'opacity', transitionDuration: '200ms' };

const styles = StyleSheet.create({
  options: { backgroundColor: 'rgba(0,0,0,0.5)' },
  corners: { position: 'absolute', top: spacing('sm'), start: spacing('sm'), end: spacing('sm') },
  button: { backgroundColor: 'transparent' },
});
