import { StyleSheet, View } from 'react-native';
import { ModalCloseButton } from '@/components/buttons/IconButton';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, HORIZONTAL_PADDING, iconSize, spacing } from '@/components/theme';
import { t } from '@/i18n';
import { ActionTypes } from '@/store/actionTypes';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getRoles, getSelectedRoleId } from '@/store/selectors';

export const ROLE_HEADER_HEIGHT = 65;

/** Says that the lists show one role only, and ends that. */
export function RoleHeader() {
  const dispatch = useAppDispatch();
  const roleId = useAppSelector(getSelectedRoleId);
  const roles = useAppSelector(getRoles);
  if (!roleId || !roles) return null;
  return (
    <View style={[AppTheme.row, AppTheme.lightGreyContainer, AppTheme.borderLightBottom, styles.band]}>
      <Icon svgId={SvgIds.role} size={iconSize('lg')} tint={colors.highlight} />
      <View style={AppTheme.flex}>
        <Text numberOfLines={1} style={styles.title}>
          {roles[roleId]?.title}
        </Text>
        <Text numberOfLines={1} style={AppTheme.textExtraSmallMeta}>
          {t('common:viewing_role')}
        </Text>
      </View>
      <ModalCloseButton onPress={() => dispatch({ type: ActionTypes.DESELECT_ROLE })} style={styles.close} />
    </View>
  );
}

const styles = StyleSheet.create({
  band: { height: ROLE_HEADER_HEIGHT, gap: spacing('md'), paddingHorizontal: HORIZONTAL_PADDING },
  title: { ...AppTheme.subtitleMedium, color: colors.highlight },
  close: { backgroundColor: colors.white },
});
