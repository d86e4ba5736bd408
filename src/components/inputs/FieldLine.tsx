import type { ReactNode } from 'react';
import { type ColorValue, Image, type ImageSourcePropType, StyleSheet, View } from 'react-native';
import { FieldLabel } from './FieldLabel';
import { Icon, type SvgId } from '../icons/Icon';
import { Text } from '../text/Text';
import { AppTheme, colors, iconSize, spacing } from '../theme';

export interface FieldLook {
  /** The field's name, which floats above the text once there is text. */
  placeholder?: string;
  error?: boolean;
  errorMessage?: string;
  svgId?: SvgId;
  icon?: ImageSourcePropType;
  /** Stands in for the icon. */
  iconComponent?: ReactNode;
  iconSize?: number;
  iconColor?: ColorValue;
  /** Stands after the text, inside the line. */
  RightComponent?: ReactNode;
}

interface FieldLineProps extends FieldLook {
  hasText: boolean;
  focused?: boolean;
  onErrorPress?: () => void;
  children: ReactNode;
}

/** What all fields have around their text: the icon, the name, the line under it and the error. */
export function FieldLine(props: FieldLineProps) {
  const { placeholder, hasText, focused = false, error = false, errorMessage, RightComponent, children } = props;
  const hasIcon = Boolean(props.svgId ?? props.icon ?? props.iconComponent);
  return (
    <>
      <View style={[styles.line, focused && styles.focused, error && styles.error]}>
        {hasIcon && <LeadingIcon {...props} />}
        <FieldLabel text={placeholder} raised={hasText} start={hasIcon ? ICON_SIZE + spacing('sm') : 0} />
        {children}
        {RightComponent}
      </View>
      {error && !!errorMessage && (
        <Text
          role="alert"
          onPress={props.onErrorPress}
          maxFontSizeMultiplier={1}
          style={[AppTheme.textSmall, styles.message]}
        >
          {errorMessage}
        </Text>
      )}
    </>
  );
}

const ICON_SIZE = iconSize('md');

function LeadingIcon({ svgId, icon, iconComponent, iconSize: size = ICON_SIZE, iconColor, error }: FieldLook) {
  const tint = error ? colors.red : (iconColor ?? colors.highlight);
  return (
    <View style={styles.icon}>
      {svgId ? (
        <Icon svgId={svgId} size={size} tint={tint} />
      ) : icon ? (
        <Image source={icon} tintColor={tint} style={{ width: size, height: size }} />
      ) : (
        iconComponent
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  line: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    minHeight: 41,
    marginBottom: 1,
    paddingTop: spacing('md'),
    paddingBottom: spacing('xs'),
    borderBottomWidth: 1,
    borderBottomColor: colors.lightGreyUnderlay,
  },
  // The line grows into its margin: the text stays where it is.
  focused: { minHeight: 42, marginBottom: 0, borderBottomWidth: 2, borderBottomColor: colors.highlight },
  error: { minHeight: 42, marginBottom: 0, borderBottomWidth: 2, borderBottomColor: colors.red },
  icon: {
    width: ICON_SIZE,
    height: ICON_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    marginEnd: spacing('sm'),
  },
  message: { marginTop: spacing('xs'), color: colors.red },
});
