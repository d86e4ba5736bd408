/** The browser has no sheets: centre modals stand in for them. */
export { Fragment as SheetHost } from 'react';
