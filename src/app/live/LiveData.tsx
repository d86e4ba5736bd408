import { IdentityManager } from './IdentityManager';
import { DataLoadingManager } from './DataLoadingManager';

/** What runs beside the screens once somebody has signed in. A chunk of its own, since it brings the databases. */
export const LiveData = () => (
  <>
    <DataLoadingManager />
    <IdentityManager />
  </>
);
