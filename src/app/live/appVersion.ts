import AsyncStorage from '@react-native-async-storage/async-storage';
import { compareVersions } from '@/domain/platform/versions';
import { identity } from '@/services/reporting/identity';

const KEY = 'APP_VERSION';
const LAST_WITHOUT_ROUNDING = '20.3.0';
const DELAY = 500;

/** Notes which version runs here, and tells admins once of the quarter-hour rounding that came with an update. */
export async function noteAppVersion(isAdmin: boolean, tellOfRounding?: () => void): Promise<void> {
  try {
    const last = await AsyncStorage.getItem(KEY);
    if (last === identity.version) return;
    const isNews = last && compareVersions(last, LAST_WITHOUT_ROUNDING) <= 0;
    if (isNews && isAdmin && tellOfRounding) setTimeout(tellOfRounding, DELAY);
    await AsyncStorage.setItem(KEY, identity.version);
  } catch {
    // The device keeps nothing: the next start tries again.
  }
}
