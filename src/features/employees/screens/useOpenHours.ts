import { useCallback } from 'react';
import type { Employee } from '@/domain/records/people';
import { navigationToEmployeeHoursScreen } from '@/services/navigation/leaving';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppSelector } from '@/store/hooks';
import { getActiveUser, isAdmin } from '@/store/selectors';

/** What a press on a member's row does. */
export function useOpenHours() {
  const navigation = useAppNavigation();
  const admin = useAppSelector(isAdmin);
  const ownId = useAppSelector((state) => getActiveUser(state).id);
  return useCallback(
    ({ id }: Employee) => navigationToEmployeeHoursScreen(navigation, admin, ownId, id),
    [navigation, admin, ownId],
  );
}
