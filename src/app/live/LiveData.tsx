import { useEffect } from 'react';
import { getClockInCache } from '@/features/workdays/offline/clockInCache';
import { DataLoadingManager } from './DataLoadingManager';
import { IdentityManager } from './IdentityManager';

/** What runs beside the screens once somebody has signed in. A chunk of its own, since it brings the databases. */
export function LiveData() {
  useEffect(() => {
    // It sends the hours that an earlier run could not.
    getClockInCache();
  }, []);
  return (
    <>
      <DataLoadingManager />
      <IdentityManager />
    </>
  );
}
