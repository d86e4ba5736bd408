import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import {
  getActiveUser,
  getCompany,
  selectPendingTimeOffRequests,
  selectUnreadNotificationsCount,
} from '@/store/selectors';
import type { RootState } from '@/store/rootReducer';
import { CompanyLogo } from '../company/CompanyLogo';
import { PressSurface } from '../surfaces/PressSurface';
import { colors, getHeaderHeight } from '../theme';

interface DrawerButtonProps {
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
}

/** The company's logo in a header, which opens the drawer. A dot tells that something waits there. */
export function DrawerButton({ onPress, style }: DrawerButtonProps) {
  const { logo, name } = useAppSelector(getCompany);
  const hasNews = useAppSelector(selectHasNews);
  return (
    <PressSurface
      slop="large"
      accessibilityLabel={t('common:more')}
      onPress={onPress}
      hoverStyle={null}
      pressedStyle={styles.pressed}
      style={style}
    >
      <CompanyLogo companyLogo={logo} companyName={name} size={SIZE} />
      {hasNews && <View style={styles.dot} />}
    </PressSurface>
  );
}

const selectHasNews = (state: RootState): boolean =>
  getActiveUser(state).emailVerified === false ||
  selectPendingTimeOffRequests(state).length > 0 ||
  selectUnreadNotificationsCount(state) > 0;

const SIZE = Math.min(40, Math.max(getHeaderHeight() - 20, 28));
const DOT = SIZE * 0.35;

const styles = StyleSheet.create({
  pressed: { opacity: 0.8 },
  dot: {
    position: 'absolute',
    top: SIZE * -0.06,
    end: SIZE * -0.08,
    width: DOT,
    height: DOT,
    borderRadius: DOT / 2,
    backgroundColor: colors.red,
    boxShadow: `0 0 0 2px ${colors.header}`,
  },
});
