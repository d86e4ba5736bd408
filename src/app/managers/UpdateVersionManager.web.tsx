/** A browser gets the newest version with the page. */
export const UpdateVersionManager = () => null;
