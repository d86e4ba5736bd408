import { useRef } from 'react';
import { Pressable, StyleSheet, type TextInput } from 'react-native';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { defaultLayoutAnimation } from '@/components/motion/animations';
import { startAligned } from '@/components/text/startAligned';
import { Text } from '@/components/text/Text';
import { AppTheme, colors } from '@/components/theme';
import { OvertimeTypes } from '@/domain/constants';
import { DEFAULT_OVERTIME_SETTINGS } from '@/domain/company/defaults';
import { t } from '@/i18n';
import { CompanySetting, SettingCheckbox } from '../form/CompanySetting';
import {
  BoxedInput,
  Choice,
  Divider,
  Field,
  FieldRow,
  fieldStyles,
  Hint,
  Pills,
  SettingInput,
  Weekdays,
} from '../form/controls';
import type { EditedOvertime } from './payrollValues';

interface OvertimeSettingProps {
  overtimeSettings: EditedOvertime;
  cutOffError: boolean;
  percentIncreaseError: boolean;
  onChange: (overtimeSettings: EditedOvertime) => void;
}

const KINDS = [
  { type: OvertimeTypes.WEEKLY, label: 'common:weekly', cutOffHours: 40 },
  { type: OvertimeTypes.DAILY, label: 'common:daily', cutOffHours: 8 },
] as const;

export function OvertimeSetting(props: OvertimeSettingProps) {
  const { overtimeSettings, onChange } = props;
  const { enabled } = overtimeSettings;
  const toggle = () => {
    defaultLayoutAnimation();
    onChange(enabled ? DEFAULT_OVERTIME_SETTINGS : { ...overtimeSettings, enabled: true });
  };
  return (
    <CompanySetting
      title={t('company:track_overtime')}
      message={t(enabled ? 'common:enabled' : 'common:disabled')}
      active={enabled}
      onToggle={toggle}
      renderExtraSetting={() => enabled && <Details {...props} />}
    />
  );
}

function Details({ overtimeSettings: overtime, cutOffError, percentIncreaseError, onChange }: OvertimeSettingProps) {
  const rateInput = useRef<TextInput>(null);
  const { days, applyShiftStartDay } = overtime;
  const change = (changes: Partial<EditedOvertime>) => onChange({ ...overtime, ...changes });
  return (
    <>
      <Pills>
        {KINDS.map(({ label, ...kind }) => (
          <Choice
            key={label}
            label={t(label)}
            selected={overtime.type === kind.type}
            onPress={() => change(kind)}
            style={styles.kind}
          />
        ))}
      </Pills>
      <FieldRow>
        <Field caption={t('company:overtime_cut_off')}>
          <BoxedInput
            keyboardType="decimal-pad"
            accessibilityLabel={t('company:overtime_cut_off')}
            placeholder={t('company:overtime_cut_off_placeholder')}
            value={String(overtime.cutOffHours || '')}
            error={cutOffError}
            onChangeText={(cutOffHours) => change({ cutOffHours })}
          />
        </Field>
        <Field caption={t('company:overtime_percent_increase')}>
          <Pressable
            accessible={false}
            tabIndex={-1}
            onPress={() => rateInput.current?.focus()}
            style={[AppTheme.inputView, percentIncreaseError && fieldStyles.error]}
          >
            <Text style={AppTheme.textMediumMeta}>{t('company:overtime_percent_increase_input_text')}</Text>
            <Icon svgId={SvgIds.close} size={17} tint={colors.textMeta} />
            <SettingInput
              ref={rateInput}
              keyboardType="decimal-pad"
              aria-invalid={percentIncreaseError}
              accessibilityLabel={t('company:overtime_percent_increase')}
              placeholder={t('company:overtime_percent_increase_placeholder')}
              value={String(overtime.percentIncrease)}
              onChangeText={(percentIncrease) => change({ percentIncrease })}
              style={styles.rate}
            />
          </Pressable>
        </Field>
      </FieldRow>
      <Divider />
      <Pills>
        <Choice
          label={t('company:weekend_overtime')}
          selected={Boolean(days)}
          onPress={() => change({ days: days ? null : [] })}
        />
      </Pills>
      <Hint text={t(days ? 'company:weekend_overtime_instruction' : 'company:weekend_overtime_desc')} />
      {days && (
        <>
          <Weekdays days={days} onChange={(picked) => change({ days: picked })} />
          <SettingCheckbox
            label={t('company:overtime_shift_start_day')}
            active={applyShiftStartDay}
            onPress={() => change({ applyShiftStartDay: !applyShiftStartDay })}
          />
        </>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  kind: { minWidth: 100, justifyContent: 'center' },
  rate: { flex: 1, minWidth: 0, alignSelf: 'stretch', ...startAligned },
});
