import { CursorModal } from './CursorModal';
import { OptionsList } from './OptionsList';
import type { OptionsModalProps } from './optionsModalProps';

export type { OptionsModalOption } from './options';

/** The actions for one item, in a menu at the pointer. */
export function OptionsModal({ visible, headerComponent, ...list }: OptionsModalProps) {
  return (
    <CursorModal visible={visible} onRequestClose={list.onRequestClose} headerComponent={headerComponent}>
      <OptionsList {...list} />
    </CursorModal>
  );
}
