import { type ComponentType, useEffect, useRef, useState } from 'react';

/** For a form that holds its state above its dialog: each opening starts it afresh, and a closed one may still fade out. */
export function withFreshStart<Props extends { visible: boolean }>(Form: ComponentType<Props>) {
  return function WithFreshStart(props: Props) {
    const { visible } = props;
    const [opening, setOpening] = useState({ visible: false, count: 0 });
    if (visible !== opening.visible) {
      setOpening({ visible, count: opening.count + Number(visible) });
      return null;
    }
    return opening.count > 0 ? <Form key={opening.count} {...props} /> : null;
  };
}

/** Tells a late answer whether its form is still the one on show. */
export function useIsOpen(visible: boolean): () => boolean {
  const isOpen = useRef(visible);
  useEffect(() => {
    isOpen.current = visible;
    return () => {
      isOpen.current = false;
    };
  }, [visible]);
  return () => isOpen.current;
}
