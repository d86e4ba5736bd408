import { StyleSheet } from 'react-native';
import type { Lookup } from '@/i18n';
import { Flag } from '../icons/Flag';
import { useModalState } from '../hooks/hooks';
import { ModalTextInput } from '../inputs/ModalTextInput';
import { RegionSelectPicker } from './RegionSelectPicker';

interface LocalizationSelectProps {
  locale?: string;
  onRegionSelect: (region: string, currency: string) => void;
  t: Lookup;
}

/** The field for a company's region. */
export function LocalizationSelect({ locale = 'us', onRegionSelect, t }: LocalizationSelectProps) {
  const [active, toggle] = useModalState();
  const code = locale.toUpperCase();
  return (
    <>
      <ModalTextInput
        value={code}
        // Its heading stands outside.
        accessibilityLabel={`${t('company:region')}, ${code}`}
        onPress={toggle(true)}
        RightComponent={<Flag code={locale} size={FLAG_SIZE} style={styles.flag} />}
      />
      <RegionSelectPicker
        active={active}
        onRequestClose={toggle(false)}
        locale={locale}
        onRegionSelect={(region, currency) => {
          onRegionSelect(region, currency);
          toggle(false)();
        }}
        t={t}
      />
    </>
  );
}

const FLAG_SIZE = 28;

const styles = StyleSheet.create({
  // Higher than the text beside it, without making the field higher.
  flag: { marginVertical: -3, opacity: 0.8 },
});
