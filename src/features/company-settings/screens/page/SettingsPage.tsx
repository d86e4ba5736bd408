import { type ComponentType, useMemo, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useUpdatedRef } from '@/components/hooks/hooks';
import { SavingContext } from '@/components/inputs/savingContext';
import { SavingLock } from '@/components/inputs/SavingLock';
import { AppHeader } from '@/components/screen/AppHeader';
import { HeaderBackButton } from '@/components/screen/HeaderBackButton';
import { AppGradient } from '@/components/surfaces/AppGradient';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';
import { type SettingsFormProps, SettingsHost } from '../../form/contract';
import { useSaveCompanySettings } from './useSaveCompanySettings';

interface SettingsPageProps {
  title: string;
  message?: string;
  Form: ComponentType<SettingsFormProps>;
}

/** A screen that holds one form of the company's settings. */
export function SettingsPage({ title, message, Form }: SettingsPageProps) {
  const company = useAppSelector(getCompany);
  const { loading, formKey, takeForm, handleSave, leave, leaveFor, canGoBack } = useSaveCompanySettings();
  const [isScrolled, onScrolled] = useState(false);
  const latest = useUpdatedRef(leaveFor);
  const host = useMemo(() => ({ onScrolled, leaveFor: (go: () => void) => latest.current(go) }), [latest]);

  const renderListHeader = () => !!message && <Text style={[AppTheme.textMedium, styles.message]}>{message}</Text>;
  return (
    <AppGradient theme={GRADIENT}>
      <AppHeader
        transparent
        style={isScrolled && styles.solid}
        title={title}
        headerLeft={canGoBack && <HeaderBackButton onPress={leave} />}
      />
      <SettingsHost value={host}>
        <SavingContext value={loading}>
          <SavingLock style={AppTheme.flex}>
            <Form
              key={formKey}
              ref={takeForm}
              company={company}
              placement="settings"
              loading={loading}
              onSave={handleSave}
              renderListHeader={renderListHeader}
            />
          </SavingLock>
        </SavingContext>
      </SettingsHost>
    </AppGradient>
  );
}

/** Dark enough for white text at every height. */
const GRADIENT = { appGradientStart: colors.darkGrey, appGradientEnd: colors.secondary };

const styles = StyleSheet.create({
  message: { marginBottom: spacing('xl'), color: colors.highlightFaded },
  solid: { backgroundColor: colors.header },
});
