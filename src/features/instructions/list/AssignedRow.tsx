import { StyleSheet } from 'react-native';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, iconSize, spacing } from '@/components/theme';
import { AvatarList } from '@/features/employees/views';
import { t } from '@/i18n';

interface AssignedRowProps {
  userIds?: string[];
  onPress: () => void;
}

/** The foot of an instruction's card: whom it is meant for. */
export const AssignedRow = ({ userIds = [], onPress }: AssignedRowProps) => (
  <QuietSurface onPress={onPress} style={[AppTheme.row, AppTheme.borderLightTop, styles.row]}>
    {userIds.length > 0 ? (
      <AvatarList userIds={userIds} avatarSize={AVATAR_SIZE} showAllUserNames style={AppTheme.flex} />
    ) : (
      <>
        <Icon svgId={SvgIds.employee} size={iconSize('sm')} tint={colors.highlight} />
        <Text style={AppTheme.textSmallMeta}>{t('common:assign_employees')}</Text>
      </>
    )}
  </QuietSurface>
);

const AVATAR_SIZE = 26;

const styles = StyleSheet.create({
  // Takes the card's lower padding, which makes it high enough for a finger.
  row: { gap: spacing('sm'), minHeight: 44, marginTop: spacing('sm'), marginBottom: -spacing('md') },
});
