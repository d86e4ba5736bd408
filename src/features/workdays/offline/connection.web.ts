/** The SDK follows the browser's own signals. */
export function hurryConnection(): void {}
