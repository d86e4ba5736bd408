import { isAvailableAsync, requestReview } from 'expo-store-review';
import { Linking } from 'react-native';
import { ownStorePage } from '../stores';

const REVIEW_DELAY = 100;

export function rateApp(preferInApp = true, review = false): void {
  // The stores do not tell whether anybody rated.
  setTimeout(() => void openStore(preferInApp).catch(() => {}), review ? REVIEW_DELAY : 0);
}

async function openStore(preferInApp: boolean): Promise<void> {
  if (!preferInApp || !(await promptInApp())) await Linking.openURL(ownStorePage());
}

async function promptInApp(): Promise<boolean> {
  try {
    if (!(await isAvailableAsync())) return false;
    await requestReview();
    return true;
  } catch {
    return false;
  }
}
