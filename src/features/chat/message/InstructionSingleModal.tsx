import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { SheetModal } from '@/components/sheets/SheetModal';
import { SheetScrollView } from '@/components/sheets/sheetViews';
import { AppTheme, spacing } from '@/components/theme';
import type { Instruction } from '@/domain/records/instruction';
import { InstructionItem } from '@/features/instructions/views';
import { t } from '@/i18n';

interface InstructionSingleModalProps {
  instruction?: Instruction | null;
  visible: boolean;
  onRequestClose: () => void;
}

/** The task that a task chat is about. */
export function InstructionSingleModal({ instruction, visible, onRequestClose }: InstructionSingleModalProps) {
  const { bottom } = useSafeAreaInsets();
  return (
    <SheetModal
      visible={visible}
      onRequestClose={onRequestClose}
      onLeave={onRequestClose}
      tapToDismiss
      snapPoints={undefined}
      enableDynamicSizing
      headerComponent={() => <ModalTitleHeader isSnapping title={t('common:task')} onRequestClose={onRequestClose} />}
    >
      <SheetScrollView contentContainerStyle={[AppTheme.section, { paddingBottom: bottom + spacing('lg') }]}>
        <InstructionItem instruction={instruction ?? undefined} lastItem />
      </SheetScrollView>
    </SheetModal>
  );
}
