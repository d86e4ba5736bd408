import { type ReactNode, Suspense, useMemo, useState } from 'react';
import { lazyView } from '@/components/hosts/lazyView';
import { useAppDispatch } from '@/store/hooks';
import { setActiveTip } from '../tipActions';
import { type TipRequest, TutorialOverlayContext } from './tipsContext';

const TipsOverlay = lazyView(() => import('./TipsOverlay'), 'TipsOverlay');

/** Shows the tips of the controls inside it. The app has one, and so has every dialog and full sheet. */
export function TipsProvider({ children }: { children: ReactNode }) {
  const dispatch = useAppDispatch();
  const [request, setRequest] = useState<TipRequest>();
  const overlay = useMemo(
    () => ({
      setTutorialOverlay(next: TipRequest) {
        setRequest(next);
        dispatch(setActiveTip(next.tipGroup, next.tip));
      },
    }),
    [dispatch],
  );
  return (
    <TutorialOverlayContext value={overlay}>
      {children}
      <Suspense>{request && <TipsOverlay {...request} />}</Suspense>
    </TutorialOverlayContext>
  );
}
