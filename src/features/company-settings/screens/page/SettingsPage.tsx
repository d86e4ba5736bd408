import { type ComponentType, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useBackPress } from '@/components/hooks/useBackPress';
import { SavingContext } from '@/components/inputs/savingContext';
import { AppHeader } from '@/components/screen/AppHeader';
import { AppHeaderBackButton } from '@/components/screen/AppHeaderBackButton';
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
  /** Android's back button asks about unsaved changes too. */
  guardsBackButton?: boolean;
}

/** A screen that holds one form of the company's settings. */
export function SettingsPage({ title, message, Form, guardsBackButton = false }: SettingsPageProps) {
  const company = useAppSelector(getCompany);
  const { loading, formKey, settingsRef, handleSave, handleNavigateBack, canGoBack } = useSaveCompanySettings();
  const [isScrolled, onScrolled] = useState(false);
  const host = useMemo(() => ({ onScrolled }), []);
  useBackPress(guardsBackButton, handleNavigateBack);

  const renderListHeader = () => (
    <View style={styles.heading}>
      <Text role="heading" style={AppTheme.titleJumboWhite}>
        {title}
      </Text>
      {!!message && <Text style={[AppTheme.text, styles.message]}>{message}</Text>}
    </View>
  );
  return (
    <AppGradient theme={GRADIENT}>
      <AppHeader
        transparent
        style={isScrolled && styles.solid}
        headerLeft={canGoBack && <AppHeaderBackButton onBack={handleNavigateBack} />}
      />
      <SettingsHost value={host}>
        <SavingContext value={loading}>
          <Form
            key={formKey}
            ref={settingsRef}
            company={company}
            placement="settings"
            loading={loading}
            onSave={handleSave}
            renderListHeader={renderListHeader}
          />
        </SavingContext>
      </SettingsHost>
    </AppGradient>
  );
}

/** Dark enough for white text at every height. */
const GRADIENT = { appGradientStart: colors.darkGrey, appGradientEnd: colors.secondary };

const styles = StyleSheet.create({
  heading: { gap: spacing('xs'), marginBottom: spacing('xl') },
  message: { color: colors.highlightFaded },
  solid: { backgroundColor: colors.header },
});
