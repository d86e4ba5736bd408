import type { Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { SheetModal } from '@/components/sheets/SheetModal';
import { SheetScrollView } from '@/components/sheets/sheetViews';
import { Text } from '@/components/text/Text';
import { AppTheme, HORIZONTAL_PADDING, spacing } from '@/components/theme';
import { type ModalHandle, useModalRef } from '@/components/dialogs/useModalRef';
import { introduction, sections } from './termsOfUse';

/** English in every language. */
export function TermsOfUseModal({ ref }: { ref?: Ref<ModalHandle> }) {
  const { visible, close } = useModalRef(ref);
  const { bottom } = useSafeAreaInsets();
  return (
    <SheetModal
      isSnapping
      visible={visible}
      onRequestClose={close}
      headerComponent={() => (
        <ModalTitleHeader
          isSnapping
          title="Terms of Use"
          titleStyle={AppTheme.titleExtraLarge}
          onRequestClose={close}
          style={AppTheme.borderLightBottom}
        />
      )}
    >
      {/* Without a control inside, keys would not reach the text to scroll it. */}
      <SheetScrollView tabIndex={0} contentContainerStyle={[styles.text, { paddingBottom: bottom + spacing('lg') }]}>
        <Text>{introduction}</Text>
        {sections.map(({ title, paragraphs }, section) => (
          <View key={title} style={styles.section}>
            <Text role="heading" style={AppTheme.titleMedium}>{`${section + 1}. ${title}`}</Text>
            {paragraphs.map((paragraph, index) => (
              <Text key={paragraph}>{`${section + 1}.${index + 1} ${paragraph}`}</Text>
            ))}
          </View>
        ))}
      </SheetScrollView>
    </SheetModal>
  );
}

const styles = StyleSheet.create({
  text: { gap: spacing('lg'), paddingHorizontal: HORIZONTAL_PADDING, paddingTop: spacing('lg') },
  section: { gap: spacing('sm') },
});
