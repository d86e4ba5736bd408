export { listenEmployees } from './listeners/employees';
export { activateEmployee, deleteEmployee, editEmployee, layoffEmployee } from './operations/employees';
export { fetchEmployees } from './operations/readEmployees';
export { loadRoles } from './operations/roles';
