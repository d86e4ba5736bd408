import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { SvgIds } from '@/components/icons/Icon';
import { generateUid } from '@/domain/utils/ids';
import { t } from '@/i18n';
import { SettingBlock, SettingBox, SettingCheckbox } from '../form/CompanySetting';
import { Divider, Hint, Pills } from '../form/controls';
import { type PayrollValues, type Premium, type PremiumErrors, remainingError, validateFields } from './payrollValues';
import { ShiftPremiumItem } from './ShiftPremiumItem';

interface ShiftPremiumSettingProps {
  values: PayrollValues;
  currencyCode?: string;
  errors: PremiumErrors;
  onChange: (changes: Partial<PayrollValues>) => void;
  onErrorsChange: (errors: PremiumErrors) => void;
}

const RULES = [
  ['premiumsWithOvertime', 'company:premiums_with_overtime'],
  ['premiumBaseRateOvertime', 'company:premium_base_rate_overtime'],
  ['premiumsWithStat', 'company:premiums_with_stat'],
  ['premiumBaseRateStat', 'company:premium_base_rate_stat'],
] as const;

const EMPTY_PREMIUM = { percentIncrease: '', wageIncrease: '', startTime: null, endTime: null, days: null };

/** The premiums, and how they combine with overtime and holiday pay. */
export function ShiftPremiumSetting({
  values,
  currencyCode,
  errors,
  onChange,
  onErrorsChange,
}: ShiftPremiumSettingProps) {
  const { shiftPremiums } = values;
  const add = () => onChange({ shiftPremiums: [...shiftPremiums, { id: generateUid(), ...EMPTY_PREMIUM }] });
  const remove = ({ id }: Premium) => {
    const rest = shiftPremiums.filter((other) => other.id !== id);
    if (Object.keys(errors).length > 0) onErrorsChange(validateFields(rest));
    onChange({ shiftPremiums: rest });
  };
  const replace = (premium: Premium) => {
    const error = errors[premium.id];
    if (error) onErrorsChange({ ...errors, [premium.id]: remainingError(error, premium) });
    onChange({ shiftPremiums: shiftPremiums.map((other) => (other.id === premium.id ? premium : other)) });
  };
  return (
    <SettingBlock capitalized title={t('common:shift_premiums')}>
      <SettingBox>
        {shiftPremiums.length === 0 && <Hint text={t('company:shift_premium_description')} />}
        {shiftPremiums.map((premium) => (
          <ShiftPremiumItem
            key={premium.id}
            shiftPremium={premium}
            currencyCode={currencyCode}
            error={errors[premium.id]}
            defaultPremiumSetting={shiftPremiums[0]?.wageIncrease ? 'wageIncrease' : 'percentIncrease'}
            onChange={replace}
            onDelete={() => remove(premium)}
          />
        ))}
        <Pills>
          <ButtonSmall lightStyle svgId={SvgIds.plus} label={t('common:add_shift_premium')} onPress={add} />
        </Pills>
        {shiftPremiums.length > 0 && (
          <>
            <Divider />
            {RULES.map(([key, title]) => (
              <SettingCheckbox
                key={key}
                label={t(title)}
                description={t(`${title}_enabled_desc`)}
                active={values[key]}
                onPress={() => onChange({ [key]: !values[key] })}
              />
            ))}
          </>
        )}
      </SettingBox>
    </SettingBlock>
  );
}
