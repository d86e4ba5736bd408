export { listenEmployees } from './listeners/employees';
export { activateEmployee, cancelInvite, deleteEmployee, editEmployee, layoffEmployee } from './operations/employees';
export { fetchEmployees, getEmployee } from './operations/readEmployees';
export { addRole, deleteRole, loadRoles } from './operations/roles';
