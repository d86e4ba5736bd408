/*
 * Shows a bar for each kind of viewing that is switched on in the store, as a user or as a company
 * owner, and both when both are on. Pressing the owner's bar switches back at once, while the
 * user's bar first asks in a ViewAsModal. Both share Bar, which handles the safe area and steps
 * aside for the keyboard. The bars vanish once the store's markers are null again.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useKeyboardState } from '@/components/hooks/hooks';
import { Avatar } from '@/components/people/Avatar';
import { PressSurface } from '@/components/surfaces/PressSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, avatarSize, colors, spacing } from '@/components/theme';
import { VIEW_AS_BAR_HEIGHT } from '@/components/theme/metrics';
import { ActionTypes } from '@/store/actionTypes';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getActiveUser, getCompany } from '@/store/selectors/getters';
import { ViewAsModal } from './ViewAsModal';

/** Below the screens: as whom a developer sees the app, and the way back. */
export function ViewAsBars() {
  // Null is the one value that means no viewing, so the test is against null and not for a truthy
  // value.
  const asUser = useAppSelector((state) => state.activeUser.isViewingAsUserId !== null);
  const asOwner = useAppSelector((state) => state.company.isViewingAsCompanyOwner !== null);
  return (
    <>
      {asUser && <ViewAsUserRestoreButton />}
      {asOwner && <ViewAsCompanyRestoreButton />}
    </>
  );
}

function ViewAsCompanyRestoreButton() {
  const dispatch = useAppDispatch();
  // The name comes from the company in use, not from the owner, so it changes when another of the
  // owner's companies is opened.
  const name = useAppSelector((state) => getCompany(state).name);
  // None is in use until one of the owner's companies has been opened.
  return <Bar name={name || 'an owner'} onPress={() => dispatch({ type: ActionTypes.VIEW_AS_COMPANY_RESTORE_USER })} />;
}

function ViewAsUserRestoreButton() {
  const dispatch = useAppDispatch();
  // While viewing, the active user in the store is the one being viewed, so this is the name for
  // the bar and its avatar.
  const name = useAppSelector((state) => getActiveUser(state).name ?? '');
  // The developer to return to, shown in the question. It can be null, in which case the modal
  // leaves out its header.
  const developer = useAppSelector((state) => state.activeUser.viewAsRestoreUser);
  const [isAsking, setAsking] = useState(false);
  const close = () => setAsking(false);
  const switchBack = () => {
    // The question is closed before the dispatch, because the switch can take this whole component
    // off the screen.
    close();
    dispatch({ type: ActionTypes.VIEW_AS_RESTORE_USER });
  };
  // The modal stands beside the bar and not inside it, so a bar hidden by the keyboard doesn't
  // take an open question with it.
  return (
    <>
      <Bar name={name} onPress={() => setAsking(true)}>
        <View aria-hidden style={styles.ring}>
          <Avatar explicitName={name} size={avatarSize('sm')} />
        </View>
      </Bar>
      <ViewAsModal
        visible={isAsking}
        onRequestClose={close}
        user={developer}
        message="Switch back to"
        buttons={[
          { text: 'Cancel', onPress: close },
          { text: 'Switch Back', onPress: switchBack },
        ]}
      />
    </>
  );
}

/**
 * The outer view takes VIEW_AS_BAR_HEIGHT in the layout, while the coloured surface inside is
 * taller by the bottom inset. It is pinned to the bottom edge, so it grows upwards: with an inset
 * of 34 it reaches 34 above its room, and the text stays clear of the inset.
 */
function Bar({ name, onPress, children }: { name: string; onPress: () => void; children?: ReactNode }) {
  const { bottom } = useSafeAreaInsets();
  const { keyboardVisible } = useKeyboardState();
  // This return has to come after both hooks, since React needs them called in the same order on
  // every render.
  if (keyboardVisible) return null;
  return (
    <View style={styles.room}>
      {/* It rises into the room that the screen above leaves for the inset. */}
      <PressSurface onPress={onPress} pressedStyle={styles.pressed} style={[styles.bar, { paddingBottom: bottom }]}>
        <View style={styles.content}>
          <Text numberOfLines={1} style={[AppTheme.textLargeWhite, styles.title]}>
            Viewing as <Text style={AppTheme.titleLargeWhite}>{name}</Text>
          </Text>
          {children}
          <Text style={[AppTheme.titleExtraSmallWhite, styles.tag]}>Read only</Text>
        </View>
      </PressSurface>
    </View>
  );
}

/**
 * The title may shrink and is cut to one line, while the tag keeps its full width, so a long name
 * never pushes the read-only notice out. The ring is a white disc one unit wider than the avatar
 * on each side, which sets it off from the bar.
 */
const styles = StyleSheet.create({
  room: { height: VIEW_AS_BAR_HEIGHT },
  bar: { position: 'absolute', start: 0, end: 0, bottom: 0, backgroundColor: colors.highlight },
  pressed: { backgroundColor: colors.highlightSecondary },
  content: {
    height: VIEW_AS_BAR_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing('sm'),
    paddingHorizontal: spacing('lg'),
  },
  title: { flexShrink: 1 },
  ring: { padding: 1, borderRadius: avatarSize('sm'), backgroundColor: colors.white },
  tag: {
    flexShrink: 0,
    overflow: 'hidden',
    paddingHorizontal: spacing('sm'),
    paddingVertical: spacing('xs'),
    borderRadius: spacing('md'),
    backgroundColor: colors.secondaryLight,
  },
});
