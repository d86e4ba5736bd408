import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import type { Company } from '@/domain/records/company';
import { t } from '@/i18n';
import { CompanyLogoUpload, type LogoPicker } from './CompanyLogoUpload';

/** The logo with a button beside it that changes it too. */
export function LogoRow({ company, onChange }: { company: Company; onChange: (logo: string) => void }) {
  const picker = useRef<LogoPicker>(null);
  return (
    <View style={[AppTheme.row, styles.row]}>
      <CompanyLogoUpload
        ref={picker}
        companyPin={company.pin}
        companyLogo={company.logo}
        companyName={company.name}
        onLogoUploaded={onChange}
      />
      <View style={styles.column}>
        <Text style={AppTheme.subtitle}>{t('company:logo')}</Text>
        <ButtonSmall lightStyle label={t('common:choose_image')} onPress={() => picker.current?.pickLogo()} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { gap: spacing('lg'), marginBottom: 28 },
  column: { alignItems: 'flex-start', flexShrink: 1, gap: 6 },
});
