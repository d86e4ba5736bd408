/*
 * Shows the animations in two ways: as frames at fixed points of their progress, side by side, and
 * playing. For the frames, one source goes through Frames to a player for each moment. The playing
 * samples are apart from that, with a counter that restarts the checks and a ref that steers the
 * email animation.
 */
import type { AnimationObject } from 'lottie-react-native';
import { useRef, useState } from 'react';
import { View } from 'react-native';
import { AnimatedCheck } from '@/components/animations/AnimatedCheck';
import { CheckAnimationBlue } from '@/components/animations/checkAnimation';
import { CheckConfettiAnimation, ConfettiAnimation } from '@/components/animations/confettiAnimations';
import { EmailLottie, type EmailLottieHandle } from '@/components/animations/EmailLottie';
import { EmailSendingAnimation } from '@/components/animations/emailSendingAnimation';
import { ListLoadingAnimation } from '@/components/animations/listLoadingAnimation';
import { LocationAnimation } from '@/components/animations/locationAnimation';
import { SearchingPin } from '@/components/animations/SearchingPin';
import { LottieIcon } from '@/components/animations/LottieIcon';
import { RefreshAnimation } from '@/components/animations/refreshAnimation';
import { WelcomeAnimation } from '@/components/animations/welcomeAnimation';
import { AnimationPlayer } from '@/components/motion/AnimationPlayer';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { AppTheme, colors, spacing } from '@/components/theme';
import { Row, State } from '../Row';

/**
 * Fractions of the whole animation, not seconds: 0.25 is a quarter of the way through, whatever
 * its length. They are also the keys in Frames, so no two may be equal.
 */
const moments = [0.1, 0.25, 0.4, 0.55, 0.67, 0.8, 0.95];

export default function Animations() {
  return (
    <>
      <Frames title="CheckAnimationBlue" source={CheckAnimationBlue} />
      <Frames title="EmailSendingAnimation" source={EmailSendingAnimation} />
      <Frames title="ListLoadingAnimation" source={ListLoadingAnimation} />
      <Frames title="RefreshAnimation" source={RefreshAnimation} background={colors.highlight} />
      <Frames title="LocationAnimation" source={LocationAnimation} />
      <Frames title="CheckConfettiAnimation" source={CheckConfettiAnimation} />
      <Frames title="ConfettiAnimation" source={ConfettiAnimation} />
      <Frames title="WelcomeAnimation" source={WelcomeAnimation} />
      <Playing />
    </>
  );
}

interface FramesProps {
  title: string;
  source: AnimationObject;
  background?: string;
}

/**
 * The players share one source and differ only in progress. Seven boxes of 130 take 910 before the
 * gaps, so the row wraps on a narrower page.
 */
const Frames = ({ title, source, background }: FramesProps) => (
  <Row title={title} background={background}>
    {moments.map((moment) => (
      <AnimationPlayer key={moment} source={source} progress={moment} style={{ width: 130, height: 130 }} />
    ))}
  </Row>
);

function Playing() {
  // Null until EmailLottie has mounted, hence the optional calls: a press before that does
  // nothing.
  const email = useRef<EmailLottieHandle>(null);
  // The key of the view around both checks. A press takes it from 0 to 1, so React drops that view
  // with its children and mounts new ones, which begin from the start. With a constant key the
  // checks would merely render again.
  const [round, setRound] = useState(0);
  return (
    <Row title="Playing">
      <State name="AnimatedCheck">
        <View key={round} style={[AppTheme.row, { gap: spacing('sm') }]}>
          <AnimatedCheck size={60} />
          <View style={{ backgroundColor: colors.highlight }}>
            <AnimatedCheck size={60} color="white" />
          </View>
        </View>
        <ButtonSmall label="Again" lightStyle onPress={() => setRound(round + 1)} />
      </State>
      <State name="LottieIcon">
        <LottieIcon autoPlay speed={1.6} style={{ width: 100, height: 100 }} />
      </State>
      <State name="SearchingPin">
        <SearchingPin style={{ width: 100, height: 100 }} />
      </State>
      <State name="EmailLottie" width={300}>
        <EmailLottie ref={email} size={225} />
        <View style={[AppTheme.row, { gap: spacing('sm') }]}>
          <ButtonSmall label="Loading" lightStyle onPress={() => email.current?.playLoading()} />
          <ButtonSmall label="Success" lightStyle onPress={() => email.current?.playSuccess()} />
          <ButtonSmall label="Reset" lightStyle onPress={() => email.current?.reset()} />
        </View>
      </State>
    </Row>
  );
}
