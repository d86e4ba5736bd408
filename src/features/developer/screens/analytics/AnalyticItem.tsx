/*
 * Draws one row of the analytics list: name, start date, platform, version and last activity.
 * Pressing it hands the whole record back to the list, which decides what to do with it.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { RowSurface } from '@/components/surfaces/RowSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, iconSize, spacing } from '@/components/theme';
import type { CompanyAnalytic } from '@/store/actions/analytics';
import { LastActive, Since } from './dates';

interface AnalyticItemProps {
  analytic: CompanyAnalytic;
  /**
   * Should keep its identity between renders. The row is memoised, and a new function each time
   * would make every row draw again; the list passes a state setter, which is stable.
   */
  onPress: (analytic: CompanyAnalytic) => void;
}

/** One company in the list of all. */
export const AnalyticItem = memo(function AnalyticItem({ analytic, onPress }: AnalyticItemProps) {
  // Platform, version and lastActive may be missing, and their parts are then left out. The double
  // negation matters: a bare '' or 0 inside a View is an error in React Native, while false draws
  // nothing.
  const { name, initDate, platform, version, lastActive } = analytic;
  return (
    <RowSurface onPress={() => onPress(analytic)} style={AppTheme.listItemContainer}>
      <View style={[AppTheme.listItemInner, styles.row]}>
        <View style={styles.company}>
          <Text numberOfLines={1} style={AppTheme.titleMedium}>
            {name}
          </Text>
          <Since initDate={initDate} />
          <View style={[AppTheme.row, styles.app]}>
            {!!platform && (
              <View role="img" aria-label={platform}>
                <Icon svgId={iconOf(platform)} size={iconSize('sm')} tint={colors.secondary} />
              </View>
            )}
            {!!version && <Text style={AppTheme.textSmall}>{version}</Text>}
          </View>
        </View>
        {!!lastActive && <LastActive lastActive={lastActive} style={AppTheme.flexEnd} />}
      </View>
    </RowSurface>
  );
});

/**
 * The match is exact and in small letters: 'ios' and 'android' have their logos, and any other
 * value gets the globe.
 */
const iconOf = (platform: string) =>
  platform === 'ios' ? SvgIds.iosLogo : platform === 'android' ? SvgIds.androidLogo : SvgIds.globe;

const styles = StyleSheet.create({
  row: { paddingVertical: spacing('md'), gap: spacing('md') },
  company: { flex: 1, gap: spacing('xxs') },
  app: { gap: spacing('xs') },
});
