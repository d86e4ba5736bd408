/*
 * Starts the gallery in the browser: the page's direction first, then the kit and its
 * translations, then the section asked for.
 */
import { AppRegistry } from 'react-native';

// The direction is read once, when the kit is loaded.
const query = new URLSearchParams(location.search);
document.documentElement.dir = query.has('rtl') ? 'rtl' : 'ltr';

/**
 * Static imports would run before the direction is set.
 */
const [{ initTranslations }, { default: en }, { Gallery, loadSection }] = await Promise.all([
  import('@/i18n'),
  import('@/i18n/tables/en.json'),
  import('./Gallery'),
]);
await initTranslations({ en }, 'en');

AppRegistry.registerComponent('Gallery', () => Gallery);
AppRegistry.runApplication('Gallery', {
  rootTag: document.getElementById('root'),
  initialProps: await loadSection(query.get('section')),
});
