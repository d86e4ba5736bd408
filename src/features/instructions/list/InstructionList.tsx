import { memo } from 'react';
import { FlatList, type FlatListProps, Platform, type StyleProp, type ViewStyle } from 'react-native';
import { EmptyText } from '@/components/feedback/emptyStates';
import { SvgIds } from '@/components/icons/Icon';
import { withImageModal } from '@/components/media/ImageModalProvider';
import { scrollDefaults } from '@/components/scrolling/ScrollView';
import type { Instruction } from '@/domain/records/instruction';
import { t } from '@/i18n';
import { InstructionItem, type InstructionItemSettings } from './InstructionItem';

type ListSettings = Pick<
  FlatListProps<Instruction>,
  'style' | 'contentContainerStyle' | 'scrollEnabled' | 'ListEmptyComponent'
>;

export interface InstructionListProps extends InstructionItemSettings, ListSettings {
  instructions?: readonly Instruction[] | null;
  emptyListStyle?: StyleProp<ViewStyle>;
}

/** Saved instructions. A `ListEmptyComponent` of null shows nothing for an empty list. */
export const InstructionList = memo(
  withImageModal(function InstructionList(props: InstructionListProps) {
    const { instructions, emptyListStyle, style, contentContainerStyle, ...rest } = props;
    const {
      // It mostly lies in a page that scrolls. In the browser a locked list would keep fingers from moving that page.
      scrollEnabled = Platform.OS === 'web',
      ListEmptyComponent = (
        <EmptyText svgId={SvgIds.task} title={t('translation:empty_notes')} style={emptyListStyle} />
      ),
      ...item
    } = rest;
    const data = instructions?.filter(Boolean) ?? [];
    return (
      <FlatList
        {...scrollDefaults}
        {...{ data, style, contentContainerStyle, scrollEnabled, ListEmptyComponent }}
        keyExtractor={({ id }) => id}
        renderItem={({ item: instruction, index }) => (
          <InstructionItem {...item} instruction={instruction} lastItem={index === data.length - 1} />
        )}
      />
    );
  }),
);
