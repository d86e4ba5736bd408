import { useImperativeHandle, useState } from 'react';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { SvgIds } from '@/components/icons/Icon';
import { WorkDayFormats } from '@/domain/constants';
import type { Company } from '@/domain/records/company';
import { deepEqual } from '@/domain/utils/collections';
import { t } from '@/i18n';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { getTimeClockSettingsParams } from '@/services/analytics/settingsParams';
import { isPositionAvailable } from '@/services/device/location';
import { CompanySetting } from '../form/CompanySetting';
import type { SettingsFormProps } from '../form/contract';
import { SettingsForm } from '../form/SettingsForm';
import { settingsChanges } from '../form/settingsEdit';
import { MinimumClockInTimeSetting, PhotoClockInSetting, RestrictTimesheetEditingSetting } from './timeClockBlocks';
import { WorkDayFormatSelect } from './WorkDayFormatSelect';

interface TimeClockSettingsProps extends SettingsFormProps {
  /** Starts with the first two settings only. */
  collapsed?: boolean;
}

type Values = ReturnType<typeof valuesOf>;
type Flag = { [Key in keyof Values]: Values[Key] extends boolean ? Key : never }[keyof Values];

/** The rules that employees meet when they clock in. */
export function TimeClockSettings({ company, onSave, placement, collapsed, ref, ...layout }: TimeClockSettingsProps) {
  const [opened] = useState(() => valuesOf(company));
  const [values, setValues] = useState(opened);
  const [expanded, setExpanded] = useState(!collapsed);

  const change = (changes: Partial<Values>) => setValues((held) => ({ ...held, ...changes }));
  const flag = (key: Flag) => ({ active: values[key], onToggle: () => change({ [key]: !values[key] }) });
  const triggerUpdate = () => {
    // Without a stored format the editor asks for durations, whatever this form shows.
    const timeFormatOption = (now: Company) => now.timeFormatOption ?? values.timeFormatOption;
    const format = company.timeFormatOption ? {} : { timeFormatOption };
    onSave({
      opened,
      edited: values,
      changes: (start: Values) => {
        const changes = settingsChanges(start, values);
        const since = 'minimumStartTime' in changes && { minimumStartTimeSince: Date.now() };
        return { ...format, ...changes, ...since };
      },
    });
  };
  useImperativeHandle(ref, () => ({ hasUpdate: () => !deepEqual(opened, values), triggerUpdate }));

  const save = () => {
    triggerUpdate();
    trackAmplitude(AmplitudeEvents.configure_time_clock, getTimeClockSettingsParams(values, placement));
  };
  const first = (
    <>
      <CompanySetting
        title={t('company:enable_gps')}
        message={t(isPositionAvailable() ? 'company:gps_detail' : 'location:insecure_message')}
        {...flag('locationEnabled')}
      />
      <PhotoClockInSetting clockIn={flag('photoClockIn')} clockOut={flag('photoClockOut')} />
      {expanded && (
        <>
          <RestrictTimesheetEditingSetting {...flag('restrictTimesheetEditing')} />
          <CompanySetting
            title={t('company:require_job')}
            message={t('company:require_job_message')}
            {...flag('jobRequired')}
          />
          <CompanySetting
            title={t('company:quarter_hour_round_title')}
            message={t('company:quarter_hour_round_message')}
            {...flag('quarterHourRounding')}
          />
        </>
      )}
    </>
  );
  const second = expanded ? (
    <>
      <CompanySetting
        title={t('company:require_break_title')}
        message={t('company:require_break_message')}
        {...flag('breakRequired')}
      />
      <WorkDayFormatSelect
        selectedFormat={values.timeFormatOption}
        showBreakTimes={values.showBreakTimes}
        onChange={change}
      />
      <MinimumClockInTimeSetting
        minimumStartTime={values.minimumStartTime}
        onChange={(minimumStartTime) => change({ minimumStartTime })}
      />
    </>
  ) : (
    <ButtonSmall
      lightStyle
      rightIcon
      svgId={SvgIds.arrowDown}
      label={t('common:see_all_settings')}
      onPress={() => setExpanded(true)}
    />
  );
  return <SettingsForm {...layout} first={first} second={second} onSave={save} />;
}

const valuesOf = (company: Company) => ({
  locationEnabled: company.locationEnabled ?? false,
  photoClockIn: company.photoClockIn ?? false,
  photoClockOut: company.photoClockOut ?? false,
  restrictTimesheetEditing: company.restrictTimesheetEditing ?? false,
  jobRequired: company.jobRequired ?? false,
  breakRequired: company.breakRequired ?? false,
  quarterHourRounding: company.quarterHourRounding ?? false,
  timeFormatOption: company.timeFormatOption ?? WorkDayFormats.detail,
  showBreakTimes: company.showBreakTimes ?? false,
  minimumStartTime: company.minimumStartTime ?? null,
});
