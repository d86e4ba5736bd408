/** Phones have no keys that confirm. */
export function useKeyPress(_key: string, _onPress: () => void): void {}
