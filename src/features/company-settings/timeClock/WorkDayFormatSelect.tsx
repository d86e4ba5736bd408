import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { SvgIds } from '@/components/icons/Icon';
import { Checkbox, RadioButton } from '@/components/inputs/Checkbox';
import { Avatar } from '@/components/people/Avatar';
import { ChoiceSurface } from '@/components/surfaces/ChoiceSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, avatarColors, BORDER_RADIUS, colors, spacing } from '@/components/theme';
import { WorkDayFormats } from '@/domain/constants';
import { HOUR_MS } from '@/domain/dates/dates';
import { Time, WorkDayBreaks } from '@/features/timesheets/views';
import { t } from '@/i18n';
import { SettingBlock, SettingBox } from '../form/CompanySetting';

interface WorkDayFormatSelectProps {
  selectedFormat: WorkDayFormats;
  showBreakTimes: boolean;
  onChange: (changes: { timeFormatOption: WorkDayFormats; showBreakTimes?: boolean }) => void;
}

/** The ways to record a day, each with a sample. Break times need start and end times. */
export function WorkDayFormatSelect({ selectedFormat, showBreakTimes, onChange }: WorkDayFormatSelectProps) {
  const { detail, simple } = WorkDayFormats;
  return (
    <SettingBlock title={t('company:check_how_work_hours_records')}>
      <SettingBox>
        <Option
          exclusive
          label={t('work_day:detailed')}
          active={selectedFormat === detail}
          onPress={() => onChange({ timeFormatOption: detail })}
        >
          <WorkDayExample color={SAMPLE_COLOR} format={detail} />
        </Option>
        <Option
          label={t('work_day:detailed_lunch_times')}
          active={showBreakTimes}
          onPress={() => onChange({ timeFormatOption: detail, showBreakTimes: !showBreakTimes })}
        >
          <WorkDayBreaks breaks={SAMPLE_BREAKS} employeeColor={SAMPLE_COLOR} />
        </Option>
      </SettingBox>
      <SettingBox>
        <Option
          exclusive
          label={t('work_day:simple')}
          active={selectedFormat === simple}
          onPress={() => onChange({ timeFormatOption: simple, showBreakTimes: false })}
        >
          <WorkDayExample color={colors.avatarRed} />
        </Option>
      </SettingBox>
    </SettingBlock>
  );
}

interface OptionProps {
  label: string;
  /** One of several ways to record a day, not an addition to one. */
  exclusive?: boolean;
  active: boolean;
  onPress: () => void;
  children: ReactNode;
}

const Option = ({ label, exclusive, active, onPress, children }: OptionProps) => (
  <ChoiceSurface
    role={exclusive ? 'radio' : 'checkbox'}
    aria-checked={active}
    hoverStyle={null}
    onPress={onPress}
    style={styles.option}
  >
    <View style={styles.row}>
      {exclusive ? <RadioButton active={active} /> : <Checkbox active={active} />}
      <Text style={[AppTheme.text, AppTheme.flex]}>{label}</Text>
    </View>
    <View aria-hidden>{children}</View>
  </ChoiceSurface>
);

const WorkDayExample = ({ color, format }: { color: string; format?: WorkDayFormats }) => (
  <View style={[AppTheme.borderLight, styles.example]}>
    <View style={styles.row}>
      <Avatar explicitName={SAMPLE_NAME} color={color} size={26} />
      <Text numberOfLines={1} style={[AppTheme.subtitle, AppTheme.flex]}>
        {SAMPLE_NAME}
      </Text>
      <Time largeText duration={8 * HOUR_MS} />
    </View>
    {format === WorkDayFormats.detail && (
      <>
        <View style={[styles.bar, { backgroundColor: color }]} />
        <View style={AppTheme.rowBetween}>
          <Clock time="6:00" half="am" />
          <Time duration={HOUR_MS / 2} icon={SvgIds.coffee} iconColor={color} textStyle={AppTheme.subtitle} />
          <Clock time="4:00" half="pm" />
        </View>
      </>
    )}
  </View>
);

const Clock = ({ time, half }: { time: string; half: string }) => (
  <Text style={AppTheme.subtitle}>
    {time} <Text style={AppTheme.textSmallMeta}>{half}</Text>
  </Text>
);

const SAMPLE_NAME = 'Maya';
const SAMPLE_COLOR = avatarColors[5];
const SAMPLE_BREAKS = [
  { startTime: '2020-01-01 10:00:00', endTime: '2020-01-01 10:30:00', duration: HOUR_MS / 2 },
  { startTime: '2020-01-01 12:00:00', endTime: '2020-01-01 13:00:00', duration: HOUR_MS },
  { startTime: '2020-01-01 12:45:00', endTime: '2020-01-01 13:00:00', duration: HOUR_MS / 4 },
];

const styles = StyleSheet.create({
  option: { gap: spacing('sm') },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing('md') },
  example: { padding: spacing('md'), gap: spacing('sm'), borderRadius: BORDER_RADIUS },
  bar: { height: 3, borderRadius: 2 },
});
