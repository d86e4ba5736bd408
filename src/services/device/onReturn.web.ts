/** The focus, not the visibility: a window beside another one stays visible. */
export function onReturn(callback: () => void): () => void {
  window.addEventListener('focus', callback);
  return () => window.removeEventListener('focus', callback);
}
