import type { AccessSettings } from './company';

/** A member of a company other than its owner. */
export interface Employee {
  /** User id; the join PIN while pending. */
  id: string;
  name: string;
  email?: string;
  /** Decimal text, "" or "0" when not set; stored apart and laid over in memory, absent without the right to see it. */
  wage?: string;
  roleId?: string | null;
  /** Hours of a regular work day; 8 when not set. */
  regularWorkDay?: number | null;
  color?: string | null;
  isAdmin?: boolean;
  /** Own settings, read before the company's `employeeAccess`. */
  access?: AccessSettings | null;
  /** No account is linked yet. */
  pending?: boolean;
  /** Join PIN. */
  pin?: string;
  /** Laid off. */
  deleted?: boolean;
  /** They cannot sign in any more: whoever comes back joins anew. */
  accountDeleted?: boolean;
  /** When the member left by themself, in ms since the epoch. */
  leftAt?: number;
  /** Fields the member keeps for themself; laid over the record for that member only. */
  personalData?: Partial<Omit<Employee, 'personalData'>>;
}

/** A member without an account; `id` and `pin` are the join PIN. */
export interface PendingEmployee extends Employee {
  pending: true;
  pin: string;
}

/** A named group of employees, used as a filter. */
export interface Role {
  id: string;
  title: string;
}

/** The signed-in user, with the fields of their own `Employee` record once it is loaded. */
export interface ActiveUser extends Partial<Omit<Employee, 'id' | 'name' | 'email'>> {
  /** Null when nobody is signed in. */
  id: string | null;
  name: string | null;
  email: string | null;
  emailVerified?: boolean;
}
