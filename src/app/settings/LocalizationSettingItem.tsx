import { StyleSheet } from 'react-native';
import { Flag } from '@/components/icons/Flag';
import { useModalState } from '@/components/hooks/hooks';
import { RegionSelectPicker } from '@/components/regionPicker/RegionSelectPicker';
import { SettingsItem, type SettingsItemProps } from '@/components/settings/SettingsItem';
import type { Lookup } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';

interface LocalizationSettingItemProps extends Omit<SettingsItemProps, 'onPress' | 'RightComponent'> {
  onRegionSelect: (region: string, currency: string) => void;
  t: Lookup;
}

/** The row for the company's region. */
export function LocalizationSettingItem({ onRegionSelect, t, ...row }: LocalizationSettingItemProps) {
  const [active, toggle] = useModalState();
  const region = useAppSelector((state) => getCompany(state).locale) ?? 'US';
  return (
    <>
      <SettingsItem
        {...row}
        onPress={toggle(true)}
        RightComponent={<Flag code={region} size={28} style={styles.flag} />}
      />
      <RegionSelectPicker
        active={active}
        onRequestClose={toggle(false)}
        locale={region}
        onRegionSelect={(next, currency) => {
          onRegionSelect(next, currency);
          toggle(false)();
        }}
        t={t}
      />
    </>
  );
}

const styles = StyleSheet.create({ flag: { opacity: 0.8 } });
