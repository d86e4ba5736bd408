import { Fragment, type ReactNode } from 'react';
import { ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { EmptyText } from '@/components/feedback/emptyStates';
import { SvgIds } from '@/components/icons/Icon';
import { ImageModalProvider } from '@/components/media/ImageModalProvider';
import { FullBottomSheetModal } from '@/components/sheets/FullBottomSheetModal';
import type { ChatMessage } from '@/domain/records/chat';
import { t } from '@/i18n';

interface AnnouncementsModalProps {
  visible: boolean;
  announcements: readonly ChatMessage[];
  renderBubble: (message: ChatMessage, row: { announcementList: true; isLast: boolean }) => ReactNode;
  onRequestClose: () => void;
}

export const AnnouncementsModal = ({
  visible,
  announcements,
  renderBubble,
  onRequestClose,
}: AnnouncementsModalProps) => (
  <FullBottomSheetModal
    visible={visible}
    onRequestClose={onRequestClose}
    onLeave={onRequestClose}
    isSnapping
    headerComponent={() => (
      <ModalTitleHeader isSnapping title={t('common:announcements')} onRequestClose={onRequestClose} />
    )}
  >
    <ImageModalProvider>
      {announcements.map((message, index) => (
        <Fragment key={message.id}>
          {renderBubble(message, { announcementList: true, isLast: index === announcements.length - 1 })}
        </Fragment>
      ))}
      {announcements.length === 0 && (
        <EmptyText title={t('chatMessaging:announcements_empty')} svgId={SvgIds.announcement} />
      )}
    </ImageModalProvider>
  </FullBottomSheetModal>
);
