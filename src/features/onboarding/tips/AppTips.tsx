import type { ReactNode } from 'react';
import { TipsHostContext } from '@/components/hosts/TipsHost';
import { TipTargetContext, type TipTargetProps } from '@/components/hosts/TipTarget';
import { OverlayManagerView } from './OverlayManagerView';
import { TipsProvider } from './TipsProvider';

/** Mounted once, around the whole app: its own tips, and those of the kit's dialogs and buttons. */
export const AppTips = ({ children }: { children: ReactNode }) => (
  <TipsHostContext value={renderHost}>
    <TipTargetContext value={renderTarget}>
      <TipsProvider>{children}</TipsProvider>
    </TipTargetContext>
  </TipsHostContext>
);

const renderHost = (content: ReactNode) => <TipsProvider>{content}</TipsProvider>;

const renderTarget = ({ tipGroup, tip, ...props }: TipTargetProps): ReactNode =>
  tipGroup && tip && <OverlayManagerView {...props} tipGroup={tipGroup} tip={tip} />;
