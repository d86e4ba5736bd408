export { AvatarList } from './avatars/AvatarList';
export { EmployeeIdsList } from './avatars/EmployeeIdsList';
export { EmployeeModal } from './avatars/EmployeeModal';
export { EmployeeSelectButton } from './avatars/EmployeeSelectButton';
export { EmployeeSelectItem } from './avatars/EmployeeSelectItem';
export { EmployeeSimpleItem } from './avatars/EmployeeSimpleItem';
export { EmployeeSelect } from './picker/EmployeeSelect';
export { RolesModal } from './roles/RolesModal';
