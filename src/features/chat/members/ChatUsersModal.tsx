import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { useDialogTitleId } from '@/components/dialogs/dialogTitle';
import { withFreshStart } from '@/components/dialogs/withFreshStart';
import { EmptyText } from '@/components/feedback/emptyStates';
import { SvgIds } from '@/components/icons/Icon';
import { FullBottomSheetModal } from '@/components/sheets/FullBottomSheetModal';
import { SheetTextInput } from '@/components/sheets/sheetViews';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, HORIZONTAL_PADDING, spacing, VERTICAL_PADDING } from '@/components/theme';
import { toggleId } from '@/domain/utils/collections';
import { EmployeeSelectItem } from '@/features/employees/views';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getChatMessagingUsers, makeUserCache } from '@/store/selectors';
import { searchUsers } from '../list/search';
import { SearchField } from '../list/SearchField';

interface ChatUsersModalProps {
  visible: boolean;
  onRequestClose: () => void;
  /** With at least one person, in the order in which they were picked. */
  onStart: (userIds: string[]) => void;
}

/** Picks the people of a new chat. Each opening begins with nobody ticked. */
export const ChatUsersModal = withFreshStart(({ visible, onRequestClose, onStart }: ChatUsersModalProps) => {
  const [query, setQuery] = useState('');
  const [picked, setPicked] = useState<string[]>([]);
  return (
    <FullBottomSheetModal
      isSnapping
      visible={visible}
      onRequestClose={onRequestClose}
      keyboardBehavior="extend"
      keyboardScrollViewEnabled={false}
      headerComponent={() => <SearchInput onSearch={setQuery} onStart={() => picked.length > 0 && onStart(picked)} />}
    >
      <ChatUsers query={query} picked={picked} onPick={(id) => setPicked(toggleId(picked, id))} />
    </FullBottomSheetModal>
  );
});

function SearchInput({ onSearch, onStart }: { onSearch: (text: string) => void; onStart: () => void }) {
  const [text, setText] = useState('');
  const isAwaited = useListAwaited();
  const change = (next: string) => {
    setText(next);
    onSearch(next);
  };
  return (
    <View style={styles.header}>
      <SearchField
        value={text}
        placeholder={t('common:search_name')}
        onChangeText={change}
        TextInputComponent={SheetTextInput}
        end={
          text !== '' && (
            <QuietSurface slop="small" onPress={() => change('')}>
              <Text style={AppTheme.textGrey}>Cancel</Text>
            </QuietSurface>
          )
        }
        style={AppTheme.flex}
      />
      <ButtonSmall label={t('work_day:start')} loading={isAwaited} disabled={isAwaited} onPress={onStart} />
    </View>
  );
}

const LONGEST_WAIT = 10_000;

/** The list may have a chat with the same person, and that one is opened then. Without a connection it does not come. */
function useListAwaited(): boolean {
  const [isLate, setLate] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setLate(true), LONGEST_WAIT);
    return () => clearTimeout(timer);
  }, []);
  return (
    useAppSelector(({ network, chatMessaging }) => network.connected && chatMessaging.chatHistoryLoading) && !isLate
  );
}

function ChatUsers({ query, picked, onPick }: { query: string; picked: string[]; onPick: (id: string) => void }) {
  const users = searchUsers(useAppSelector(getChatMessagingUsers), query);
  const userCache = useAppSelector(makeUserCache);
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={[styles.list, { paddingBottom: VERTICAL_PADDING + bottom }]}>
      <Text id={useDialogTitleId()} role="heading" style={[AppTheme.sectionTitle, styles.title]}>
        {t('common:add_members')}
      </Text>
      {users
        .flatMap(({ id }) => userCache[id] ?? [])
        .map((user) => (
          <EmployeeSelectItem
            key={user.id}
            user={user}
            isSelecting
            isSelected={picked.includes(user.id)}
            onPress={() => onPick(user.id)}
          />
        ))}
      {users.length === 0 && <EmptyText svgId={SvgIds.employee} title={t('chatMessaging:no_teammates_to_chat')} />}
    </View>
  );
}

const styles = StyleSheet.create({
  header: { ...AppTheme.row, gap: spacing('md'), padding: HORIZONTAL_PADDING },
  list: { paddingHorizontal: HORIZONTAL_PADDING },
  title: { marginBottom: spacing('sm') },
});
