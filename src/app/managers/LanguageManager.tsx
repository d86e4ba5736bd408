import { useEffect } from 'react';
import { changeMomentLocale } from '@/domain/dates/localizedDates';
import { getLangResource } from '@/i18n/languages';
import { getDeviceLocale } from '@/services/device/deviceLocale';
import { followLanguage } from '@/services/device/layoutDirection';
import { ActionTypes } from '@/store/actionTypes';
import { persistor, store } from '@/store/store';
import { startLanguage } from './startLanguage';

/** Chooses the language once per run, when the stored state is back. Draws nothing. */
export const LanguageManager = () => {
  useEffect(() => {
    const { app, language } = store.getState();
    void startLanguage({
      deviceLocale: getDeviceLocale(),
      region: app.region,
      controlledLocale: language.controlledLocale,
      lastLocale: language.locale,
      setDeviceRegion: (region) => store.dispatch({ type: ActionTypes.SET_DEVICE_REGION, region }),
      setTranslationLocale: (locale) => store.dispatch({ type: ActionTypes.SET_LANGUAGE_LOCALE, locale }),
      followLanguage: (locale) => followLanguage(locale, () => persistor.close()),
      loadTable: getLangResource,
      loadDates: changeMomentLocale,
    });
  }, []);
  return null;
};
