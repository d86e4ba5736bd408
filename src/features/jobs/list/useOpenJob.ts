import { useCallback } from 'react';
import type { Job } from '@/domain/records/job';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';

/** What a press on a job's row does. */
export function useOpenJob() {
  const navigation = useAppNavigation();
  return useCallback(({ id }: Job) => navigation.navigate('job-details', { jobId: id }), [navigation]);
}
