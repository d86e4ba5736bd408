import { type Ref, useEffect, useState } from 'react';
import { Platform, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { type ModalHandle, useModalRef } from '@/components/dialogs/useModalRef';
import { SvgIds } from '@/components/icons/Icon';
import { SearchBar } from '@/components/inputs/SearchBar';
import { FullBottomSheetModal } from '@/components/sheets/FullBottomSheetModal';
import { SheetTextInput } from '@/components/sheets/sheetViews';
import { Text } from '@/components/text/Text';
import { AppTheme, HORIZONTAL_PADDING, iconSize, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import type { TutorialVideoIds } from '@/domain/constants';
import { t } from '@/i18n';
import { settings } from '@/settings';
import { useAppSelector } from '@/store/hooks';
import { hasTutorialVideos } from '../walkthroughs';
import { TutorialVideoItem } from './TutorialVideoItem';
import { listVideos, TILE_WIDTH, tileWidth, type TutorialVideo } from './tutorialVideos';
import { markVideoViewed, readViewedVideos } from './viewedVideos';

interface HelpButtonProps {
  buttonPosition?: 'right' | 'left';
  buttonHighlight?: boolean;
  /** The button shows in the wide layout too. */
  showOnWeb?: boolean;
  /** The tab bar lies between the screen and the bottom inset. */
  tabsShown?: boolean;
  buttonStyle?: StyleProp<ViewStyle>;
}

interface TutorialVideosModalProps extends HelpButtonProps {
  /** Told to the analytics with every video started here. */
  placement: string;
  /** Listed first. */
  featuredVideoIds?: readonly TutorialVideoIds[];
  /** The owner opens the sheet through its ref. */
  hideButton?: boolean;
  ref?: Ref<ModalHandle>;
}

const isWeb = Platform.OS === 'web';
const GRID_GAP = spacing('sm');
const GRID_EDGE = HORIZONTAL_PADDING - GRID_GAP;
const WEB_GRID_WIDTH = 2 * TILE_WIDTH;

/** The sheet of walkthrough videos with its floating help button; nothing without a media host. */
export function TutorialVideosModal(props: TutorialVideosModalProps) {
  const { placement, featuredVideoIds, hideButton, ref, ...button } = props;
  const { visible, open, close } = useModalRef(ref);
  const { width: windowWidth } = useDimensions();
  const { bottom } = useSafeAreaInsets();
  const [search, setSearch] = useState('');
  const [viewed, setViewed] = useState<string[]>([]);
  // With every opening: another screen's sheet may have marked a video since.
  useEffect(() => {
    if (visible) void readViewedVideos().then((stored) => setViewed((known) => [...new Set([...known, ...stored])]));
  }, [visible]);
  if (!hasTutorialVideos()) return null;

  const started = ({ id }: TutorialVideo) => {
    close();
    setViewed([...viewed, id]);
    void markVideoViewed(id);
  };
  const available = windowWidth - 2 * GRID_EDGE;
  const width = tileWidth(isWeb ? Math.min(WEB_GRID_WIDTH, available - 2 * spacing('lg')) : available);
  const tiles = (videos: readonly TutorialVideo[]) => (
    <View style={styles.grid}>
      {videos.map((video) => (
        <TutorialVideoItem
          key={video.id}
          video={video}
          onPress={started}
          width={width}
          viewed={viewed.includes(video.id)}
          gridGap={GRID_GAP}
          placement={placement}
        />
      ))}
    </View>
  );
  const { featured, others } = listVideos(search, featuredVideoIds);
  return (
    <>
      {!hideButton && <HelpButton {...button} onPress={open} />}
      <FullBottomSheetModal
        isSnapping
        visible={visible}
        onRequestClose={close}
        onLeave={close}
        containerStyle={isWeb && styles.dialog}
        headerComponent={() => <ModalTitleHeader isSnapping title="Walkthrough Videos" onRequestClose={close} />}
      >
        <View style={AppTheme.section}>
          <SearchBar value={search} onChangeText={setSearch} TextInputComponent={SheetTextInput} t={t} />
        </View>
        {featured.length > 0 && (
          <>
            <Heading title={t('common:recommended_videos')} />
            {tiles(featured)}
            <Heading title={t('common:all_videos')} />
          </>
        )}
        {others.length > 0 ? tiles(others) : !!search && <NothingFound />}
        <View style={{ height: bottom }} />
      </FullBottomSheetModal>
    </>
  );
}

function HelpButton(props: HelpButtonProps & { onPress: () => void }) {
  const { buttonPosition, buttonHighlight, showOnWeb, tabsShown, buttonStyle, onPress } = props;
  const isOff = useAppSelector((state) => state.tutorial.disabled);
  const { webLayout } = useDimensions();
  const { bottom } = useSafeAreaInsets();
  if (isOff || (webLayout && !showOnWeb)) return null;
  const side = buttonPosition === 'right' || isWeb ? 'end' : 'start';
  return (
    <ButtonSmall
      bigPadding
      lightStyle={!buttonHighlight}
      label={t('common:help')}
      svgId={SvgIds.infoCircle}
      iconSize={iconSize('md')}
      onPress={onPress}
      style={[styles.help, { [side]: spacing('lg'), bottom: spacing('lg') + (tabsShown ? 0 : bottom) }, buttonStyle]}
    />
  );
}

const Heading = ({ title }: { title: string }) => (
  <Text role="heading" style={[AppTheme.sectionTitle, styles.heading]}>
    {title}
  </Text>
);

const NothingFound = () => (
  <View style={styles.nothing}>
    <Text style={[AppTheme.textMedium, AppTheme.centerText]}>No videos found for your search</Text>
    {!!settings.SUPPORT_EMAIL && (
      <Text style={[AppTheme.textMeta, AppTheme.centerText]}>
        Contact us at <Text style={AppTheme.title}>{settings.SUPPORT_EMAIL}</Text> and we can help you.
      </Text>
    )}
  </View>
);

const styles = StyleSheet.create({
  // Of one height, so that the search field stays where it is while tiles come and go.
  dialog: { maxWidth: WEB_GRID_WIDTH + 2 * GRID_EDGE, height: '100%' },
  grid: { flexDirection: 'row', flexWrap: 'wrap', paddingHorizontal: GRID_EDGE, paddingBottom: spacing('lg') },
  heading: { paddingHorizontal: HORIZONTAL_PADDING, paddingBottom: spacing('xs') },
  nothing: { gap: spacing('sm'), padding: spacing('xl') },
  help: { position: 'absolute', ...AppTheme.shadowDark },
});
