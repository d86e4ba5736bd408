import { type ReactNode, use, useRef, useState } from 'react';
import { type NativeScrollEvent, Platform, StyleSheet, View } from 'react-native';
import type { KeyboardAwareScrollViewRef } from 'react-native-keyboard-controller';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AppButton } from '@/components/buttons/AppButton';
import { useLayoutSize, useOnChange } from '@/components/hooks/hooks';
import { KeyboardAwareFooter } from '@/components/keyboard/KeyboardAwareFooter';
import { FOOTER_HEIGHT } from '@/components/keyboard/keyboardAwareFooterProps';
import { KeyboardScrollView } from '@/components/keyboard/KeyboardScrollView';
import { SheetScrollView } from '@/components/sheets/sheetViews';
import {
  AppTheme,
  colors,
  getHeaderHeight,
  MAX_CONTAINER_WIDTH,
  spacing,
  WEB_LAYOUT_PARENT_WIDTH,
} from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { t } from '@/i18n';
import { type SettingsFormProps, SettingsHost } from './contract';

interface Props extends Pick<SettingsFormProps, 'loading' | 'contentStyle' | 'renderListHeader'> {
  /** The blocks of the two columns of a wide page; elsewhere the second follow the first. */
  first: ReactNode;
  second: ReactNode;
  onSave: () => void;
  /** A page scrolls to its top when this turns true. */
  showTop?: boolean;
}

/** The scrolling blocks of a form, and its Save button. */
export const SettingsForm = (props: Props) =>
  use(SettingsHost).inSheet ? <InSheet {...props} /> : <OnPage {...props} />;

function InSheet({ first, second, loading, onSave, contentStyle, renderListHeader }: Props) {
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={AppTheme.flex}>
      <SheetScrollView style={AppTheme.flex} contentContainerStyle={[styles.sheet, contentStyle]}>
        {renderListHeader?.()}
        {first}
        {second}
      </SheetScrollView>
      <View style={[styles.sheetFooter, { paddingBottom: bottom + spacing('md') }]}>
        <AppButton highlighted title={t('common:save')} loading={loading} onPress={onSave} />
      </View>
    </View>
  );
}

function OnPage({ showTop, first, second, loading, onSave, contentStyle, renderListHeader }: Props) {
  const { onScrolled } = use(SettingsHost);
  const { top } = useSafeAreaInsets();
  const { webLayout } = useDimensions();
  const { layout, handleLayout } = useLayoutSize();
  const [contentHeight, setContentHeight] = useState(0);
  const [isAtEnd, setAtEnd] = useState(false);
  const hasMoreBelow = !isAtEnd && contentHeight > (layout?.height ?? Infinity) + 1;

  const scroller = useRef<KeyboardAwareScrollViewRef>(null);
  useOnChange(showTop, () => showTop && scroller.current?.scrollTo({ y: 0 }));

  const follow = ({ contentOffset: { y }, contentSize, layoutMeasurement }: NativeScrollEvent) => {
    onScrolled?.(y > spacing('md'));
    setAtEnd(y + layoutMeasurement.height >= contentSize.height - 1);
  };
  const column = webLayout ? styles.wideColumn : styles.column;
  return (
    <>
      <KeyboardScrollView
        ref={scroller}
        style={AppTheme.flex}
        bottomOffset={FOOTER_HEIGHT + spacing('md')}
        scrollEventThrottle={32}
        onScroll={({ nativeEvent }) => follow(nativeEvent)}
        onLayout={handleLayout}
        onContentSizeChange={(_, height) => setContentHeight(height)}
        contentContainerStyle={[styles.page, { paddingTop: top + getHeaderHeight() + spacing('md') }, contentStyle]}
      >
        <View style={[styles.content, webLayout && styles.wideContent]}>
          {renderListHeader?.()}
          <View style={webLayout ? styles.columns : styles.column}>
            <View style={column}>{first}</View>
            <View style={column}>{second}</View>
          </View>
        </View>
      </KeyboardScrollView>
      <KeyboardAwareFooter containerStyle={[styles.footer, hasMoreBelow && styles.ruled]} style={styles.bar}>
        <AppButton
          highlighted
          title={t('common:save')}
          loading={loading}
          onPress={onSave}
          style={webLayout ? styles.wideSave : styles.content}
        />
      </KeyboardAwareFooter>
    </>
  );
}

/** The browser's dialog scrolls as a whole. */
const atBottom: object = Platform.OS === 'web' ? { position: 'sticky', bottom: 0 } : {};

const styles = StyleSheet.create({
  sheet: { padding: spacing('lg'), gap: spacing('xl') },
  sheetFooter: {
    ...AppTheme.borderLightTop,
    ...atBottom,
    paddingHorizontal: spacing('lg'),
    paddingTop: spacing('md'),
    backgroundColor: colors.white,
  },
  page: { flexGrow: 1, alignItems: 'center', padding: spacing('lg') },
  content: { width: '100%', maxWidth: MAX_CONTAINER_WIDTH },
  wideContent: { maxWidth: WEB_LAYOUT_PARENT_WIDTH },
  columns: { flexDirection: 'row', gap: spacing('xl') },
  column: { gap: spacing('xl') },
  wideColumn: { flex: 1, gap: spacing('lg') },
  footer: { borderTopWidth: 1, borderTopColor: colors.secondary },
  ruled: { borderTopColor: colors.darkGrey },
  bar: { alignItems: 'center', paddingHorizontal: spacing('lg') },
  wideSave: { maxWidth: 320 },
});
