import { forceGoBack } from '@/services/navigation/leaving';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppSelector } from '@/store/hooks';
import { selectNavigationStack } from '@/store/selectors';

/** Leaves for the first screen. Does nothing until it is known who is signed in. */
export function useBackToApp(): () => void {
  const navigation = useAppNavigation();
  const stack = useAppSelector(selectNavigationStack);
  return () => {
    if (stack) forceGoBack(navigation, stack);
  };
}
