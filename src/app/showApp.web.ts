import { type ComponentType, createElement } from 'react';
import { createRoot } from 'react-dom/client';

export function showApp(App: ComponentType): void {
  const place = document.getElementById('root');
  if (place) createRoot(place).render(createElement(App));
}
