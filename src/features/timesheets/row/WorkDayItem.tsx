import { memo, useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { shallowEqual } from 'react-redux';
import { Spinner } from '@/components/feedback/Spinner';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { Avatar, clockedInRing } from '@/components/people/Avatar';
import { AppPressable } from '@/components/surfaces/AppPressable';
import { Text } from '@/components/text/Text';
import { AppTheme, avatarColors, colors, HORIZONTAL_PADDING, spacing } from '@/components/theme';
import { getUserColor } from '@/domain/company/colors';
import { WorkDayFormats } from '@/domain/constants';
import { deepEqual } from '@/domain/utils/collections';
import { OverlayManagerView } from '@/features/onboarding/views';
import { ActiveWorkDayTaskButton } from '@/features/tasks/views';
import { t } from '@/i18n';
import { rootNavigation } from '@/services/navigation/navigationRef';
import { TipGroups, Tips } from '@/store/tips';
import { Location } from './Location';
import { getWorkedTime } from './rowContent';
import { ColorLine, Flash } from './rowMotion';
import { Time } from './Time';
import { WorkDayBreaks } from './WorkDayBreaks';
import { WorkDayButtons } from './WorkDayButtons';
import type { WorkDayItemProps } from './workDayItemProps';
import { OvernightLine, WorkDayTimes } from './WorkDayTimes';

/** The row of a work day in every list. Its height depends on its content: lists measure it. */
export const WorkDayItem = memo(function WorkDayItem(props: WorkDayItemProps) {
  const { workDay, employee, company, lastItem } = props;
  // The flash runs to its end, also when the list takes the mark back earlier.
  const [flashedId, setFlashedId] = useState<string>();
  if (props.highlight && flashedId !== workDay.id) setFlashedId(workDay.id);
  if (flashedId && flashedId !== workDay.id && !props.highlight) setFlashedId(undefined);

  const name = employee ? employee.name : 'User';
  if (!name && props.isAdmin) {
    return (
      <View style={[AppTheme.alignCenter, styles.loading, !lastItem && AppTheme.borderLightBottom]}>
        <Spinner color={colors.highlight} />
      </View>
    );
  }

  const { startDate, breaks, activeTask } = workDay;
  const color = employee ? getUserColor(company, employee, peopleColors) : colors.highlight;
  const isDetailed = company.timeFormatOption === WorkDayFormats.detail;
  const openOptions = () => props.openOptionsModal(workDay);
  return (
    <AppPressable
      // Else a phone's screen reader would not reach the buttons inside.
      accessible={false}
      aria-label={name}
      onPress={openOptions}
      onLongPress={openOptions}
      longPressDelay={350}
      underlayColor={color}
      underlayOpacity={0.2}
      style={[styles.row, !(lastItem && props.hideLastBorder) && AppTheme.borderLightBottom]}
    >
      {flashedId === workDay.id && <Flash color={color} />}
      {!!startDate && <View style={styles.runningEdge} />}
      <View style={[AppTheme.row, styles.firstLine]}>
        {!!name && <Avatar user={employee} color={color} size={26} style={!!startDate && clockedInRing} />}
        <Text numberOfLines={1} style={[AppTheme.subtitleMedium, AppTheme.flex]}>
          {name}
        </Text>
        <Time largeText {...getWorkedTime(workDay, isDetailed)} />
      </View>
      <ColorLine key={String(isDetailed)} color={color} />
      {isDetailed && <WorkDayTimes workDay={workDay} color={color} />}
      <OvernightLine workDay={workDay} />
      <View style={styles.blocks}>
        {!!breaks?.length && (
          <WorkDayBreaks
            breaks={breaks}
            breakActive={Boolean(workDay.lunchStartDate)}
            employeeColor={color}
            style={styles.box}
          />
        )}
        {(workDay.startPosition || workDay.endPosition) && (
          <OverlayManagerView {...mapTip} disabled={!props.firstItem || Platform.OS === 'web'} style={styles.line}>
            <Location
              workDay={workDay}
              onMapPress={() => rootNavigation.navigate('map', { employeeId: employee?.id, workDay })}
            />
          </OverlayManagerView>
        )}
        {activeTask && (
          <ActiveWorkDayTaskButton
            taskId={activeTask.id}
            timerStart={activeTask.timerStart}
            duration={activeTask.duration}
            onPress={() => props.onWorkDayTasksPress(workDay)}
            style={styles.box}
          />
        )}
        <WorkDayButtons {...props} color={color} style={styles.buttons} />
        {workDay.offline && (
          <View style={[AppTheme.row, styles.line, styles.offline]}>
            <Icon svgId={SvgIds.wifiOffline} size={17} tint={colors.textMeta} />
            <Text style={AppTheme.textSmallMeta}>{t('common:offline_clock_in')}</Text>
          </View>
        )}
      </View>
    </AppPressable>
  );
}, isSameRow);

function isSameRow({ workDay, ...rest }: WorkDayItemProps, { workDay: next, ...nextRest }: WorkDayItemProps) {
  // A new first row leaves the one before it as it is.
  return shallowEqual({ ...rest, firstItem: nextRest.firstItem }, nextRest) && deepEqual(workDay, next);
}

const peopleColors = { avatarColors, highlight: colors.highlight };

const mapTip = {
  tipGroup: TipGroups.WORK_DAYS,
  tip: Tips.WORK_DAY_ITEM_MAP,
  borderRadius: 16,
  padding: 15,
  paddingHorizontal: 18,
  yOffset: Platform.OS === 'android' ? 1 : 0,
};

const styles = StyleSheet.create({
  row: { paddingHorizontal: HORIZONTAL_PADDING, paddingVertical: spacing('md'), backgroundColor: colors.white },
  loading: { height: 80, backgroundColor: colors.white },
  runningEdge: { position: 'absolute', top: 0, bottom: 0, start: 0, width: 4, backgroundColor: colors.highlight },
  firstLine: { minHeight: 34, gap: spacing('sm') },
  blocks: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: spacing('md') },
  // Where a box and the buttons fit into one line, the buttons take what is left. Alone, each fills its line.
  box: { flexGrow: 1, flexShrink: 1, flexBasis: 252, marginTop: spacing('sm') },
  buttons: { flexGrow: 1000, flexShrink: 1, flexBasis: 240, marginTop: spacing('sm') },
  line: { width: '100%', marginTop: spacing('sm') },
  offline: { gap: spacing('sm') },
});
