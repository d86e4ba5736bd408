import { Platform, StyleSheet, View } from 'react-native';
import { AnimatedCheck } from '@/components/animations/AnimatedCheck';
import { ChoiceSurface } from '../surfaces/ChoiceSurface';
import { Icon } from '../icons/Icon';
import type { OptionsModalOption } from './options';
import { Spinner } from '../feedback/Spinner';
import { surface } from '../theme/surface';
import { Text } from '../text/Text';
import { AppTheme, colors, iconSize, spacing } from '../theme';

export const OPTION_HEIGHT = 48;
export const OPTION_ICON_SIZE = 24;

interface OptionItemProps {
  option: OptionsModalOption;
  onPress?: (option: OptionsModalOption) => void;
  lastItem?: boolean;
  /** The list is one to choose from: the row keeps room for a check. */
  selecting?: boolean;
}

/** One action of an options list. */
export function OptionItem({ option, onPress, lastItem = false, selecting = false }: OptionItemProps) {
  const { text, description, icon, destructive = false, disabled = false } = option;
  const iconTint = destructive ? colors.red : disabled ? colors.empty : colors.text;
  const color = disabled ? colors.empty : destructive ? colors.red : colors.text;
  return (
    <ChoiceSurface
      {...surface({ focus: 'inside' })}
      role="menuitem"
      {...(selecting && choiceRole)}
      aria-checked={selecting ? option.selected === true : undefined}
      aria-busy={option.loading}
      disabled={disabled}
      onPress={() => onPress?.(option)}
      hoverStyle={styles.touched}
      pressedStyle={styles.touched}
      style={styles.item}
    >
      {option.renderIcon?.() ??
        (icon && (
          <View style={styles.icon}>
            <Icon svgId={icon} size={option.iconSize ?? OPTION_ICON_SIZE} tint={iconTint} />
          </View>
        ))}
      <View style={[styles.line, !lastItem && AppTheme.borderLightBottom]}>
        <View style={styles.texts}>
          <Text numberOfLines={1} style={[AppTheme.textMedium, styles.label, { color }]}>
            {text}
          </Text>
          {!!description && <Text style={AppTheme.textSmallMeta}>{description}</Text>}
        </View>
        <End option={option} selecting={selecting} />
      </View>
    </ChoiceSurface>
  );
}

/** The toolkit's types lack the one that the page knows. */
const choiceRole: object = { role: Platform.OS === 'web' ? 'menuitemradio' : 'radio' };

function End({ option, selecting }: { option: OptionsModalOption; selecting: boolean }) {
  if (option.loading) return <Spinner style={styles.end} />;
  if (option.selected) return <AnimatedCheck style={styles.end} />;
  return selecting && <View style={[styles.end, styles.space]} />;
}

const styles = StyleSheet.create({
  item: {
    flexDirection: 'row',
    alignItems: 'center',
    height: OPTION_HEIGHT,
    paddingHorizontal: spacing('lg'),
  },
  touched: { backgroundColor: colors.highlightFaded },
  icon: {
    width: OPTION_ICON_SIZE,
    height: OPTION_ICON_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    marginEnd: spacing('md'),
  },
  line: { flex: 1, height: '100%', flexDirection: 'row', alignItems: 'center' },
  // A description goes below a text that leaves it no room.
  texts: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: spacing('sm') },
  label: { flexGrow: 1, flexShrink: 1 },
  end: { marginStart: spacing('sm') },
  space: { width: iconSize('lg'), height: iconSize('lg') },
});
