import { memo, type ReactNode } from 'react';
import {
  type ColorValue,
  Platform,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import type { EdgeInsets } from 'react-native-safe-area-context';
import { Z_INDEX } from '@/domain/constants';
import { onInk } from '../theme/surface';
import { Text } from '../text/Text';
import { AppTheme, getHeaderHeight, HORIZONTAL_PADDING, spacing } from '../theme';
import { useDimensions } from '../theme/useDimensions';

type Slot = ReactNode | (() => ReactNode);
type RenderTitle = (title: { children: string; tintColor?: ColorValue }) => ReactNode;

export interface AppHeaderLayoutProps {
  headerLeft?: Slot;
  headerRight?: Slot;
  /** Shown in place of `title`; a function draws the whole title. */
  headerTitle?: ReactNode | RenderTitle;
  title?: string;
  /** Handed to a title function. */
  headerTint?: ColorValue;
  insets?: EdgeInsets;
  ignoreInsets?: boolean;
  /** Lies over the top of the screen. */
  transparent?: boolean;
  hideShadow?: boolean;
  style?: StyleProp<ViewStyle>;
  innerStyle?: StyleProp<ViewStyle>;
  titleStyle?: StyleProp<TextStyle>;
}

/** The bar at the top of a screen: something to go back with, a title, and actions. */
export const AppHeaderLayout = memo(function AppHeaderLayout(props: AppHeaderLayoutProps) {
  const { headerLeft, headerRight, headerTitle, title = '', insets, ignoreInsets, transparent = false } = props;
  const { webLayout } = useDimensions();
  // In line with what stands below.
  const edge = webLayout ? spacing('xl') : HORIZONTAL_PADDING;
  const top = ignoreInsets ? 0 : (insets?.top ?? 0);
  const left = draw(headerLeft);
  const titleEdge = left ? edge + BACK_SPACE : edge;
  const hasTitle = typeof headerTitle === 'function' || !!headerTitle || !!title;
  return (
    <View
      pointerEvents="box-none"
      {...(!transparent && onInk)}
      style={[
        AppTheme.header,
        styles.bar,
        { height: top + getHeaderHeight(), paddingTop: top },
        transparent ? styles.transparent : !props.hideShadow && AppTheme.shadowBelow,
        props.style,
      ]}
    >
      <View pointerEvents="box-none" style={[styles.row, props.innerStyle]}>
        <View pointerEvents="box-none" style={[styles.slot, { paddingStart: edge }]}>
          {left}
        </View>
        {hasTitle && (
          <View pointerEvents="box-none" style={[styles.title, { start: titleEdge, end: titleEdge }]}>
            <View
              pointerEvents="box-none"
              style={[styles.titleBox, (isIOS || !!props.headerRight) && styles.besideActions]}
            >
              <Title {...props} title={title} />
            </View>
          </View>
        )}
        <View pointerEvents="box-none" style={[styles.slot, styles.right, { paddingEnd: edge }]}>
          {draw(headerRight)}
        </View>
      </View>
    </View>
  );
});

const draw = (slot: Slot): ReactNode => (typeof slot === 'function' ? slot() : slot);

function Title({ headerTitle, title = '', headerTint, titleStyle }: AppHeaderLayoutProps) {
  if (typeof headerTitle === 'function') return headerTitle({ children: title, tintColor: headerTint });
  return (
    <Text
      role="heading"
      numberOfLines={1}
      allowFontScaling={false}
      style={[AppTheme.textHeader, isIOS && AppTheme.centerText, titleStyle]}
    >
      {headerTitle || title}
    </Text>
  );
}

const isIOS = Platform.OS === 'ios';
/** What the arrow of the way back takes, and a gap. */
const BACK_SPACE = 36;

const styles = StyleSheet.create({
  bar: { width: '100%', alignItems: 'flex-end', paddingHorizontal: 0, zIndex: Z_INDEX.header },
  transparent: { position: 'absolute', top: 0, start: 0, end: 0, backgroundColor: 'transparent' },
  row: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    height: getHeaderHeight(),
  },
  // Equal shares keep a centred title in the middle.
  slot: { flexGrow: isIOS ? 1 : 0, flexBasis: isIOS ? 0 : 'auto', flexDirection: 'row', alignItems: 'center' },
  right: { justifyContent: 'flex-end' },
  title: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: isIOS ? 'center' : 'flex-start',
  },
  titleBox: { flexShrink: 1 },
  besideActions: { maxWidth: '60%' },
});
