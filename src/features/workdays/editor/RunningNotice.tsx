import { StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { toDay } from '@/domain/dates/dates';
import { t } from '@/i18n';
import { wasForgotten } from '../provider/findDoubt';
import { tellRunning, tellSince } from '../provider/useOverruledNotice';
import type { Editor } from './useEditor';
import { meetsClock } from './workDayErrors';

/** Tells of the clock that runs beside a new entry, or stands in its way, and leads to it. */
export function RunningNotice({ editor: { state, company, isOwn, openRunning } }: { editor: Editor }) {
  const since = state.opened ? undefined : state.workDayTimer?.startDate;
  if (!since) return null;
  const isNext = state.isHeldUp && (state.workDay.date ?? '') >= toDay(since);
  // Whoever comes to clock in hears why they cannot. Others come to enter hours, or hold the tablet of somebody who wants to
  // clock out, or whose clock was forgotten.
  const isInTheWay = meetsClock(state, company, since) || (isNext && (isOwn || wasForgotten(since)));
  if (!isNext && !isInTheWay) return null;
  return (
    <View style={[AppTheme.row, styles.notice]}>
      <Text style={[AppTheme.flex, AppTheme.textMeta]}>{isInTheWay ? tellRunning(since) : tellSince(since)}</Text>
      <ButtonSmall label={t('work_day:edit_work_day')} onPress={openRunning} />
    </View>
  );
}

const styles = StyleSheet.create({ notice: { gap: spacing('md') } });
