/*
 * Shows members in a bottom sheet and, in selecting mode, lets them be ticked and unticked.
 * Changes are kept as picks on top of the userIds prop, not as a copy of the list, so updates from
 * outside still show through. Saving leaves selecting mode and sends the combined list; the picks
 * stay until the prop has caught up, or are dropped when saving fails. Meanwhile the rows still on
 * their way in or out are dimmed.
 */
import { useMemo, useState } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { useWrite } from '@/components/dialogs/useWrite';
import { type DialogFrame, withFreshStart } from '@/components/dialogs/withFreshStart';
import { EmptyText } from '@/components/feedback/emptyStates';
import { SvgIds } from '@/components/icons/Icon';
import { FullBottomSheetModal } from '@/components/sheets/FullBottomSheetModal';
import { AppTheme, VERTICAL_PADDING } from '@/components/theme';
import { sortEmployees } from '@/domain/company/people';
import { equalArrayContents } from '@/domain/utils/collections';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getActiveUser, makeUserCache } from '@/store/selectors';
import { EmployeeSelectItem } from './EmployeeSelectItem';
import { useFirstRows } from './useFirstRows';

interface EmployeeModalProps extends DialogFrame {
  title?: string;
  userIds: readonly string[];
  showEditButton?: boolean;
  /** Stores the new list. When that fails, the sheet says so and goes back to the old one. */
  onUserIdsUpdated?: (userIds: string[]) => Promise<unknown>;
  isSnapping?: boolean;
}

/** Who was ticked (true) or unticked. Laid over the list as it is now, they keep what others changed meanwhile. */
type Picks = Readonly<Record<string, boolean>>;

/** A sheet that lists members; with its edit button the list can be changed. */
export const EmployeeModal = withFreshStart(function EmployeeModal(props: EmployeeModalProps) {
  const { title, userIds, visible, onRequestClose, showEditButton, onUserIdsUpdated, isSnapping = true } = props;
  const [isSelecting, setSelecting] = useState(false);
  const [picks, setPicks] = useState<Picks>({});
  const { busy, write } = useWrite();
  // A saved list may arrive late. What has arrived is nobody's pick any more: a colleague may change it again.
  const missing = Object.entries(picks).filter(([id, isPicked]) => userIds.includes(id) !== isPicked);
  // Setting state during render makes React render again at once. The length check stops the loop,
  // as the next pass finds nothing more to drop. It also drops a pick that was pressed back to
  // what the list already says.
  if (missing.length < Object.keys(picks).length) setPicks(Object.fromEntries(missing));
  // With the list a, b and the picks b false and c true, the union a, b, c loses b and leaves a,
  // c. The Set keeps an id that is in both from appearing twice.
  const selectedIds = [...new Set([...userIds, ...Object.keys(picks)])].filter((id) => picks[id] !== false);

  const editOrSave = async () => {
    // The mode changes before the write, so the sheet already shows the new selection in its
    // reading form while the button is loading.
    setSelecting(!isSelecting);
    // Stops here when selecting has just begun, when nothing can store the list, or when the
    // selection holds the same members as before.
    if (!isSelecting || !onUserIdsUpdated || equalArrayContents(selectedIds, userIds)) return;
    const save = () => onUserIdsUpdated(selectedIds);
    // Clearing the picks brings the stored list back. After a success they are kept, or the old
    // list would show until the new one arrives.
    if (!(await write(save, { failure: { toast: t('common:network_error_toast') } }))) setPicks({});
  };
  // Leaving is passed on as a close request only outside selecting mode.
  return (
    <FullBottomSheetModal
      isSnapping={isSnapping}
      visible={visible}
      onRequestClose={onRequestClose}
      onLeave={isSelecting ? undefined : onRequestClose}
      headerComponent={() => (
        <ModalTitleHeader
          title={title}
          isSnapping={isSnapping}
          onRequestClose={onRequestClose}
          HeaderRight={
            showEditButton && (
              <ButtonSmall
                lightStyle={!isSelecting}
                label={t(isSelecting ? 'common:save' : 'common:edit')}
                loading={busy}
                onPress={editOrSave}
              />
            )
          }
        />
      )}
    >
      <Members
        userIds={userIds}
        selectedIds={selectedIds}
        onToggle={isSelecting ? (id) => setPicks({ ...picks, [id]: !selectedIds.includes(id) }) : undefined}
      />
    </FullBottomSheetModal>
  );
});

interface MembersProps {
  userIds: readonly string[];
  selectedIds: readonly string[];
  /** Given while selecting. */
  onToggle?: (id: string) => void;
}

/**
 * Lists everyone who can be chosen while onToggle is given, and otherwise only the members of the
 * list.
 */
function Members({ userIds, selectedIds, onToggle }: MembersProps) {
  const { bottom } = useSafeAreaInsets();
  const users = useAppSelector(makeUserCache);
  const ownId = useAppSelector((state) => getActiveUser(state).id);
  // The viewer isn't offered as a choice. An own id that is already in the list isn't touched by
  // this, as saving only applies the picks to it.
  const others = useMemo(() => sortEmployees(Object.values(users).filter(({ id }) => id !== ownId)), [users, ownId]);

  // While selecting, pending or deleted users appear only if they are in the list, so they can
  // still be unticked. Otherwise the longer of the two lists is shown, so a member being added or
  // removed stays visible until saved: with a, b stored and only a selected, b still shows,
  // dimmed. Ids without a known user are skipped.
  const rows = useFirstRows(
    onToggle
      ? others.filter(({ id, pending, deleted }) => !(pending || deleted) || userIds.includes(id))
      : (selectedIds.length > userIds.length ? selectedIds : userIds).flatMap((id) => users[id] ?? []),
  );
  return (
    <View style={[AppTheme.sectionSmall, { paddingBottom: VERTICAL_PADDING + bottom }]}>
      {rows.length === 0 && <EmptyText svgId={SvgIds.employee} title={t('common:no_users')} />}
      {rows.map((user) => (
        <EmployeeSelectItem
          key={user.id}
          user={user}
          onPress={onToggle && (() => onToggle(user.id))}
          isSelecting={Boolean(onToggle)}
          isSelected={selectedIds.includes(user.id)}
          isRemoved={!onToggle && !(userIds.includes(user.id) && selectedIds.includes(user.id))}
        />
      ))}
    </View>
  );
}
