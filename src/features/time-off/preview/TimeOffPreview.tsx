import { memo, useMemo } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { PressSurface } from '@/components/surfaces/PressSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, fontScale, iconSize, spacing } from '@/components/theme';
import { isRTL } from '@/components/theme/direction';
import { AvatarList } from '@/features/employees/views';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { recordedSingleDate } from '@/store/selectors';

export const TIME_OFF_PREVIEW_HEIGHT = 70 * fontScale;

interface TimeOffPreviewProps {
  date: string;
  /** Only this member; without one, everybody who is off. */
  userId?: string;
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
}

/** Tells at the top of a day's list that somebody is off. Renders nothing when nobody is. */
export const TimeOffPreview = memo(function TimeOffPreview({ date, userId, onPress, style }: TimeOffPreviewProps) {
  const timeOff = useAppSelector((state) => recordedSingleDate(state, { formattedDate: date, userId })?.timeOff);
  const absent = useMemo(() => Object.keys(timeOff ?? {}).filter((id) => timeOff?.[id]?.length), [timeOff]);
  if (userId ? !absent.includes(userId) : absent.length === 0) return null;

  const title = t('common:time_off');
  return (
    <PressSurface onPress={onPress} pressedStyle={styles.pressed} style={[AppTheme.card, styles.card, style]}>
      <Icon svgId={SvgIds.timeOff} size={iconSize('lg')} tint={colors.timeOffColor} />
      <View style={AppTheme.flex}>
        <Text numberOfLines={1} style={AppTheme.subtitleMedium}>
          {title.slice(0, 1) + title.slice(1).toLowerCase()}
        </Text>
        {userId ? (
          <Text style={[AppTheme.subtitleSmall, styles.approved]}>{t('common:approved')}</Text>
        ) : (
          <AvatarList userIds={absent} avatarSize={iconSize('md')} />
        )}
      </View>
      <Icon svgId={isRTL ? SvgIds.arrowLeft : SvgIds.arrowRight} size={iconSize('sm')} tint={colors.textMeta} />
    </PressSurface>
  );
});

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing('md'),
    height: TIME_OFF_PREVIEW_HEIGHT,
    paddingHorizontal: spacing('md'),
    borderStartWidth: 5,
    borderStartColor: colors.timeOffColor,
  },
  pressed: { backgroundColor: colors.lightYellow },
  approved: { color: colors.green },
});
