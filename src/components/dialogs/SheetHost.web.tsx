/** The browser has no sheets, only what is opened through a portal. */
export { PortalHost as SheetHost } from '../hosts/Portal';
