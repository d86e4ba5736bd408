import { useEffect, useState } from 'react';
import { openUncovered } from '@/components/hooks/layers';
import { rootNavigation } from '@/services/navigation/navigationRef';
import { useAppSelector } from '@/store/hooks';
import { selectNavigationStack } from '@/store/selectors';
import { followLinks } from './followLinks';
import { acceptsLink, type DeepLink } from './links';

/** Time for the screens of a new stack to be put in place. */
const OPENING_DELAY = 100;

/** Opens the screens that links lead to, each as soon as it can be reached. Of several waiting links the last one counts. */
export function DeepLinking() {
  const stack = useAppSelector(selectNavigationStack);
  const [link, setLink] = useState<DeepLink>();
  useEffect(() => followLinks(setLink), []);
  useEffect(() => {
    if (!link || !acceptsLink(stack, link)) return undefined;
    const timer = setTimeout(() => {
      setLink(undefined);
      openUncovered(() => rootNavigation.navigate(...link.route));
    }, OPENING_DELAY);
    return () => clearTimeout(timer);
  }, [link, stack]);
  return null;
}
