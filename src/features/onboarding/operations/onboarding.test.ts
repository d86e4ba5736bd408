/*
 * Runs the checklist and review operations against a test server, with only the device's storage
 * replaced by a map in memory. The server, the map and the signed-in user are shared by all tests,
 * so each test signs in a user of its own, whose id also keys its records. Signing up signs the
 * user in as well, which is why no test has to do so separately after `signUp`.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { createUserWithEmailAndPassword, signInWithEmailAndPassword } from 'firebase/auth';
import { disableNetwork, doc, enableNetwork, getDoc, getDocFromServer, onSnapshot, setDoc } from 'firebase/firestore';
import { onTestFinished, vi } from 'vitest';
import { authentication } from '@/services/firebase/auth';
import { firestore } from '@/services/firebase/firestore';
import { setServer } from '@/services/server/serverUrl';
import { startTestServer } from '../../../../backend/functions/shared/testServer';
import { caclulateChecklistProgress, checklistSteps } from '../checklistSteps';
import { completeCompanyOnboardingStep, followChecklist, startCompanyOnboardingCheckList } from './checklist';
import { isReviewDue, markReviewSeen } from './reviewRequest';

// The map is created inside the factory because `vi.mock` is hoisted above the rest of the file.
// It outlives each test, so marks stay set until `clear`.
vi.mock('@react-native-async-storage/async-storage', () => {
  const items = new Map<string, string>();
  return {
    default: {
      getItem: async (key: string) => items.get(key) ?? null,
      setItem: async (key: string, value: string) => void items.set(key, value),
      clear: async () => items.clear(),
    },
  };
});

/**
 * Awaited at the top level, so the server is up and its address set before a test begins.
 */
const server = await startTestServer();
afterAll(server.stop);
setServer(server);

/**
 * Repeats the check until it stops throwing, for 30 seconds at most.
 */
const eventually = (check: () => unknown) => vi.waitFor(check, 30_000);

/** An owner's PIN is their id. */
const signUp = async (name: string) =>
  (await createUserWithEmailAndPassword(authentication(), `${name}@people.test`, 'correct horse')).user.uid;

/**
 * Records what the follower reports, in order: a share for each open checklist, then how it was
 * closed. It is stopped at the end of the test, even of a failed one.
 */
function follow(pin: string) {
  const seen: (number | 'done' | 'gone')[] = [];
  const stop = followChecklist(pin, {
    onOpen: (checklist) => seen.push(caclulateChecklistProgress(checklist)),
    onClosed: (isDone) => seen.push(isDone ? 'done' : 'gone'),
  });
  onTestFinished(stop);
  return seen;
}

test('a checklist grows step by step, and its last step closes it for good on this device', async () => {
  const pin = await signUp('ann');
  await startCompanyOnboardingCheckList(pin);
  const seen = follow(pin);
  await eventually(() => expect(seen).toEqual([0.2]));
  // The first step is skipped because the start has already ticked it.
  for (const { id } of checklistSteps.slice(1)) await completeCompanyOnboardingStep(pin, id);
  // Only the last entry is compared, since the shares in between are not what this test is about.
  await eventually(() => expect(seen.at(-1)).toBe('done'));
  const record = doc(firestore(), 'CompanyOnboardingChecklist', pin);
  // `onClosed` is called before the record is removed, so its removal has to be awaited
  // separately.
  await eventually(async () => expect((await getDocFromServer(record)).exists()).toBe(false));

  const later = follow(pin);
  await startCompanyOnboardingCheckList(pin);
  // The new record exists, but the mark on this device keeps the follower from listening. This
  // round trip gives a listener time to report, if there were one.
  await getDocFromServer(record);
  expect(later).toEqual([]);
});

// The server confirms that there is no record: the share is 0, so the follower closes with
// `false`.
test('a company without one has nothing to celebrate', async () => {
  const seen = follow(await signUp('bob'));
  await eventually(() => expect(seen).toEqual(['gone']));
});

test('a start without a connection does not close the checklist', async () => {
  // Begun on another device, so that this one's cache knows nothing of it.
  const { uid: pin, email, password, firestore: elsewhere } = await server.connect();
  await setDoc(doc(elsewhere, 'CompanyOnboardingChecklist', pin), { 'create-company': { complete: true } });
  await signInWithEmailAndPassword(authentication(), email, password);
  await disableNetwork(firestore());
  const seen = follow(pin);
  // A later listener hears from the empty cache after this one has.
  const record = doc(firestore(), 'CompanyOnboardingChecklist', pin);
  await getDoc(record).catch(() => {});
  // Resolves with the first snapshot, which comes from the cache because the network is off.
  await new Promise((heard) => onTestFinished(onSnapshot(record, heard)));
  // Had the cache's missing document been delivered, this would hold 'gone', and the mark checked
  // below would be set.
  expect(seen).toEqual([]);
  await enableNetwork(firestore());
  await eventually(() => expect(seen).toEqual([0.2]));
  expect(await AsyncStorage.getItem(`COMPANY_ONBOARDING_COMPLETE-${pin}`)).toBeNull();
});

test('a review is asked for once of each user, and once on each device', async () => {
  const dan = await signUp('dan');
  const settings = doc(firestore(), 'UserSettings', dan);
  // An unrelated field, to show at the end that marking the review merges into the record.
  await setDoc(settings, { tips: true });
  expect(await isReviewDue(dan)).toBe(true);
  await markReviewSeen(dan);
  // This user has no record, so the answer can only come from the mark on the device.
  expect(await isReviewDue('somebody-else')).toBe(false);
  await AsyncStorage.clear();
  // With the device's mark cleared, it is the user's record on the server that answers.
  expect(await isReviewDue(dan)).toBe(false);
  expect((await getDocFromServer(settings)).get('tips')).toBe(true);
});
