import { NavigationContext } from '@react-navigation/native';
import { memo, type Ref, use, useCallback, useEffect, useImperativeHandle, useRef, useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import Animated, { Easing, type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { ACTION_BUTTON_ICON_SIZE, ActionButton, actionButtonStyle, useGuardedPress } from './ActionButton';
import { ActionButtonContainerContext } from './ActionButtonContainerContext';
import { useEndOfDoubleTap } from '../dialogs/doubleTaps';
import { useBackCloses } from '../dialogs/useBackCloses';
import { useTimingTransition } from '../motion/animations';
import { optionPlace } from './floatingButtons';
import { useUpdatedRef } from '../hooks/hooks';
import { SvgIcon, SvgIds, type SvgId } from '../icons/Icon';
import { iconLabel } from '../icons/iconLabels';
import { ChoiceSurface } from '../surfaces/ChoiceSurface';
import { PressSurface } from '../surfaces/PressSurface';
import { Text } from '../text/Text';
import { ACTION_BUTTON_SIZE, AppTheme, colors, iconSize, spacing } from '../theme';
import { useDimensions } from '../theme/useDimensions';

export interface ActionOption {
  /** Unique among the options. */
  value: string;
  text: string;
  icon: SvgId;
}

interface ActionOptionsButtonProps {
  /** The first one stands nearest to the button. */
  options: readonly ActionOption[];
  onOptionPress: (value: string) => void;
  /** A single option stays a circle too: something more important stands beside it. */
  isCompact?: boolean;
  ref?: Ref<View>;
}

const EXPANSION = { duration: 200, easing: Easing.out(Easing.sin) };

/** A floating button that opens a column of labelled options. A single option is a button of its own. */
export function ActionOptionsButton({ options, onOptionPress, isCompact, ref }: ActionOptionsButtonProps) {
  const [only, second] = options;
  if (!only || second) return <OptionsMenu ref={ref} options={options} onOptionPress={onOptionPress} />;
  const look = isCompact ? { accessibilityLabel: only.text } : { svgId: only.icon, title: only.text };
  return <ActionButton ref={ref} {...look} onPress={() => onOptionPress(only.value)} />;
}

function OptionsMenu({ options, onOptionPress, ref }: ActionOptionsButtonProps) {
  const [isExpanded, setExpanded] = useState(false);
  const { webLayout } = useDimensions();
  const expansion = useTimingTransition(isExpanded, EXPANSION);
  const collapse = useCallback(() => setExpanded(false), []);

  const { showUnderlay, hideUnderlay, listenToUnderlayPress } = use(ActionButtonContainerContext);
  useEffect(() => listenToUnderlayPress(collapse), [listenToUnderlayPress, collapse]);
  useEffect(() => {
    if (isExpanded) showUnderlay();
    else hideUnderlay();
  }, [isExpanded, showUnderlay, hideUnderlay]);
  const navigation = use(NavigationContext);
  useEffect(() => navigation?.addListener('blur', collapse), [navigation, collapse]);
  useBackCloses(isExpanded, collapse);
  useEndOfDoubleTap(isExpanded);

  const latest = useUpdatedRef({ onOptionPress });
  const toggle = useCallback(() => setExpanded((current) => !current), []);
  const choose = useCallback(
    (value: string) => {
      latest.current.onOptionPress(value);
      setExpanded(false);
    },
    [latest],
  );
  const main = useRef<View>(null);
  useImperativeHandle<View | null, View | null>(ref, () => main.current, []);
  const onKeyDown = ({ key }: KeyboardEvent) => {
    if (key !== 'Escape' || !isExpanded) return;
    collapse();
    main.current?.focus();
  };
  const keys: object = Platform.OS === 'web' ? { onKeyDown } : {};
  return (
    <View {...keys}>
      <MainButton ref={main} expansion={expansion} isExpanded={isExpanded} onPress={toggle} />
      <View
        pointerEvents={isExpanded ? 'box-none' : 'none'}
        aria-hidden={!isExpanded}
        role="menu"
        style={[styles.options, { top: -options.length * STEP }, webLayout ? styles.wideLayer : styles.layer]}
      >
        {options.map((option, index) => (
          <OptionPill
            key={option.value}
            {...option}
            index={index}
            expansion={expansion}
            isReachable={isExpanded}
            onPress={choose}
          />
        ))}
      </View>
    </View>
  );
}

interface MainButtonProps {
  ref: Ref<View>;
  expansion: SharedValue<number>;
  isExpanded: boolean;
  onPress: () => void;
}

const MainButton = memo(function MainButton({ ref, expansion, isExpanded, onPress }: MainButtonProps) {
  const press = useGuardedPress(onPress);
  const plus = useAnimatedStyle(() => ({
    opacity: 1 - expansion.get(),
    transform: [{ rotate: `${180 * expansion.get()}deg` }],
  }));
  const close = useAnimatedStyle(() => ({
    opacity: expansion.get(),
    transform: [{ rotate: `${180 + 180 * expansion.get()}deg` }],
  }));
  return (
    <PressSurface
      ref={ref}
      accessibilityLabel={iconLabel(isExpanded ? SvgIds.close : SvgIds.plus)}
      aria-expanded={isExpanded}
      onPress={press}
      hoverStyle={AppTheme.shadowDark}
      pressedStyle={styles.pressed}
      style={[actionButtonStyle, styles.main]}
    >
      <Animated.View style={[styles.icon, plus]}>
        <SvgIcon id={SvgIds.plus} size={ACTION_BUTTON_ICON_SIZE} tint={colors.white} />
      </Animated.View>
      <Animated.View style={[styles.icon, close]}>
        <SvgIcon id={SvgIds.close} size={ACTION_BUTTON_ICON_SIZE} tint={colors.white} />
      </Animated.View>
    </PressSurface>
  );
});

interface OptionPillProps extends ActionOption {
  index: number;
  expansion: SharedValue<number>;
  isReachable: boolean;
  onPress: (value: string) => void;
}

const STEP = ACTION_BUTTON_SIZE + spacing('lg');
const WIDEST = 250;

const OptionPill = memo(function OptionPill(props: OptionPillProps) {
  const { value, text, icon, index, expansion, isReachable, onPress } = props;
  const { webLayout } = useDimensions();
  const place = useAnimatedStyle(() => {
    const { opacity, translateY } = optionPlace(expansion.get(), index, STEP);
    return { opacity, transform: [{ translateY }] };
  });
  return (
    <Animated.View style={[styles.place, webLayout ? styles.atStart : styles.atEnd, place]}>
      <ChoiceSurface
        role="menuitem"
        tabIndex={isReachable ? 0 : -1}
        onPress={() => onPress(value)}
        pressedStyle={styles.touched}
        style={[AppTheme.shadowLight, styles.pill, webLayout && styles.reversed]}
      >
        <Text numberOfLines={1} allowFontScaling={false} selectable={false} style={AppTheme.titleMedium}>
          {text}
        </Text>
        <SvgIcon id={icon} size={iconSize('lg')} tint={colors.highlight} />
      </ChoiceSurface>
    </Animated.View>
  );
});

const styles = StyleSheet.create({
  // Over the options that come out from behind it.
  main: { zIndex: 1 },
  pressed: { opacity: 0.8 },
  icon: { position: 'absolute' },
  // Has room for all options: phones would cut their texts, and Android passes over presses outside.
  options: { position: 'absolute', bottom: 0 },
  layer: { start: -WIDEST, end: 0 },
  wideLayer: { start: 0, end: -WIDEST },
  place: { position: 'absolute', bottom: 0 },
  atStart: { start: 0 },
  atEnd: { end: 0 },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing('sm'),
    height: ACTION_BUTTON_SIZE,
    paddingHorizontal: spacing('lg'),
    borderRadius: ACTION_BUTTON_SIZE / 2,
    backgroundColor: colors.white,
  },
  reversed: { flexDirection: 'row-reverse' },
  touched: { backgroundColor: colors.highlightFaded },
});
