import type { ReactNode } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { useModalState } from '@/components/hooks/hooks';
import { SvgIds } from '@/components/icons/Icon';
import { AppPicker } from '@/components/pickers/AppPicker';
import type { PickerItem } from '@/components/pickers/appPickerProps';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { PayPeriods } from '@/domain/constants';
import { localizedMoment } from '@/domain/dates/localizedDates';
import { DateSelectModal } from '@/features/calendar/views';
import { t } from '@/i18n';
import { PickerField } from '../form/controls';
import { type CutOffChoices, dayItems, dayOrLastItems, daysBeforeItems, weekdayItems } from './payPeriodChoice';

interface CutOffControlProps {
  payPeriod: PayPeriods;
  choices: CutOffChoices;
  onChange: (changes: Partial<CutOffChoices>) => void;
}

/** Asks where the periods of one kind end. */
export function CutOffControl({ payPeriod, choices, onChange }: CutOffControlProps) {
  const upTo = t('common:up_to_including');
  const picker = (key: keyof CutOffChoices, items: PickerItem<string>[], label: string) => (
    <AppPicker
      items={items}
      accessibilityLabel={label}
      containerStyle={styles.wide}
      style={styles.wide}
      selectedValue={choices[key]}
      onValueChange={(value) => onChange({ [key]: value })}
    />
  );
  const half = (key: keyof CutOffChoices, items: PickerItem<string>[], label: string) => (
    <View style={styles.half}>
      <Text style={AppTheme.inputHeader}>{label}</Text>
      {picker(key, items, label)}
    </View>
  );
  switch (payPeriod) {
    case PayPeriods.WEEKLY:
      return <Section title={upTo}>{picker('weeklyCutOff', weekdayItems, upTo)}</Section>;
    case PayPeriods.BI_WEEKLY:
      return <EndDate day={choices.biWeeklyCutOff} onChange={(biWeeklyCutOff) => onChange({ biWeeklyCutOff })} />;
    case PayPeriods.TWICE_MONTHLY:
      return (
        <Section title={upTo}>
          <View style={styles.halves}>
            {half('twiceMonthlyCutOff1', dayItems, t('common:first_date'))}
            {half('twiceMonthlyCutOff2', dayOrLastItems, t('common:second_date'))}
          </View>
        </Section>
      );
    case PayPeriods.MONTHLY:
      return <Section title={upTo}>{picker('monthlyCutOff', dayOrLastItems, upTo)}</Section>;
    case PayPeriods.BEFORE_END_OF_MONTH: {
      const title = t('common:beforeEndOfMonth');
      return <Section title={title}>{picker('beforeEndOfTheMonthCutOff', daysBeforeItems, title)}</Section>;
    }
  }
}

function EndDate({ day, onChange }: { day: string; onChange: (day: string) => void }) {
  const [visible, toggle] = useModalState();
  return (
    <Section title={t('company:enter_next_pay_period_date')}>
      <PickerField icon={SvgIds.calendar} value={localizedMoment(day).format('MMM Do, YYYY')} onPress={toggle(true)} />
      <DateSelectModal
        formatted
        dayPressUpdates
        visible={visible}
        date={day}
        setDate={onChange}
        onClose={toggle(false)}
      />
    </Section>
  );
}

const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <View style={styles.section}>
    <Text style={AppTheme.settingTitle}>{title}</Text>
    {children}
  </View>
);

const hasWheels = Platform.OS === 'ios';

const styles = StyleSheet.create({
  section: { gap: spacing('sm'), marginVertical: spacing('md') },
  wide: { width: '100%' },
  halves: { flexDirection: hasWheels ? 'row' : 'column', gap: spacing('md') },
  half: { flex: hasWheels ? 1 : undefined, gap: spacing('xs') },
});
