import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useModalState } from '@/components/hooks/hooks';
import { SvgIds } from '@/components/icons/Icon';
import { SheetScrollView } from '@/components/sheets/sheetViews';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { TitledSheet } from '@/components/sheets/TitledSheet';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { dayjs, wallClock } from '@/domain/dates/dates';
import type { HourMinute } from '@/domain/records/company';
import { AppTimeInput } from '@/features/calendar/views';
import { t } from '@/i18n';
import { CompanySetting, SettingBlock, SettingBox, SettingCheckbox } from '../form/CompanySetting';
import { Field, FieldRow, Hint, PickerField } from '../form/controls';

interface Flag {
  active: boolean;
  onToggle: () => void;
}

export const PhotoClockInSetting = ({ clockIn, clockOut }: { clockIn: Flag; clockOut: Flag }) => (
  <SettingBlock title={t('company:enable_photo_clock_in')}>
    <SettingBox>
      <Hint text={t('company:photo_clock_in_detail')} />
      <Text style={AppTheme.text}>{t('company:photo_clock_in_choose_when')}</Text>
      <View style={styles.pair}>
        <View style={AppTheme.flex}>
          <SettingCheckbox label={t('common:clock_in')} active={clockIn.active} onPress={clockIn.onToggle} />
        </View>
        <View style={AppTheme.flex}>
          <SettingCheckbox label={t('common:clock_out')} active={clockOut.active} onPress={clockOut.onToggle} />
        </View>
      </View>
    </SettingBox>
  </SettingBlock>
);

export function RestrictTimesheetEditingSetting(flag: Flag) {
  const [helpVisible, toggleHelp] = useModalState();
  const { bottom } = useSafeAreaInsets();
  const title = t('company:restrict_timesheet_editing_title');
  return (
    <>
      <CompanySetting
        {...flag}
        title={title}
        message={t('company:restrict_timesheet_editing_message')}
        renderExtraSetting={() => (
          <QuietSurface slop="small" onPress={toggleHelp(true)} style={styles.learnMore}>
            <Text style={AppTheme.altText}>{t('common:learn_more')}</Text>
          </QuietSurface>
        )}
      />
      <TitledSheet visible={helpVisible} title={title} onRequestClose={toggleHelp(false)} onLeave={toggleHelp(false)}>
        <SheetScrollView contentContainerStyle={[AppTheme.section, { paddingBottom: bottom + spacing('xl') }]}>
          <Text style={AppTheme.text}>{t('company:restrict_timesheet_editing_learn_more')}</Text>
        </SheetScrollView>
      </TitledSheet>
    </>
  );
}

/** Any day on which no clock is changed. */
const CLOCK_DAY = '2020-01-01';

interface MinimumClockInTimeSettingProps {
  minimumStartTime: HourMinute | null;
  onChange: (minimumStartTime: HourMinute | null) => void;
}

export function MinimumClockInTimeSetting({ minimumStartTime: minimum, onChange }: MinimumClockInTimeSettingProps) {
  const title = t('company:minimum_start_in_time');
  const renderTime = ({ hours, minutes }: HourMinute) => (
    <FieldRow>
      <Field caption={`${t('company:minimum_start_time_input_hint')}:`}>
        <AppTimeInput
          title={title}
          // The same instant at every render: the open picker takes another one for a new time.
          time={dayjs(CLOCK_DAY).hour(hours).minute(minutes)}
          onChangeTime={(time) => onChange({ hours: wallClock(time).hour(), minutes: wallClock(time).minute() })}
          renderInput={(field) => (
            <PickerField {...field} icon={SvgIds.clock} accessibilityLabel={`${title}, ${field.value}`} />
          )}
        />
      </Field>
    </FieldRow>
  );
  return (
    <CompanySetting
      title={title}
      message={t('company:minimum_start_time_message')}
      active={minimum !== null}
      onToggle={() => onChange(minimum ? null : { hours: 8, minutes: 0 })}
      renderExtraSetting={() => minimum && renderTime(minimum)}
    />
  );
}

/** From a checkbox's edge to its text. */
const LABEL_INDENT = 33;

const styles = StyleSheet.create({
  pair: { flexDirection: 'row', gap: spacing('lg') },
  learnMore: { alignSelf: 'flex-start', marginStart: LABEL_INDENT, marginTop: -spacing('sm') },
});
