/** The browser shows its downloads itself. */
export const FileLoadingToast = () => null;
