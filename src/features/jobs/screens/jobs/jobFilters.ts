import type { Job } from '@/domain/records/job';

export interface JobFilters {
  search: string;
  orderBy: 'name' | 'date';
  view: 'active' | 'archived';
}

/** The jobs come in the order of their names, which those of one date keep. */
export const orderJobs = (jobs: readonly Job[], orderBy: JobFilters['orderBy']): readonly Job[] =>
  orderBy === 'name' ? jobs : [...jobs].sort((a, b) => (b.createdAt || 0) - (a.createdAt || 0));

export function searchJobs(jobs: readonly Job[], search: string): readonly Job[] {
  const text = search.toLowerCase();
  return text.trim() ? jobs.filter(({ name }) => (name ?? '').toLowerCase().includes(text)) : jobs;
}
