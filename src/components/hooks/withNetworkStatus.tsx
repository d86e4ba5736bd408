import type { ComponentType } from 'react';
import { useAppSelector } from '@/store/hooks';

/** Passes on whether the device is online. */
export function withNetworkStatus<Props extends object>(Component: ComponentType<Props & { online: boolean }>) {
  return function WithNetworkStatus(props: Omit<Props, 'online'>) {
    const online = useAppSelector(({ network }) => network.connected);
    return <Component {...(props as Props)} online={online} />;
  };
}
