import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import { createPortal } from 'react-dom';

/**
 * For content that a window's width puts into another place: `slot` says where it lies, and `outlet`, which always stands in
 * the same place, draws it. So a form that was opened from it stays when a tablet is turned. Nothing is drawn before the
 * first slot is.
 */
export function useOneHost(content: ReactNode): { slot: ReactNode; outlet?: ReactNode } {
  const [host] = useState(createHost);
  const [isUsed, setUsed] = useState(false);
  return {
    slot: <Slot host={host} onUse={setUsed} />,
    outlet: isUsed && createPortal(content, host),
  };
}

function Slot({ host, onUse }: { host: HTMLElement; onUse: (isUsed: boolean) => void }) {
  const place = useRef<View>(null);
  useLayoutEffect(() => {
    if (place.current instanceof HTMLElement) place.current.append(host);
    onUse(true);
  }, [host, onUse]);
  return <View ref={place} style={fill} />;
}

function createHost(): HTMLElement {
  const host = document.createElement('div');
  host.style.display = 'contents';
  return host;
}

const fill = { flex: 1 };
