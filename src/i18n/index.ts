import { createInstance, type Resource } from 'i18next';
import { settings } from '@/settings';
import type { Lookup } from './keys';

export type { BoundLookup, Lookup, TextKey } from './keys';

/** The one translation instance. Its language is fixed for a run. */
export const translator = createInstance();

export const initTranslations = async (resources: Resource, lng: string, debug = false): Promise<void> => {
  await translator.init({
    resources,
    lng,
    debug,
    fallbackLng: 'en',
    defaultNS: 'translation',
    interpolation: { escapeValue: false, defaultVariables: { support: settings.SUPPORT_EMAIL } },
  });
};

/** Looks a text up from anywhere, inside and outside of screens. */
export const t: Lookup = (key, values) => translator.t(key, { ...values });
