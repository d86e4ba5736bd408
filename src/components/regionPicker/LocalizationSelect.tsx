import { StyleSheet } from 'react-native';
import type { Lookup } from '@/i18n';
import { Flag } from '../icons/Flag';
import { useModalState } from '../hooks/hooks';
import { PressSurface } from '../surfaces/PressSurface';
import { Text } from '../text/Text';
import { AppTheme } from '../theme';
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
      <PressSurface
        // Its heading stands outside.
        accessibilityLabel={`${t('company:region')}, ${code}`}
        onPress={toggle(true)}
        style={AppTheme.inputView}
      >
        <Text style={[AppTheme.textMedium, AppTheme.flex]}>{code}</Text>
        <Flag code={locale} size={FLAG_SIZE} style={styles.flag} />
      </PressSurface>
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

const FLAG_SIZE = 24;

const styles = StyleSheet.create({ flag: { opacity: 0.8 } });
