import { useRef } from 'react';
import type { ModalHandle } from '@/components/dialogs/useModalRef';
import type { DrawerContentProps } from '@/components/drawer/DrawerContent';
import { DrawerItem } from '@/components/drawer/DrawerItem';
import { SvgIds } from '@/components/icons/Icon';
import { hasTutorialVideos } from '@/features/onboarding';
import { TutorialVideosModal } from '@/features/onboarding/views';
import { t } from '@/i18n';

/** The entry that opens the walkthrough videos. */
export function HelpItem({
  featuredVideos,
  onOpen,
}: Pick<DrawerContentProps, 'featuredVideos'> & { onOpen: () => void }) {
  const videos = useRef<ModalHandle>(null);
  if (!hasTutorialVideos()) return null;
  const open = () => {
    videos.current?.open();
    onOpen();
  };
  return (
    <>
      <DrawerItem icon={SvgIds.info} text={t('common:help')} onPress={open} />
      <TutorialVideosModal ref={videos} hideButton placement="drawer" featuredVideoIds={featuredVideos} />
    </>
  );
}
