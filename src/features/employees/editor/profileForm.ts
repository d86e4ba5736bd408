import { hasAccess } from '@/domain/company/access';
import { getUserColor, type PeopleColors } from '@/domain/company/colors';
import { checkForIsAdmin } from '@/domain/company/people';
import { formatCurrencyForDatabase } from '@/domain/pay/money';
import type { Company } from '@/domain/records/company';
import type { Employee } from '@/domain/records/people';

/** A member's profile as the editor's fields hold it. */
export interface ProfileForm {
  name: string;
  wage: string;
  roleId: string | null;
  regularWorkDay: string;
  color: string;
  isAdmin: boolean;
  /** The right that applies, whether it is the member's own or the company's default. */
  seesWages: boolean;
}

export function toForm(employee: Employee, company: Company, colors: PeopleColors): ProfileForm {
  const isAdmin = employee.isAdmin === true || checkForIsAdmin(company, employee.id);
  return {
    name: employee.name,
    wage: employee.wage === '0' ? '' : (employee.wage ?? ''),
    roleId: employee.roleId ?? null,
    regularWorkDay: String(employee.regularWorkDay ?? ''),
    color: getUserColor(company, employee, colors),
    isAdmin,
    seesWages: hasAccess(isAdmin, employee.access, company.employeeAccess, 'wages'),
  };
}

export function findMistake({ name, wage, regularWorkDay }: ProfileForm): 'name' | 'wage' | 'hours' | undefined {
  if (!name.trim()) return 'name';
  if (wage !== '' && !(parseFloat(wage) >= 0)) return 'wage';
  // The rules refuse these, which would look like a network error.
  const hours = parseFloat(regularWorkDay);
  return hours < 0 || hours > 24 ? 'hours' : undefined;
}

/**
 * The record to save and the one to compare it with. Both are the `stored` one, with the form as it was opened and as it
 * is now laid over: they differ in what the user changed, and not in what the form filled in or others changed meanwhile.
 */
export function toRecords(opened: ProfileForm, edited: ProfileForm, stored: Employee, currency?: string) {
  const before = { ...stored, ...toFields(opened, currency) };
  const after = { ...stored, ...toFields(edited, currency) };
  if (edited.isAdmin !== opened.isAdmin || edited.seesWages !== opened.seesWages) {
    after.access = { ...stored.access, wages: edited.seesWages };
  }
  // A colour that was never chosen follows the name: the one that the form showed is kept.
  if (after.name !== before.name && !stored.color) before.color = '';
  return { edited: after, opened: before };
}

function toFields({ name, wage, roleId, regularWorkDay, color, isAdmin }: ProfileForm, currency?: string) {
  const hours = parseFloat(regularWorkDay);
  return {
    name: name.trim(),
    wage: formatCurrencyForDatabase(wage, currency),
    roleId,
    regularWorkDay: Number.isFinite(hours) ? hours : null,
    color,
    isAdmin,
  };
}
