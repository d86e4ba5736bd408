/** The browser opens what it has downloaded. */
export const FileViewer = () => null;
