import { type NavigationProp, useNavigation } from '@react-navigation/native';
import { useEffect } from 'react';
import { useUpdatedRef } from '@/components/hooks/hooks';
import type { LinkMessageTypes } from '@/domain/constants';
import type { PlannerLink, Routes } from '@/services/navigation/routes';
import { readId } from './parameters';

type Handlers = Partial<Record<LinkMessageTypes, (ids: { workDay?: string; schedule?: string }) => void>>;

/** Does what a link asks of a planner, once: the action leaves the address, so that a reload does not repeat it. */
export function usePlannerLink(link: PlannerLink | undefined, handlers: Handlers): void {
  const navigation = useNavigation<NavigationProp<Routes, 'planner'>>();
  const latest = useUpdatedRef(handlers);
  const { action, workDay, schedule } = link ?? {};
  useEffect(() => {
    if (!action) return;
    const [, handle] = Object.entries(latest.current).find(([type]) => type === action) ?? [];
    handle?.({ workDay: readId(workDay), schedule: readId(schedule) });
    navigation.setParams({ action: undefined });
  }, [navigation, latest, action, workDay, schedule]);
}
