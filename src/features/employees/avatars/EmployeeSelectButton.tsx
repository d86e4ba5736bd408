/*
 * Renders a pressable field that shows an icon and the chosen members, or a placeholder when there
 * are none. It holds no selection and no picker itself: the caller passes the ids, opens its
 * picker in onPress and reports it through active. The members appear as an AvatarList when
 * inline, else as an EmployeeIdsList.
 */
import { memo } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { MotionView } from '@/components/motion/MotionView';
import { PressSurface } from '@/components/surfaces/PressSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, BORDER_RADIUS, colors, iconSize as iconSizes, spacing } from '@/components/theme';
import { t } from '@/i18n';
import { AvatarList } from './AvatarList';
import { EmployeeIdsList, ROW_AVATAR_SIZE } from './EmployeeIdsList';
import { useMembers } from './useMembers';

interface EmployeeSelectButtonProps {
  ids?: readonly string[];
  /** Opens the caller's picker. */
  onPress?: () => void;
  /** That picker is open. */
  active?: boolean;
  /** Only false disables the button. */
  editable?: boolean;
  placeholder?: string;
  /** One row of avatars instead of a column of names. */
  inline?: boolean;
  /**
   * When left out, the chosen list uses its own default, which differs between the row and the
   * column.
   */
  avatarSize?: number;
  hideIcon?: boolean;
  iconSize?: number;
  style?: StyleProp<ViewStyle>;
}

/** A field that shows the chosen members. */
export const EmployeeSelectButton = memo(function EmployeeSelectButton(props: EmployeeSelectButtonProps) {
  const { ids = [], onPress, active = false, editable, placeholder = t('common:add_employees'), inline } = props;
  const { avatarSize, hideIcon, iconSize = iconSizes('md'), style } = props;
  // Looked up here only for the spoken label; the lists below find their members from the ids
  // themselves.
  const names = useMembers(ids).map(({ name }) => name);
  // Without onPress the field only displays. The label joins the placeholder and the names, so the
  // placeholder Team with Ann and Bob is read as Team, Ann, Bob, and it keeps the placeholder even
  // when members are shown.
  return (
    <PressSurface
      disabled={!onPress || editable === false}
      onPress={onPress}
      pressedStyle={styles.pressed}
      style={[styles.button, style]}
    >
      {/* A label on the button itself would have to repeat the avatars' letters. */}
      <View
        role="img"
        accessibilityLabel={[placeholder, ...names].join(', ')}
        style={[AppTheme.greyArea, styles.field]}
      >
        {!hideIcon && (
          <View style={[styles.line, inline && styles.centered]}>
            <Icon svgId={SvgIds.employee} size={iconSize} tint={colors.highlight} />
          </View>
        )}
        <View style={[AppTheme.row, styles.content]}>
          {ids.length === 0 ? (
            <MotionView style={[styles.placeholder, { opacity: active ? 0 : 1 }, fading]}>
              <Text numberOfLines={1} style={[AppTheme.textMedium, { color: colors.empty }]}>
                {placeholder}
              </Text>
            </MotionView>
          ) : inline ? (
            <AvatarList userIds={ids} avatarSize={avatarSize} />
          ) : (
            <EmployeeIdsList ids={ids} size={avatarSize} />
          )}
        </View>
      </View>
    </PressSurface>
  );
});

/**
 * Fades the placeholder out while the picker is open and in again afterwards. Only its opacity
 * changes, so it keeps its space and the field doesn't jump. The type object keeps these
 * transition keys from being checked against the style types.
 */
const fading: object = { transitionProperty: 'opacity', transitionDuration: '250ms' };

/**
 * The icon's line is as tall as a default row avatar, which centres the icon on the first name of
 * a column; inline, it is centred on the whole field instead. The content has the same minimum
 * height, so an empty field is as tall as one with a single default row.
 */
const styles = StyleSheet.create({
  button: { borderRadius: BORDER_RADIUS },
  pressed: { opacity: 0.8 },
  field: { flexDirection: 'row', gap: spacing('md'), paddingVertical: spacing('sm') },
  line: { height: ROW_AVATAR_SIZE, justifyContent: 'center' },
  centered: { alignSelf: 'center' },
  content: { flex: 1, minWidth: 0, minHeight: ROW_AVATAR_SIZE },
  placeholder: { flexShrink: 1 },
});
