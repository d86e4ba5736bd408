import { shallowEqual } from 'react-redux';
import type { Employee } from '@/domain/records/people';
import { useAppSelector } from '@/store/hooks';
import { makeUserCache } from '@/store/selectors';

/** The records of these people in their order, without those who are not known. */
export function useMembers(ids: readonly string[]): Employee[] {
  return useAppSelector((state) => ids.flatMap((id) => makeUserCache(state)[id] ?? []), shallowEqual);
}
