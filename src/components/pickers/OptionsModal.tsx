import { BottomSheetView } from '@gorhom/bottom-sheet';
import { StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { OptionsList } from './OptionsList';
import type { OptionsModalProps } from './optionsModalProps';
import { SheetModal } from '../sheets/SheetModal';
import { spacing } from '../theme';

export type { OptionsModalOption } from './options';

/** The actions for one item, in a sheet as tall as its rows. */
export function OptionsModal({ visible, headerComponent, ...list }: OptionsModalProps) {
  const { bottom } = useSafeAreaInsets();
  return (
    <SheetModal
      visible={visible}
      onRequestClose={list.onRequestClose}
      onLeave={list.onRequestClose}
      headerComponent={headerComponent}
      snapPoints={undefined}
      enableDynamicSizing
    >
      <BottomSheetView style={[styles.content, { paddingBottom: bottom + spacing('sm') }]}>
        <OptionsList {...list} />
      </BottomSheetView>
    </SheetModal>
  );
}

const styles = StyleSheet.create({ content: { paddingTop: spacing('md') } });
