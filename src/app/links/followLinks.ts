import { Linking, Platform } from 'react-native';
import { initAppsFlyer, onAppsFlyerLink } from '@/services/analytics/appsFlyer';
import { wasRestarted } from '@/services/device/restart';
import { settings } from '@/settings';
import { type DeepLink, readAppAddress, readAttribution, readPageAddress } from './links';

/** The system and the attribution service both tell of a tapped link, the latter after asking its server. */
const SAME_TAP_MS = 10_000;

/** Hands over every link that the app is opened with, once. Returns the function that ends it. */
export function followLinks(open: (link: DeepLink) => void): () => void {
  const hosts = settings.LINK_HOSTS;
  let last = { text: '', time: 0 };
  const receive = (link: DeepLink | undefined) => {
    if (!link) return;
    const now = { text: JSON.stringify(link.route), time: Date.now() };
    if (now.text === last.text && now.time - last.time < SAME_TAP_MS) return;
    last = now;
    open(link);
  };
  const receiveAddress = (url: string) =>
    receive(Platform.OS === 'web' ? readPageAddress(url) : readAppAddress(url, hosts));

  const addresses = Linking.addEventListener('url', ({ url }) => receiveAddress(url));
  const stopAttribution = onAppsFlyerLink((found) => receive(readAttribution(found, hosts)));
  void initAppsFlyer();
  takeFirstAddress().then(
    (url) => url && receiveAddress(url),
    () => {},
  );
  return () => {
    addresses.remove();
    stopAttribution();
  };
}

let isFirstAddressTaken = false;

/** The address that the app was opened with. The system names it again and again, even after a restart. */
async function takeFirstAddress(): Promise<string | null> {
  if (isFirstAddressTaken) return null;
  isFirstAddressTaken = true;
  return (await wasRestarted()) ? null : Linking.getInitialURL();
}
