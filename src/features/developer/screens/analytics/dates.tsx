/*
 * Renders the two dates shown for a company: the day it was created and the day of its last
 * activity. Both go through formatDay, which turns a stored time into a localized day, or into an
 * empty text when the time cannot be read. The second also gets a tint from rateInactivity.
 */
import { useMemo, useState } from 'react';
import { View, type ViewProps } from 'react-native';
import { Text } from '@/components/text/Text';
import { AppTheme, colors } from '@/components/theme';
import { localizedMoment } from '@/domain/dates/localizedDates';
import { t } from '@/i18n';
import { getRemoteConfigValue } from '@/services/firebase/remoteConfig';
import { type Inactivity, localDay, rateInactivity } from '../../usage';

const tints: Record<Inactivity, string> = { none: colors.green, some: colors.timeOffColor, long: colors.red };

/** When a company was created. */
export function Since({ initDate }: { initDate?: string }) {
  // An empty text stands for a missing or unreadable date, and the legacy wording is shown
  // instead.
  const date = formatDay(initDate);
  return <Text style={AppTheme.textSmallMeta}>{date ? t('analytics:since', { date }) : t('analytics:legacy')}</Text>;
}

/** The day of a company's last activity, in a colour that tells how long ago that is. */
export function LastActive({ lastActive, style }: { lastActive: string; style?: ViewProps['style'] }) {
  // Read once when the component mounts, so the threshold stays the same for as long as it is on
  // screen.
  const [threshold] = useState(() => getRemoteConfigValue('inactivity_threshold_days'));
  const color = useMemo(() => tints[rateInactivity(lastActive, threshold)], [lastActive, threshold]);
  return (
    <View style={style}>
      <Text style={AppTheme.textSmallMeta}>{t('analytics:last_active')}</Text>
      <Text style={[AppTheme.titleMedium, { color }]}>{formatDay(lastActive)}</Text>
    </View>
  );
}

function formatDay(time: string | undefined): string {
  // The time is reduced to a day on this device's calendar first, then written in the user's
  // language.
  const day = localDay(time);
  return day && localizedMoment(day).format('ll');
}
