import { createContext, type ReactNode, use, useEffect, useId, useSyncExternalStore } from 'react';

const layers: string[] = [];
/** Those that dim what lies under them. */
const shades = new Set<string>();
const watchers = new Set<() => void>();
const LayerContext = createContext<string | undefined>(undefined);

interface ModalLayerProps {
  /** Set while the modal is open; a closing one gives way at once. */
  active: boolean;
  children: ReactNode;
}

/** Goes around the content of every dialog, sheet and menu, so that keys reach the topmost one alone. */
export function ModalLayer({ active, children }: ModalLayerProps) {
  const id = useId();
  useEffect(() => {
    if (!active) return;
    layers.push(id);
    tellWatchers();
    return () => {
      layers.splice(layers.indexOf(id), 1);
      tellWatchers();
    };
  }, [active, id]);
  return <LayerContext value={id}>{children}</LayerContext>;
}

/** Answers whether the component lies in the topmost open layer, or on the page while none is open. */
export function useIsTopLayer(): () => boolean {
  const id = use(LayerContext);
  return () => layers.at(-1) === id;
}

/** Whether a dialog lies over the component; it renders again when that changes. */
export function useIsCovered(): boolean {
  return !useSyncExternalStore(watchLayers, useIsTopLayer());
}

/** For the shade of a dialog: whether it is the one that dims the page. Several would make it darker with each dialog. */
export function useIsTopShade(): boolean {
  const id = use(LayerContext) ?? '';
  useEffect(() => {
    shades.add(id);
    tellWatchers();
    return () => {
      shades.delete(id);
      tellWatchers();
    };
  }, [id]);
  // The shade of a closing dialog goes with it.
  return useSyncExternalStore(
    watchLayers,
    () => !layers.includes(id) || layers.findLast((layer) => shades.has(layer)) === id,
  );
}

function watchLayers(watcher: () => void): () => void {
  watchers.add(watcher);
  return () => watchers.delete(watcher);
}

function tellWatchers(): void {
  for (const watcher of watchers) watcher();
}
