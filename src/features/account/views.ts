export { LogoRow } from './createCompany/LogoRow';
