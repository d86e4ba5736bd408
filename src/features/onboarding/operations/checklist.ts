import AsyncStorage from '@react-native-async-storage/async-storage';
import { doc } from 'firebase/firestore';
import { CompanyOnboardingChecklistSteps as Steps } from '@/domain/constants';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { firestore } from '@/services/firebase/firestore';
import { addDocumentListener } from '@/services/listeners/firestoreListener';
import { removeDocument, writeDocuments } from '@/services/server/saveDocument';
import { caclulateChecklistProgress, type Checklist } from '../checklistSteps';

interface ChecklistFollower {
  onOpen: (checklist: Checklist) => void;
  /** A company that has no checklist counts as set up, but has nothing to celebrate. */
  onClosed: (isDone: boolean) => void;
}

/** Replaces whatever was done so far. */
export const startCompanyOnboardingCheckList = (pin: string): Promise<void> =>
  writeDocuments((transaction) => transaction.set(checklistOf(pin), { [Steps.CREATE_COMPANY]: { complete: true } }));

export async function completeCompanyOnboardingStep(pin: string, step: Steps): Promise<void> {
  await writeDocuments((transaction) =>
    transaction.set(checklistOf(pin), { [step]: { complete: true } }, { merge: true }),
  );
  void trackAmplitude(AmplitudeEvents.get_started_step, { step });
  void logFirebaseEvent(`ob_cl_${step.replaceAll('-', '_')}`);
}

/** Follows a company's checklist until it is done or gone, then closes it on this device for good. */
export function followChecklist(pin: string, { onOpen, onClosed }: ChecklistFollower): () => void {
  let isStopped = false;
  let stopListening: (() => void) | undefined;
  const stop = () => {
    isStopped = true;
    stopListening?.();
  };
  const deliver = (checklist: Checklist | null) => {
    const isDone = caclulateChecklistProgress(checklist) === 1;
    if (checklist && !isDone) return onOpen(checklist);
    stop();
    onClosed(isDone);
    completeChecklist(pin).catch(ignore);
  };
  void AsyncStorage.getItem(closedKey(pin))
    .catch(ignore)
    .then((closed) => {
      if (!closed && !isStopped) stopListening = listenToCompanyOnboardingChecklist(pin, deliver);
    });
  return stop;
}

/** Delivers only what the server has confirmed: offline the SDK reports a document it has never seen as missing. */
const listenToCompanyOnboardingChecklist = (pin: string, onChange: (checklist: Checklist | null) => void) =>
  addDocumentListener(
    'company_onboarding_checklist',
    checklistOf(pin),
    (snapshot) => {
      const { fromCache, hasPendingWrites } = snapshot.metadata;
      if (!fromCache && !hasPendingWrites) onChange(snapshot.data() ?? null);
    },
    undefined,
    { includeMetadataChanges: true },
  );

async function completeChecklist(pin: string): Promise<void> {
  await AsyncStorage.setItem(closedKey(pin), 'TRUE').catch(ignore);
  await removeDocument(checklistOf(pin));
  void logFirebaseEvent('ob_cl_complete');
}

const checklistOf = (pin: string) => doc(firestore(), 'CompanyOnboardingChecklist', pin);

const closedKey = (pin: string) => `COMPANY_ONBOARDING_COMPLETE-${pin}`;

/** The checklist is an aid: its failures disturb nobody. */
function ignore(): void {}
