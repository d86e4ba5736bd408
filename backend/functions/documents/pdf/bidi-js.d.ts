declare module 'bidi-js' {
  interface EmbeddingLevels {
    /** One for each UTF-16 unit of the text; odd ones run from right to left. */
    levels: Uint8Array;
  }

  export default function createBidi(): {
    getEmbeddingLevels(text: string, direction?: 'ltr' | 'rtl'): EmbeddingLevels;
    getReorderedIndices(text: string, levels: EmbeddingLevels): number[];
    getMirroredCharacter(character: string): string | null;
  };
}
