import { type NavigationProp, useNavigation } from '@react-navigation/native';
import { useEffect } from 'react';
import { useUpdatedRef } from '@/components/hooks/hooks';
import type { LinkMessageTypes } from '@/domain/constants';
import type { PlannerStart, Routes } from '@/services/navigation/routes';
import { readId } from './parameters';

type Handlers = Partial<Record<LinkMessageTypes, (ids: { workDay?: string; schedule?: string }) => void>>;

/**
 * Does what a link asks of a planner, once: the action and the day leave the address, so that a reload neither repeats the one
 * nor goes back to the other, days later.
 */
export function usePlannerLink(link: PlannerStart | undefined, handlers: Handlers): void {
  const navigation = useNavigation<NavigationProp<Routes, 'my-hours'>>();
  const latest = useUpdatedRef(handlers);
  const { action, workDay, schedule, initialDate, date } = link ?? {};
  const hasDay = Boolean(initialDate || date);
  useEffect(() => {
    if (!action && !hasDay) return;
    const [, handle] = Object.entries(latest.current).find(([type]) => type === action) ?? [];
    handle?.({ workDay: readId(workDay), schedule: readId(schedule) });
    navigation.setParams({ action: undefined, initialDate: undefined, date: undefined });
  }, [navigation, latest, action, hasDay, workDay, schedule]);
}
