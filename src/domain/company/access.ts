import type { AccessSettings } from '../records/company';

/**
 * Whether somebody may see or work in a guarded area. The own setting comes before the company's default; wages are for
 * admins only and can be taken from them, clients and invoices are for admins always and can be given to others.
 */
export function hasAccess(
  isAdmin: boolean,
  access: AccessSettings | null | undefined,
  employeeAccess: AccessSettings | null | undefined,
  kind: keyof AccessSettings,
): boolean {
  const setting = access?.[kind] ?? employeeAccess?.[kind];
  return kind === 'wages' ? isAdmin && setting !== false : isAdmin || setting === 'edit';
}
