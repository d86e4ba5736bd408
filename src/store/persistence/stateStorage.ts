/** The stored state: the version that wrote it and one text for each slice. */
export interface StoredTexts {
  version?: number;
  slices: Record<string, string>;
}

/** Where the state is kept on the device. */
export interface StateStorage {
  read(): Promise<StoredTexts | null>;
  /**
   * Puts slices in place of their stored texts: all of them, or none when the write fails. False: somebody else had
   * written since, so that the whole state has to follow at once.
   */
  write(texts: StoredTexts, isWhole: boolean): Promise<boolean>;
}
