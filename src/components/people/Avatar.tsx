import { type ColorValue, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { getUserColor, hexColorFromName } from '@/domain/company/colors';
import { useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';
import { SvgIcon, SvgIds } from '../icons/Icon';
import { avatarName, initialsOf } from './personName';
import { PressSurface } from '../surfaces/PressSurface';
import { Text } from '../text/Text';
import { AppTheme, avatarColors, colors, normalize } from '../theme';

/** What an avatar reads of an employee, or of any record of that shape. */
export interface AvatarUser {
  id: string;
  name: string;
  color?: string | null;
}

interface AvatarProps<User extends AvatarUser> {
  user?: User | null;
  /** In place of the user's name; an empty one draws the avatar of nobody. */
  explicitName?: string;
  color?: ColorValue;
  /** The diameter. */
  size?: number;
  /** Called with the user, and only when there is one. */
  onPress?: (user: User) => void;
  style?: StyleProp<ViewStyle>;
}

const theme = { avatarColors, highlight: colors.highlight };
const NOBODY = avatarColors[7];

/** Two letters of somebody's name on their colour. */
export function Avatar<User extends AvatarUser>(props: AvatarProps<User>) {
  const { user, explicitName, color, size = 50, onPress, style } = props;
  const company = useAppSelector(getCompany);
  const name = avatarName({ explicitName, user }, company);
  const round = size > 0 && { width: size, height: size };
  if (!name) {
    return (
      <View aria-hidden style={[AppTheme.avatar, round, { backgroundColor: NOBODY }, style]}>
        <SvgIcon id={SvgIds.employee} size={size - 10} tint={colors.white} />
      </View>
    );
  }

  const ground = user ? getUserColor(company, user, theme) : hexColorFromName(explicitName, avatarColors);
  const look = [AppTheme.avatar, round, { backgroundColor: color ?? ground }, style];
  const letters = (
    <Text
      allowFontScaling={false}
      selectable={false}
      style={[AppTheme.textAvatar, size > 0 && { fontSize: normalize(size * 0.4) }]}
    >
      {initialsOf(name)}
    </Text>
  );
  if (onPress && user) {
    return (
      <PressSurface accessibilityLabel={name} onPress={() => onPress(user)} pressedStyle={styles.pressed} style={look}>
        {letters}
      </PressSurface>
    );
  }
  // The name stands beside an avatar as a rule: to a screen reader two letters more would be noise.
  return (
    <View aria-hidden style={look}>
      {letters}
    </View>
  );
}

const styles = StyleSheet.create({ pressed: { opacity: 0.8 } });

/** The style of who is clocked in: a ring that keeps its distance. */
export const clockedInRing: ViewStyle = { boxShadow: `0 0 0 2px ${colors.white}, 0 0 0 4px ${colors.highlight}` };
