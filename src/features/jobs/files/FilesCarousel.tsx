import { type ReactElement, type ReactNode, useCallback, useRef, useState } from 'react';
import { Platform, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import type { SharedValue } from 'react-native-reanimated';
import { EmptyText } from '@/components/feedback/emptyStates';
import { useOnChange, useUpdatedRef } from '@/components/hooks/hooks';
import { SvgIds } from '@/components/icons/Icon';
import { CardList } from '@/components/scrolling/CardList';
import { GradientScrollView, type GradientScrollViewHandle } from '@/components/scrolling/GradientScrollView';
import { spacing } from '@/components/theme';
import type { FileRecord } from '@/domain/records/file';
import { toggleId } from '@/domain/utils/collections';
import { t } from '@/i18n';
import { FileDetailModal } from './FileDetailModal';
import { FileItem, type FilesLayout } from './FileItem';
import { FileViewer } from './FileViewer';
import { useFileTransfer } from '@/components/media/useFileTransfer';

interface FilesCarouselProps {
  files?: readonly FileRecord[];
  /** Ids. */
  selectedFiles?: readonly string[];
  onFilesSelected?: (ids: string[]) => void;
  /** A press selects instead of opening. */
  selectOnly?: boolean;
  /** A list when vertical, else a strip of tiles. */
  layout?: FilesLayout;
  /** Asked for in the details of a file. */
  deleteFile?: (file: FileRecord) => void;
  deleteFilesLoading?: boolean;
  /** The list's: it does not call itself empty yet. */
  loading?: boolean;
  onRefresh?: () => unknown;
  scrollY?: SharedValue<number>;
  /** The strip's. */
  ListEmptyComponent?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** Files to select and to open; in the browser a press shows their details. */
export function FilesCarousel(props: FilesCarouselProps) {
  const { files = [], selectedFiles, onFilesSelected, selectOnly, layout } = props;
  const { open } = useFileTransfer();
  const [detailsId, setDetailsId] = useState<string>();
  const details = files.find(({ id }) => id === detailsId);
  if (detailsId && !details) setDetailsId(undefined);
  const [viewedPath, setViewedPath] = useState<string>();

  // The handlers stay the same, so that a selection renders only the items that it changes.
  const latest = useUpdatedRef({ selectedFiles, onFilesSelected, selectOnly });
  const toggle = useCallback(
    ({ id }: FileRecord) => {
      const { selectedFiles: ids, onFilesSelected: select } = latest.current;
      if (ids) select?.(toggleId(ids, id));
    },
    [latest],
  );
  const press = useCallback(
    (file: FileRecord) => {
      if (!file.created || latest.current.selectOnly || latest.current.selectedFiles?.length) toggle(file);
      else if (Platform.OS === 'web') setDetailsId(file.id);
      else void open(file).then(setViewedPath);
    },
    [latest, toggle, open],
  );
  const renderItem = useCallback<RenderFile>(
    ({ item }) => (
      <FileItem
        key={item.id}
        file={item}
        layout={layout}
        selected={selectedFiles?.includes(item.id)}
        onPress={press}
        onLongPress={toggle}
      />
    ),
    [layout, selectedFiles, press, toggle],
  );

  const Form = layout === 'vertical' ? List : Strip;
  return (
    <>
      <Form {...props} files={files} renderItem={renderItem} />
      {Platform.OS === 'web' && (
        <FileDetailModal
          visible={details !== undefined}
          file={details}
          onRequestClose={() => setDetailsId(undefined)}
          deleteFile={props.deleteFile}
          deleteFilesLoading={props.deleteFilesLoading}
        />
      )}
      <FileViewer path={viewedPath} onRequestClose={() => setViewedPath(undefined)} />
    </>
  );
}

type RenderFile = (info: { item: FileRecord }) => ReactElement;
type FormProps = FilesCarouselProps & { files: readonly FileRecord[]; renderItem: RenderFile };

function List({ files, renderItem, loading, onRefresh, scrollY }: FormProps) {
  const empty = (
    <EmptyText title={t('common:no_files_uploaded')} svgId={SvgIds.simpleFile} iconSize={70} style={styles.empty} />
  );
  return (
    <CardList
      data={files}
      keyExtractor={({ id }) => id}
      renderItem={renderItem}
      onRefresh={onRefresh}
      scrollY={scrollY}
      ListEmptyComponent={loading ? null : empty}
    />
  );
}

function Strip({ files, renderItem, ListEmptyComponent, style }: FormProps) {
  const strip = useRef<GradientScrollViewHandle>(null);
  // New files stand first.
  useOnChange(files.length, () => strip.current?.scrollToStart());
  if (files.length === 0) return ListEmptyComponent;
  return (
    <GradientScrollView innerRef={strip} containerStyle={style} scrollViewProps={stripProps}>
      {files.map((item) => renderItem({ item }))}
    </GradientScrollView>
  );
}

const styles = StyleSheet.create({ tiles: { gap: spacing('xxs') }, empty: { paddingVertical: spacing('xxl') } });
const stripProps = { horizontal: true, contentContainerStyle: styles.tiles };
