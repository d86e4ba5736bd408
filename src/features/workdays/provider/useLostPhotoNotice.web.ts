/** The camera of a browser belongs to its page. */
export function useLostPhotoNotice(): void {}
