import type { Job } from '@/domain/records/job';
import { orderJobs, searchJobs } from './jobFilters';

const job = (id: string, name: string, createdAt: number): Job => ({
  id,
  name,
  createdAt,
  client: '',
  description: '',
  address: '',
  archived: false,
});
const jobs = [job('a', 'Attic', 0), job('b', 'Barn roof', 5), job('c', 'Carport', 9), job('d', 'Roof', 5)];

test.each([
  ['name', '  ', 'abcd'],
  ['date', '', 'cbda'],
  ['date', 'ROOF', 'bd'],
  ['name', ' roof', 'b'],
] as const)('ordered by %s and searched for "%s"', (orderBy, search, ids) => {
  expect(searchJobs(orderJobs(jobs, orderBy), search).map(({ id }) => id)).toEqual([...ids]);
});
