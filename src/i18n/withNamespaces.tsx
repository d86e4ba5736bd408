import { type ComponentType, useSyncExternalStore } from 'react';
import type { BoundLookup, Namespace, PlaceholderValues } from './keys';
import { translator } from './index';

/**
 * The texts of one namespace for a view; undefined until the translations are there.
 * Keys without a namespace belong to this one, whatever other namespaces the view uses.
 */
export const useNamespace = <N extends Namespace>(namespace: N): BoundLookup<N> | undefined =>
  useTranslationsReady() ? boundTo(namespace) : undefined;

export const useTranslationsReady = (): boolean => useSyncExternalStore(onInitialized, () => translator.isInitialized);

/** Binds a view to its namespaces: it gets `t` and shows nothing before the translations are there. */
export const withNamespaces =
  <N extends Namespace>(namespaces: N | readonly [N, ...Namespace[]]) =>
  <Props extends { t: BoundLookup<N> }>(View: ComponentType<Props>): ComponentType<Omit<Props, 't'>> => {
    const namespace = typeof namespaces === 'string' ? namespaces : namespaces[0];
    const Bound = (props: Omit<Props, 't'>) => {
      const t = useNamespace(namespace);
      return t ? <View {...({ ...props, t } as Props)} /> : null;
    };
    Bound.displayName = `Texts(${View.displayName ?? View.name})`;
    return Bound;
  };

const onInitialized = (listener: () => void) => {
  translator.on('initialized', listener);
  return () => translator.off('initialized', listener);
};

const lookups = new Map<Namespace, (key: string, values?: PlaceholderValues) => string>();

/** One function per namespace, so that memoised views keep their properties. */
const boundTo = (namespace: Namespace) => {
  const held = lookups.get(namespace);
  if (held) return held;
  const lookup = (key: string, values?: PlaceholderValues) => translator.t(key, { ...values, ns: namespace });
  lookups.set(namespace, lookup);
  return lookup;
};
