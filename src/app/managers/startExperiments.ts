import { Platform } from 'react-native';
import { setExperiments, startAmplitude } from '@/services/analytics/identity';
import { getRemoteConfigValues, initRemoteConfig } from '@/services/firebase/remoteConfig';

/** Starts product analytics and tells it which variants of experiments the user sees. The app does not wait for it. */
export async function startExperiments(): Promise<void> {
  void startAmplitude();
  try {
    await initRemoteConfig();
    const properties = getExperimentProperties(getRemoteConfigValues(), Platform.OS);
    if (Object.keys(properties).length > 0) await setExperiments(properties);
  } catch {
    // The app goes on with the values it has.
  }
}

/** "web_test_new_start" with the value "b" is told as "experiment_new_start". */
export function getExperimentProperties(values: Readonly<Record<string, string>>, platform: string) {
  const prefix = `${platform}_test`;
  const experiments = Object.entries(values).filter(([name, value]) => name.startsWith(prefix) && value);
  return Object.fromEntries(
    experiments.map(([name, value]) => [`experiment_${name.slice(prefix.length).replace('_', '')}`, value]),
  );
}
