import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAlert } from '@/components/dialogs/alert';
import { ListSelect } from '@/components/inputs/ListSelect';
import { ScrollView } from '@/components/scrolling/ScrollView';
import { Text } from '@/components/text/Text';
import { AppTheme, HORIZONTAL_PADDING, spacing } from '@/components/theme';
import type { BoundLookup } from '@/i18n';
import { availableLanguages, getCurrentLocale, type Language } from '@/i18n/languages';
import { withNamespaces } from '@/i18n/withNamespaces';
import { keepLayoutDirection } from '@/services/device/layoutDirection';
import { restartApp } from '@/services/device/restart';
import { ActionTypes } from '@/store/actionTypes';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { persistor } from '@/store/store';
import { SettingsSection } from './SettingsSection';

const RESTART_DELAY = 100;

const LanguageList = ({ t }: { t: BoundLookup<'common'> }) => {
  const alert = useAlert();
  const dispatch = useAppDispatch();
  const { bottom } = useSafeAreaInsets();
  const current = useAppSelector((state) => state.language.locale);
  const rows = useMemo(
    () => Object.fromEntries(availableLanguages.map((language) => [language, language === current])),
    [current],
  );

  const change = async (language: Language) => {
    keepLayoutDirection(language);
    dispatch({ type: ActionTypes.SET_CONTROLLED_LANGUAGE_LOCALE, locale: language });
    // The next start reads the choice from the device, so it has to be there.
    await persistor.close();
    setTimeout(restartApp, RESTART_DELAY);
  };

  const ask = (language: Language) => {
    if (language === current) return;
    const lang = t(`app_language:${language}`);
    alert(t('app_language:change_alert_title', { lang }), t('app_language:change_alert_message', { lang }), [
      { text: t('common:no') },
      { text: t('common:yes'), onPress: () => void change(language) },
    ]);
  };

  return (
    <ScrollView
      style={AppTheme.screenContainer}
      contentContainerStyle={[AppTheme.settingsListContainer, { paddingBottom: bottom + spacing('lg') }]}
    >
      <View style={styles.heading}>
        <Text role="heading" style={AppTheme.titleLarge}>
          {t('app_language_title')}
        </Text>
        <Text style={AppTheme.textMeta}>{t('app_language_description')}</Text>
      </View>
      <SettingsSection>
        <ListSelect
          data={rows}
          disableSelectAll
          onSelect={(_, language) => ask(getCurrentLocale(language))}
          renderInner={({ item }) => <Text>{t(`app_language:${getCurrentLocale(item)}`)}</Text>}
        />
      </SettingsSection>
    </ScrollView>
  );
};

/** The choice of the app's language, which takes effect through a restart. */
export const LanguageScreen = withNamespaces('common')(LanguageList);

const styles = StyleSheet.create({
  heading: { paddingTop: spacing('lg'), paddingHorizontal: HORIZONTAL_PADDING, gap: spacing('xs') },
});
