import { createContext, type ReactNode, Suspense, useMemo, useState } from 'react';
import { lazyView } from '@/components/hosts/lazyView';
import { useAppDispatch } from '@/store/hooks';
import type { TipId } from '@/store/tips';
import { setActiveTip } from '../tipActions';
import type { TipHole } from './tipHole';

export interface TipRequest extends TipId {
  hole: TipHole;
  /** Of the dimming. */
  color?: string;
}

export const TutorialOverlayContext = createContext({ setTutorialOverlay: (_request: TipRequest) => {} });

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
