import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { useModalState } from '@/components/hooks/hooks';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { Avatar } from '@/components/people/Avatar';
import { RowSurface } from '@/components/surfaces/RowSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, DEVICE_HEIGHT, iconSize, spacing } from '@/components/theme';
import { EditEmployeeModalManager } from '@/features/employees/views';
import { useAppSelector } from '@/store/hooks';
import { selectActiveUserEmployee } from '@/store/selectors';

/** The member who is signed in, and behind a press their profile. */
export const ProfileItem = memo(function ProfileItem({ onOpen }: { onOpen: () => void }) {
  const member = useAppSelector(selectActiveUserEmployee);
  const [editing, toggleEditor, setEditing] = useModalState();
  if (!member) return null;
  const open = () => {
    onOpen();
    setEditing(true);
  };
  return (
    <>
      <RowSurface onPress={open} style={[AppTheme.row, styles.row]}>
        <Avatar user={member} size={AVATAR_SIZE} />
        <Text numberOfLines={1} style={AppTheme.flex}>
          {member.name}
        </Text>
        <Icon svgId={SvgIds.verticalDots} size={iconSize('sm')} tint={colors.empty} />
      </RowSurface>
      <EditEmployeeModalManager
        userId={member.id}
        visible={editing}
        onRequestClose={toggleEditor(false)}
        placement="drawer"
      />
    </>
  );
});

const AVATAR_SIZE = 27;
const TALL_WINDOW = 900;

const styles = StyleSheet.create({
  row: {
    gap: spacing('md'),
    // The company above brings its own padding.
    marginTop: -spacing('sm'),
    paddingStart: spacing('xl'),
    paddingEnd: spacing('lg'),
    paddingVertical: spacing(DEVICE_HEIGHT < TALL_WINDOW ? 'md' : 'lg'),
  },
});
