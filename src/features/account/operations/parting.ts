import type { FormerMember, Parting } from '@/domain/records/company';
import { readValue } from '@/services/firebase/database';

/** The latest one. Nothing for those who have left by themselves, or are new. */
export async function readParting(userId: string): Promise<Parting | null> {
  const [former, closedAt] = await Promise.all([
    // Old records tell nothing.
    readValue<Record<string, FormerMember | true>>(`FormerMembers/${userId}`),
    readValue<number>(`ClosedCompanies/${userId}`),
  ]);
  const partings: Parting[] = Object.values(former ?? {}).flatMap((one) =>
    one === true || one.hasLeft ? [] : { reason: 'laid_off', at: one.since },
  );
  if (closedAt) partings.push({ reason: 'company_deleted', at: closedAt });
  return partings.toSorted((one, other) => one.at - other.at).at(-1) ?? null;
}
