import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppButton } from '@/components/buttons/AppButton';
import { useAlert } from '@/components/dialogs/alert';
import { useToast } from '@/components/feedback/toast';
import { useOnChange } from '@/components/hooks/hooks';
import { Checkbox } from '@/components/inputs/Checkbox';
import { ChoiceSurface } from '@/components/surfaces/ChoiceSurface';
import { Text } from '@/components/text/Text';
import { TimerText } from '@/components/text/TimerText';
import { AppTheme, spacing } from '@/components/theme';
import { capitalize } from '@/domain/utils/format';
import { t } from '@/i18n';
import type { Editor } from '../editor/useEditor';
import type { Saves } from '../editor/useSaves';
import { getDuration } from '../editor/workDayErrors';
import { CurrentTime } from './CurrentTime';

/** What was pressed while the position was still sought, and when. */
export interface WaitingPress {
  action: 'onSubmit' | 'clockIn' | 'clockOut' | 'startLunch' | 'endLunch';
  time: number;
}

/** The buttons that submit, clock in, start and end a break, and clock out. */
export function ClockInSection({ editor, saves }: { editor: Editor; saves: Saves }) {
  const { state, dispatch, canEdit, showLocation } = editor;
  const isClockingIn = state.clockingIn;
  const isOnBreak = Boolean(state.workDay.lunchStartDate);
  const { waiting, setWaiting, running } = saves;
  const isLocating = showLocation && saves.location === undefined;
  const lacksLocation = showLocation && saves.location === null;
  const toast = useToast();
  const alert = useAlert();
  const located = (action: WaitingPress['action']) => () => {
    if (isLocating) {
      toast.show(t('common:finding_location_message'));
      setWaiting({ action, time: Date.now() });
    } else if (lacksLocation)
      alert(t('work_day:location_not_found_error_title'), t('work_day:location_not_found_error_message'));
    else void saves[action]();
  };
  // Whoever turns to entering hours meanwhile, or back, has not pressed what the button does now.
  useOnChange(isClockingIn, () => setWaiting(undefined));
  const goOn = useEffectEvent(() => {
    setWaiting(undefined);
    // The search itself tells that it has failed.
    if (waiting && !lacksLocation) void saves[waiting.action](waiting.time);
  });
  useEffect(() => {
    if (!waiting || isLocating) return;
    const timer = setTimeout(() => goOn());
    return () => clearTimeout(timer);
  }, [waiting, isLocating]);

  if (editor.timerActive) {
    return (
      editor.showClockOut && (
        <View style={styles.buttons}>
          {(editor.showStartLunch || isOnBreak) && (
            <AppButton
              highlighted={isOnBreak}
              title={t(isOnBreak ? 'common:end_break' : 'common:start_break')}
              loading={running === 'break' || waiting?.action === 'startLunch' || waiting?.action === 'endLunch'}
              onPress={located(isOnBreak ? 'endLunch' : 'startLunch')}
              style={[styles.clockButton, !isOnBreak && AppTheme.buttonOutline]}
            />
          )}
          {!isOnBreak && (
            <AppButton
              highlighted
              title={t('common:clock_out')}
              loading={running === 'clockOut' || waiting?.action === 'clockOut'}
              onPress={located('clockOut')}
              style={styles.clockButton}
            />
          )}
        </View>
      )
    );
  }

  return (
    <>
      {(canEdit || !state.opened) && (
        <View style={AppTheme.rowBetween}>
          <View style={styles.figure}>
            {isClockingIn ? (
              <CurrentTime />
            ) : (
              <TimerText duration={getDuration(state, editor.company)} style={AppTheme.subtitleExtraLarge} />
            )}
            <Text style={AppTheme.textSmallMeta}>
              {isClockingIn ? capitalize(t('timeSheet:start_time')) : t('work_day:time_worked')}
            </Text>
          </View>
          {editor.showClockIn && canEdit && (
            <ChoiceSurface
              role="checkbox"
              aria-checked={isClockingIn}
              slop="large"
              hoverStyle={null}
              onPress={() => dispatch({ type: 'clockingIn', on: !isClockingIn })}
              style={styles.toggle}
            >
              <Text style={AppTheme.subtitle}>{t(isClockingIn ? 'work_day:start_clock' : 'common:clock_in')}</Text>
              <Checkbox active={isClockingIn} />
            </ChoiceSurface>
          )}
        </View>
      )}
      <AppButton
        highlighted
        title={t(isClockingIn ? 'common:clock_in' : 'common:submit')}
        loading={running === 'entry' || running === 'clockIn' || Boolean(waiting)}
        onPress={located(isClockingIn ? 'clockIn' : 'onSubmit')}
      />
    </>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', gap: spacing('md') },
  clockButton: { flex: 1, paddingHorizontal: spacing('xs'), width: 'auto' },
  figure: { alignItems: 'flex-start' },
  toggle: { ...AppTheme.row, gap: spacing('sm') },
});
