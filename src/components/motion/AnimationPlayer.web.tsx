import type { AnimationItem } from 'lottie-web';
import { useEffect, useImperativeHandle, useRef } from 'react';
import { View } from 'react-native';
import { type SharedValue, useAnimatedReaction } from 'react-native-reanimated';
import type { AnimationPlayerProps } from './animationPlayerProps';
import { useReducedMotion } from './useReducedMotion';

/** Fetched with the first animation: the start of the app does not wait for it. Offline, the box stays empty. */
const loadPlayer = () => import('lottie-web/build/player/lottie_light').catch(() => undefined);

/** Plays Lottie data. Who wants less motion sees how it ends. */
export function AnimationPlayer(props: AnimationPlayerProps) {
  const { source, autoPlay = false, loop = false, speed = 1, resizeMode, style, ref } = props;
  const { progress } = props;
  const box = useRef<View>(null);
  const player = useRef<AnimationItem>(undefined);
  const playing = useRef(autoPlay);
  const isStill = useReducedMotion();
  const play = () => {
    if (player.current && isStill) show(player.current, 1);
    else player.current?.goToAndPlay(0, true);
  };

  useEffect(() => {
    let mounted = true;
    void loadPlayer().then((lottie) => {
      if (!lottie || !mounted || !(box.current instanceof Element)) return;
      player.current = lottie.default.loadAnimation({
        container: box.current,
        renderer: 'svg',
        loop,
        autoplay: false,
        // The player writes into its data, where no part may stand twice.
        animationData: JSON.parse(JSON.stringify(source)),
        rendererSettings: { preserveAspectRatio: resizeMode === 'cover' ? 'xMidYMid slice' : 'xMidYMid meet' },
      });
      player.current.setSpeed(speed);
      if (progress !== undefined) show(player.current, momentOf(progress));
      else if (playing.current) play();
    });
    return () => {
      mounted = false;
      player.current?.destroy();
      player.current = undefined;
    };
    // Speed and progress are handed on below.
    // oxlint-disable-next-line react-hooks/exhaustive-deps
  }, [source, loop]);

  useEffect(() => player.current?.setSpeed(speed), [speed]);
  useAnimatedReaction(
    () => momentOf(progress),
    (moment) => {
      if (player.current && moment !== undefined) show(player.current, moment);
    },
  );

  useImperativeHandle(
    ref,
    () => ({
      play: () => {
        playing.current = true;
        play();
      },
      reset: () => {
        playing.current = false;
        player.current?.goToAndStop(0, true);
      },
    }),
    // It reads nothing that changes.
    // oxlint-disable-next-line react-hooks/exhaustive-deps
    [],
  );
  return <View ref={box} aria-hidden style={style} />;
}

function momentOf(progress: number | SharedValue<number>): number;
function momentOf(progress: AnimationPlayerProps['progress']): number | undefined;
function momentOf(progress: AnimationPlayerProps['progress']) {
  return typeof progress === 'object' ? progress.get() : progress;
}

const show = (player: AnimationItem, progress: number) =>
  player.goToAndStop(progress * (player.getDuration(true) - 1), true);
