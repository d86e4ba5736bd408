import { Linking, Platform } from 'react-native';
import type { ShowAlert } from '@/components/dialogs/alert';
import { openUncovered } from '@/components/hooks/layers';
import { constructWebUrl } from '@/domain/platform/links';
import { rootNavigation } from '@/services/navigation/navigationRef';

/** Phones begin a sentence with a capital, also when it is a link. */
export const webAddress = (link: string) =>
  constructWebUrl(link.replace(/^https?:/i, (scheme) => scheme.toLowerCase()));

export const phoneAddress = (number: string) => `tel:${number.replace(/[^\d+]/g, '')}`;

/** In a new tab, or on phones in a page of the app, for which the conversation makes way. */
export function openLink(link: string, alert: ShowAlert, closeConversation: () => void): void {
  if (Platform.OS !== 'web') {
    return openUncovered(() => {
      rootNavigation.navigate('web-fallback', { uri: webAddress(link) });
      requestAnimationFrame(closeConversation);
    });
  }
  try {
    window.open(webAddress(link), '_blank', 'noopener,noreferrer');
  } catch {
    alert('Could not open url', 'Sorry there was a problem opening this url.');
  }
}

export async function callNumber(number: string, alert: ShowAlert): Promise<void> {
  try {
    await Linking.openURL(phoneAddress(number));
  } catch {
    alert('Could not complete call', 'Sorry there was a problem with this number.');
  }
}
