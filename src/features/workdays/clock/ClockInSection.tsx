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
import { CurrentTime } from './CurrentTime';

/** Each gets the time of its press when that had to wait for the position. */
interface Actions {
  onSubmit: () => void;
  onClockIn: (time?: number) => void;
  onClockOut: (time?: number) => void;
  onStartLunch: (time?: number) => void;
  onEndLunch: (time?: number) => void;
}

/** What was pressed while the position was still sought, and when. */
export interface WaitingPress {
  action: keyof Actions;
  time: number;
}

interface ClockInSectionProps extends Actions {
  timerActive: boolean;
  showClockIn: boolean;
  showClockOut: boolean;
  showStartLunch: boolean;
  /** A position is to be recorded, and the search for it goes on. */
  isLocating: boolean;
  /** The search has failed. */
  lacksLocation: boolean;
  canEdit: boolean;
  isEditing: boolean;
  isClockingIn: boolean;
  isOnBreak: boolean;
  /** As entered, in milliseconds. */
  duration: number;
  submitLoading: boolean;
  clockOutLoading: boolean;
  lunchLoading: boolean;
  waiting?: WaitingPress;
  onWait: (press?: WaitingPress) => void;
  onToggleClockIn: () => void;
}

/** The buttons that submit, clock in, start and end a break, and clock out. */
export function ClockInSection(props: ClockInSectionProps) {
  const { isClockingIn, isOnBreak, waiting, onWait } = props;
  const toast = useToast();
  const alert = useAlert();
  const located = (action: keyof Actions) => () => {
    if (props.isLocating) {
      toast.show(t('common:finding_location_message'));
      onWait({ action, time: Date.now() });
    } else if (props.lacksLocation)
      alert(t('work_day:location_not_found_error_title'), t('work_day:location_not_found_error_message'));
    else props[action]();
  };
  // Whoever turns to entering hours meanwhile, or back, has not pressed what the button does now.
  useOnChange(isClockingIn, () => onWait());
  const goOn = useEffectEvent(() => {
    onWait();
    // The search itself tells that it has failed.
    if (waiting && !props.lacksLocation) props[waiting.action](waiting.time);
  });
  useEffect(() => {
    if (!waiting || props.isLocating) return;
    const timer = setTimeout(() => goOn());
    return () => clearTimeout(timer);
  }, [waiting, props.isLocating]);

  if (props.timerActive) {
    return (
      props.showClockOut && (
        <View style={styles.buttons}>
          {(props.showStartLunch || isOnBreak) && (
            <AppButton
              highlighted={isOnBreak}
              title={t(isOnBreak ? 'common:end_break' : 'common:start_break')}
              loading={props.lunchLoading || waiting?.action === 'onStartLunch' || waiting?.action === 'onEndLunch'}
              onPress={located(isOnBreak ? 'onEndLunch' : 'onStartLunch')}
              style={[styles.clockButton, !isOnBreak && AppTheme.buttonOutline]}
            />
          )}
          {!isOnBreak && (
            <AppButton
              highlighted
              title={t('common:clock_out')}
              loading={props.clockOutLoading || waiting?.action === 'onClockOut'}
              onPress={located('onClockOut')}
              style={styles.clockButton}
            />
          )}
        </View>
      )
    );
  }

  return (
    <>
      {(props.canEdit || !props.isEditing) && (
        <View style={AppTheme.rowBetween}>
          <View style={styles.figure}>
            {isClockingIn ? (
              <CurrentTime />
            ) : (
              <TimerText duration={props.duration} style={AppTheme.subtitleExtraLarge} />
            )}
            <Text style={AppTheme.textSmallMeta}>
              {isClockingIn ? capitalize(t('timeSheet:start_time')) : t('work_day:time_worked')}
            </Text>
          </View>
          {props.showClockIn && props.canEdit && (
            <ChoiceSurface
              role="checkbox"
              aria-checked={isClockingIn}
              slop="large"
              hoverStyle={null}
              onPress={props.onToggleClockIn}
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
        loading={props.submitLoading || Boolean(waiting)}
        onPress={located(isClockingIn ? 'onClockIn' : 'onSubmit')}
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
