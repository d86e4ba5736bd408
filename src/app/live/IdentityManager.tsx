import { useEffect } from 'react';
import { identifyCompany } from '@/services/analytics/identity';
import { useAppSelector } from '@/store/hooks';
import { getCompany, isAdmin, isOwner, isViewingAs } from '@/store/selectors';

/** Tells product analytics what the user is in the active company. Draws nothing. */
export const IdentityManager = () => {
  const { pin, name } = useAppSelector(getCompany);
  const position = useAppSelector((state) => (isOwner(state) ? 'owner' : isAdmin(state) ? 'admin' : 'worker'));
  const isViewing = useAppSelector(isViewingAs);
  useEffect(() => {
    if (pin && !isViewing) void identifyCompany({ pin, name, position });
  }, [pin, name, position, isViewing]);
  return null;
};
