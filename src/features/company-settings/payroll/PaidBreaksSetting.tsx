import { useNumberKeys, useTypedNumber } from '@/components/inputs/numberText';
import type { PaidBreakSettings } from '@/domain/records/company';
import { toPlainMinutes } from '@/domain/utils/typedNumber';
import { t } from '@/i18n';
import { CompanySetting } from '../form/CompanySetting';
import { BoxedInput, Choice, Field, FieldRow, Pills } from '../form/controls';

interface PaidBreaksSettingProps {
  paidBreaks: PaidBreakSettings;
  onChange: (paidBreaks: PaidBreakSettings) => void;
}

export function PaidBreaksSetting({ paidBreaks, onChange }: PaidBreaksSettingProps) {
  const { enabled, allPaid, durationMins = '' } = paidBreaks;
  const payAll = (all: boolean) => () => onChange({ ...paidBreaks, allPaid: all, durationMins: '' });
  const changeMinutes = (minutes: string) => onChange({ ...paidBreaks, durationMins: minutes });
  const number = useTypedNumber(durationMins, changeMinutes, toPlainMinutes);
  const keepNumber = useNumberKeys(undefined, toPlainMinutes);
  const details = (
    <>
      <Pills>
        <Choice label={t('common:all_breaks_paid')} selected={allPaid} onPress={payAll(true)} />
        <Choice label={t('common:duration_paid')} selected={!allPaid} onPress={payAll(false)} />
      </Pills>
      {!allPaid && (
        <FieldRow>
          <Field caption={t('common:minutes_paid_break')}>
            <BoxedInput
              keyboardType="number-pad"
              accessibilityLabel={t('common:minutes_paid_break')}
              placeholder={t('common:minutes')}
              value={number.typed ?? durationMins}
              onChangeText={number.change}
              onKeyPress={keepNumber}
              onBlur={number.leave}
            />
          </Field>
        </FieldRow>
      )}
    </>
  );
  return (
    <CompanySetting
      title={t('company:paid_breaks')}
      message={t('company:paid_breaks_message')}
      active={enabled}
      onToggle={() => onChange({ ...paidBreaks, enabled: !enabled, allPaid: !enabled, durationMins: '' })}
      renderExtraSetting={() => enabled && details}
    />
  );
}
