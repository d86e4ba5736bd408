/*
 * Lays out the work day editor in the browser as one scrolling column: the top panel, a captioned
 * static map where a location is wanted, then the bottom panel. The foot stands outside the scroll
 * view, so it does not scroll away with the fields. The count of refused presses goes through
 * useMissingFields and RefusalsContext, which lets a MissingField in either panel ask the scroller
 * to bring it into view.
 */
import { StyleSheet, View } from 'react-native';
import { KeyboardScrollView } from '@/components/keyboard/KeyboardScrollView';
import { Text } from '@/components/text/Text';
import { AppTheme, HORIZONTAL_PADDING, spacing } from '@/components/theme';
import { t } from '@/i18n';
import { CurrentLocationStaticMap } from '../location/CurrentLocationStaticMap';
import type { EditorLayoutProps } from './editorLayoutProps';
import { RefusalsContext, useMissingFields } from './MissingField';

/** In the browser the map is a picture between the panels. */
export function EditorLayout({ top, bottom, foot, isRunning, onLocation, refusals: count }: EditorLayoutProps) {
  // The frame ref has to sit on the view right around the scroller, because a field counts as
  // hidden when it lies outside the frame's measured top and height.
  const { frame, refusals, scrollProps } = useMissingFields(count);
  return (
    <RefusalsContext value={refusals}>
      <View ref={frame} style={styles.frame}>
        <KeyboardScrollView {...scrollProps} contentContainerStyle={styles.content}>
          {top}
          {onLocation && (
            <>
              <Text style={[AppTheme.inputHeader, styles.caption]}>
                {t(isRunning ? 'common:end_location' : 'common:start_location')}
              </Text>
              <CurrentLocationStaticMap onLocation={onLocation} />
            </>
          )}
          {bottom}
        </KeyboardScrollView>
      </View>
      {foot}
    </RefusalsContext>
  );
}

const styles = StyleSheet.create({
  // Where hardly a field has room, all scrolls.
  frame: { flexShrink: 1, minHeight: 100 },
  content: { flexShrink: 1 },
  caption: { marginHorizontal: HORIZONTAL_PADDING, marginBottom: spacing('xs') },
});
