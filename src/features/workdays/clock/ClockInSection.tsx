import { StyleSheet, View } from 'react-native';
import { AppButton } from '@/components/buttons/AppButton';
import { useAlert } from '@/components/dialogs/alert';
import { useToast } from '@/components/feedback/toast';
import { Checkbox } from '@/components/inputs/Checkbox';
import { ChoiceSurface } from '@/components/surfaces/ChoiceSurface';
import { Text } from '@/components/text/Text';
import { TimerText } from '@/components/text/TimerText';
import { AppTheme, spacing } from '@/components/theme';
import { capitalize } from '@/domain/utils/format';
import { t } from '@/i18n';
import { CurrentTime } from './CurrentTime';

interface ClockInSectionProps {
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
  onToggleClockIn: () => void;
  onSubmit: () => void;
  onClockIn: () => void;
  onClockOut: () => void;
  onStartLunch: () => void;
  onEndLunch: () => void;
}

/** The buttons that submit, clock in, start and end a break, and clock out. */
export function ClockInSection(props: ClockInSectionProps) {
  const { isClockingIn, isOnBreak } = props;
  const toast = useToast();
  const alert = useAlert();
  const located = (action: () => void) => () => {
    if (props.isLocating) toast.show(t('common:finding_location_message'));
    else if (props.lacksLocation)
      alert(t('work_day:location_not_found_error_title'), t('work_day:location_not_found_error_message'));
    else action();
  };

  if (props.timerActive) {
    return (
      props.showClockOut && (
        <View style={styles.buttons}>
          {(props.showStartLunch || isOnBreak) && (
            <AppButton
              highlighted={isOnBreak}
              title={t(isOnBreak ? 'common:end_break' : 'common:start_break')}
              loading={props.lunchLoading}
              onPress={located(isOnBreak ? props.onEndLunch : props.onStartLunch)}
              style={[styles.clockButton, !isOnBreak && AppTheme.buttonOutline]}
            />
          )}
          {!isOnBreak && (
            <AppButton
              highlighted
              title={t('common:clock_out')}
              loading={props.clockOutLoading}
              onPress={located(props.onClockOut)}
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
        loading={props.submitLoading}
        onPress={located(isClockingIn ? props.onClockIn : props.onSubmit)}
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
