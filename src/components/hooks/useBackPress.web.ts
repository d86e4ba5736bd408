/** Browsers go back through the page's history; dialogs close with the Escape key. */
export function useBackPress(_active: boolean, _onPress: () => void): void {}
