import type { Employee, Role } from '@/domain/records/people';
import type { Failure, NoFields } from './types';

export interface PeopleActions {
  EMPLOYEE_REQUEST: NoFields;
  /** By user id. */
  EMPLOYEE_REQUEST_SUCCESS: { employees: Record<string, Employee> };
  EMPLOYEE_REQUEST_FAILURE: Failure;
  UPDATE_EMPLOYEE: { id: string; employee: Employee };
  /** Lays a member off, or takes the invitation of a pending one back. */
  EMPLOYEE_DELETE_REQUEST: { employee: Employee };
  EMPLOYEE_DELETE_REQUEST_SUCCESS: { employee: Employee };
  EMPLOYEE_DELETE_REQUEST_FAILURE: { employee: Employee } & Failure;

  SELECT_ROLE: { roleId: string };
  DESELECT_ROLE: NoFields;
  ROLES_REQUEST: NoFields;
  /** By id; null when the company has none. */
  ROLES_REQUEST_SUCCESS: { roles: Record<string, Role> | null };
  ROLES_REQUEST_FAILURE: Failure;
  ROLES_ADD: { role: Role };
  ROLES_ADD_SUCCESS: { role: Role };
  ROLES_ADD_FAILURE: { role: Role } & Failure;
  ROLES_DELETE: { roleId: string };
  ROLES_DELETE_SUCCESS: { roleId: string };
  ROLES_DELETE_FAILURE: { roleId: string } & Failure;
}
