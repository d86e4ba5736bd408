import { useState } from 'react';

/** The record that a form was opened with, as an object of its own: by that its saves know the earlier tries of this opening. */
export function useOpened<Model extends object | null>(stored: Model): Model {
  const [opened] = useState(() => stored && { ...stored });
  return opened;
}
