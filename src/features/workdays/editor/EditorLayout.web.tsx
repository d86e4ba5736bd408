import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/text/Text';
import { AppTheme, HORIZONTAL_PADDING, MAX_CENTER_MODAL_WIDTH, spacing } from '@/components/theme';
import { t } from '@/i18n';
import { CurrentLocationStaticMap } from '../location/CurrentLocationStaticMap';
import type { EditorLayoutProps } from './editorLayoutProps';

const MAP_HEIGHT = 200;

/** In the browser the map is a picture between the panels. */
export const EditorLayout = ({ top, bottom, isRunning, onLocation }: EditorLayoutProps) => (
  <>
    {top}
    {onLocation && (
      <View>
        <Text style={[AppTheme.inputHeader, styles.caption]}>
          {t(isRunning ? 'common:end_location' : 'common:start_location')}
        </Text>
        <CurrentLocationStaticMap width={MAX_CENTER_MODAL_WIDTH} height={MAP_HEIGHT} onLocation={onLocation} />
      </View>
    )}
    {bottom}
  </>
);

const styles = StyleSheet.create({ caption: { marginHorizontal: HORIZONTAL_PADDING, marginBottom: spacing('xs') } });
