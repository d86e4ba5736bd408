import { useEffect } from 'react';
import { AccessibilityInfo } from 'react-native';

/** Says each new text to whoever uses a screen reader. Nobody sees it. */
export function Announcement({ text }: { text: string }) {
  useEffect(() => {
    if (text) AccessibilityInfo.announceForAccessibility(text);
  }, [text]);
  return null;
}
