import { type StyleProp, StyleSheet, View, type ViewProps, type ViewStyle } from 'react-native';

interface Frame {
  opacity?: number;
  transform?: readonly object[];
}

interface Motion {
  animationName?: Readonly<Record<string, Frame>>;
  /** Milliseconds. */
  animationDuration?: number;
}

type Props = Omit<ViewProps, 'style'> & { style?: StyleProp<ViewStyle | Motion> };

/** The browser moves it: the first pages do without the library that does so on phones. */
export function MotionView({ style, ...props }: Props) {
  const { animationName, animationDuration, ...look }: ViewStyle & Motion = StyleSheet.flatten(style) ?? {};
  const duration: object | undefined = animationName && { animationDuration: `${animationDuration}ms` };
  return <View {...props} style={[animationName && getRule(animationName), look, duration]} />;
}

const rules = new WeakMap<object, object>();

/** Key frames only work as a rule of the style sheet, which is written once for each set of them. */
function getRule(frames: Readonly<Record<string, Frame>>): object {
  const written = rules.get(frames);
  if (written) return written;
  const animationKeyframes = Object.fromEntries(Object.entries(frames).map(([at, frame]) => [at, toCss(frame)]));
  const style: object = { animationKeyframes };
  const { rule } = StyleSheet.create({ rule: style });
  rules.set(frames, rule);
  return rule;
}

const toCss = ({ transform = [], ...frame }: Frame): object => {
  const steps = transform.flatMap((step) =>
    Object.entries(step).map(
      ([name, value]) => `${name}(${value}${typeof value === 'number' && name.startsWith('translate') ? 'px' : ''})`,
    ),
  );
  return steps.length > 0 ? { ...frame, transform: steps.join(' ') } : frame;
};
