import { t, translator } from '@/i18n';
import { type LanguageStart, startLanguage } from './startLanguage';

const start = (changes: Partial<LanguageStart>) => {
  const sent: string[] = [];
  const run = startLanguage({
    deviceLocale: ['en', 'US'],
    region: 'us',
    setDeviceRegion: (region) => sent.push(`region ${region}`),
    setTranslationLocale: (locale) => sent.push(`language ${locale}`),
    followLanguage: async (language) => void sent.push(`direction ${language}`),
    loadTable: async () => ({ common: { done: 'Fertig' } }),
    loadDates: async () => undefined,
    ...changes,
  });
  return run.then(() => ({ sent, language: translator.language, done: t('common:done'), yes: t('common:yes') }));
};
const broken = () => Promise.reject(new Error('offline'));

test.each<[string, Partial<LanguageStart>, object]>([
  [
    'the device decides at first, English fills the gaps',
    { deviceLocale: ['de', 'DE'] },
    { sent: ['region DE', 'language de', 'direction de'], language: 'de', done: 'Fertig', yes: 'Yes' },
  ],
  [
    'a choice wins over the device and is not sent again',
    { controlledLocale: 'fr', lastLocale: 'fr', region: 'US' },
    { sent: [], language: 'fr' },
  ],
  [
    'an unknown language gives English',
    { deviceLocale: ['zh', 'CN'] },
    { sent: ['region CN', 'language en', 'direction en'] },
  ],
  [
    'tables that do not load leave English',
    { controlledLocale: 'de', loadTable: broken, loadDates: broken },
    { done: 'Done' },
  ],
])('%s', async (_, changes, expected) => {
  expect(await start(changes)).toMatchObject(expected);
});
