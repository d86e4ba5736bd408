export { cancelInvite, deleteEmployee, editEmployee, layoffEmployee, activateEmployee } from './operations/employees';
export { fetchEmployees, getEmployee, listenEmployees } from './operations/readEmployees';
export { addRole, deleteRole, loadRoles } from './operations/roles';
