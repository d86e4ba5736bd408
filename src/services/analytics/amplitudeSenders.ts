import { settings } from '@/settings';
import type { Senders } from './reports';

/** The library is fetched when it is first needed, so that it does not hold up the first screen. */
async function start() {
  const amplitude = await import('@amplitude/analytics-react-native');
  await amplitude.init(settings.AMPLITUDE_API_KEY).promise;
  return amplitude;
}

let started: ReturnType<typeof start> | undefined;

async function getAmplitude() {
  if (!settings.AMPLITUDE_API_KEY) return undefined;
  started ??= start();
  try {
    return await started;
  } catch (error) {
    started = undefined;
    throw error;
  }
}

export const amplitudeSenders = {
  amplitudeStart: getAmplitude,
  amplitudeEvent: async (...event) => (await getAmplitude())?.track(...event).promise,
  amplitudeUser: async (userId) => (await getAmplitude())?.setUserId(userId),
  async amplitudeUserProperties(properties) {
    const amplitude = await getAmplitude();
    if (!amplitude) return;
    const identify = new amplitude.Identify();
    for (const [name, value] of Object.entries(properties)) identify.set(name, value);
    await amplitude.identify(identify).promise;
  },
} satisfies Partial<Senders>;
