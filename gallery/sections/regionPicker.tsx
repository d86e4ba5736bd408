import { useState } from 'react';
import { View } from 'react-native';
import { LocalizationSelect } from '@/components/regionPicker/LocalizationSelect';
import { RegionSelect } from '@/components/regionPicker/RegionSelect';
import { AppTheme } from '@/components/theme';
import { t } from '@/i18n';
import { Row, State } from '../Row';

const press = () => {};

export default function RegionPicker() {
  const [region, setRegion] = useState({ locale: 'us', currency: 'USD' });
  return (
    <>
      <Row title="LocalizationSelect">
        <State name={`opens the picker; ${region.currency}`} width={358}>
          <LocalizationSelect
            locale={region.locale}
            onRegionSelect={(locale, currency) => setRegion({ locale, currency })}
            t={t}
          />
        </State>
      </Row>
      <Row title="RegionSelect">
        <State name="as it opens" width={358}>
          <View style={styles.sheet}>
            <RegionSelect locale="GB" onRegionSelect={press} onCancel={press} t={t} />
          </View>
        </State>
      </Row>
    </>
  );
}

const styles = {
  sheet: { ...AppTheme.borderLight, borderRadius: 24, overflow: 'hidden' },
} as const;
