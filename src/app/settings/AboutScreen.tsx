import { Linking, StyleSheet, View } from 'react-native';
import { ScrollView } from '@/components/scrolling/ScrollView';
import { SettingsRow } from '@/components/settings/SettingsRow';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import type { BoundLookup } from '@/i18n';
import { withNamespaces } from '@/i18n/withNamespaces';
import { identity } from '@/services/reporting/identity';
import { settings } from '@/settings';
import { SettingsSection } from './SettingsSection';

const About = ({ t }: { t: BoundLookup<'about'> }) => (
  <ScrollView style={AppTheme.screenContainer} contentContainerStyle={AppTheme.settingsListContainer}>
    <SettingsSection>
      <LinkRow title={t('subscription:ios_terms.privacy_policy')} address={settings.PRIVACY_URL} />
      <LinkRow title={t('subscription:ios_terms.terms_of_use')} address={settings.TERMS_URL} />
      <View style={[AppTheme.settingItem, styles.version]}>
        <Text style={AppTheme.textMedium}>{t('version')}</Text>
        <Text style={AppTheme.textMeta}>{`${identity.version} (${identity.buildNumber})`}</Text>
      </View>
    </SettingsSection>
  </ScrollView>
);

const LinkRow = ({ title, address }: { title: string; address: string }) =>
  !!address && (
    <SettingsRow role="link" onPress={() => void Linking.openURL(address).catch(() => {})}>
      <Text style={AppTheme.textMedium}>{title}</Text>
    </SettingsRow>
  );

/** The terms that hold between us and the people who use the app, and its version. */
export const AboutScreen = withNamespaces('about')(About);

const styles = StyleSheet.create({ version: { paddingVertical: spacing('sm') } });
