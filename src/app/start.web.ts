import './builtIns';
import './quietConsole';
import { watchSteps } from '@/components/dialogs/historySteps';
import { onModuleLoadFailure, refreshOutdatedBuild } from '@/domain/platform/modules';
import { endTransactionsWithPage } from '@/services/device/openTransactions';
import { identity } from '@/services/reporting/identity';

// A part that is missing on the server belongs to a build that has been replaced.
onModuleLoadFailure(() => void refreshOutdatedBuild(identity, window));

watchSteps();
endTransactionsWithPage();

// A page that the browser has kept while another one was open comes back without its databases.
window.addEventListener('pageshow', ({ persisted }) => {
  if (persisted) window.location.reload();
});
