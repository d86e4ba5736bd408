export type MediaKind = 'image' | 'video';

/** One photo or video that somebody picked or recorded. */
export interface PickedMedia {
  /** In pixels. */
  width: number;
  height: number;
  /** Its address on this device. */
  uri: string;
  type: MediaKind;
}

export interface PickerEvents {
  /**
   * Something was chosen, and may take long to read: five large photos, or a film that comes from iCloud. Phones tell only when
   * they have read it, so there it is called as the picker opens, which covers the app.
   */
  onChosen?: () => void;
  /** Called when more were chosen: not every picker stops at the limit. Only the first ones come back. */
  onSurplus?: () => void;
}

export interface LibraryRequest extends PickerEvents {
  kind: MediaKind;
  /** How many may be chosen at once. */
  limit: number;
  /** The longest side of a photo in pixels, where less than the usual one is enough. */
  maxSize?: number;
}

/** The longest side of a photo in pixels, and how much of its quality stays. */
export const MAX_PHOTO_SIZE = 1600;
export const PHOTO_QUALITY = 0.8;

/** Enough to recognise a face, and small enough for one bar of signal. */
export const SELFIE_SIZE = 800;
export const SELFIE_QUALITY = 0.6;
