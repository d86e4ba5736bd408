/*
 * Draws the upper fields of the editor from the state that the editor hands in, and keeps none of
 * its own. A press on the date, the job or the notes dispatches a 'show' action that names a
 * sheet; the choice itself is made elsewhere and comes back through the state. The flags of the
 * editor decide whether user, date and job appear at all.
 */
import { StyleSheet, View } from 'react-native';
import { useToday } from '@/components/hooks/clock';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { Avatar } from '@/components/people/Avatar';
import { Text } from '@/components/text/Text';
import { AppTheme, avatarSize, colors, spacing } from '@/components/theme';
import { localizedMoment } from '@/domain/dates/localizedDates';
import type { WorkDay } from '@/domain/records/workDay';
import { t } from '@/i18n';
import { NotesButton } from '../inputs/pills';
import type { Sheet } from './editorState';
import { MissingField } from './MissingField';
import type { Editor } from './useEditor';

/** Whose day it is, which one, and where it was worked. */
export function WorkDayModalTopSection({ editor }: { editor: Editor }) {
  const { state, dispatch, record, user } = editor;
  // Read on every render, as hooks must be, though it is shown just where the editor hides times:
  // there the date field gives today instead of the work day's own date.
  const today = useToday();
  // One mark feeds both the wrapper and the input's error look, so the two cannot disagree.
  const { jobIncomplete } = state.marks;
  // Returns a handler instead of dispatching at once; `onPress={show('date')}` would otherwise
  // open the sheet during the render.
  const show = (sheet: Sheet) => () => dispatch({ type: 'show', sheet });
  return (
    <View>
      {user && editor.showsUser && (
        <View style={styles.row}>
          <Avatar user={user} size={avatarSize('md')} />
          <Text numberOfLines={1} style={[AppTheme.subtitleLarge, AppTheme.flex]}>
            {user.name || 'User'}
          </Text>
        </View>
      )}
      {record && <OvernightMessage half={record} />}
      {editor.showDates && (
        <ModalTextInput
          svgId={SvgIds.calendar}
          placeholder={t('common:date')}
          value={localizedMoment(editor.hidesTimes ? today : state.workDay.date).format('dddd, ll')}
          onPress={show('date')}
        />
      )}
      {editor.showJobs && (
        <MissingField isMissing={jobIncomplete}>
          <ModalTextInput
            svgId={SvgIds.job}
            placeholder={t('work_day:job_placeholder')}
            value={editor.job?.name ?? ''}
            error={jobIncomplete}
            onPress={show('job')}
          />
        </MissingField>
      )}
      <NotesButton notes={state.workDay.notes} onPress={show('notes')} style={styles.notes} />
    </View>
  );
}

/** Warns that a split shift is edited as a whole. */
function OvernightMessage({ half: { overnightStartDate, overnightEndDate } }: { half: WorkDay }) {
  // A half that names the day its shift started gets the "starts" text, and one that names the end
  // gets the "ends" text. A record with neither is no split shift and shows nothing.
  const day = overnightStartDate || overnightEndDate;
  if (!day) return null;
  const date = localizedMoment(day).format('MMM Do');
  // A half with an end date points to the next day, one with just a start date to the last. The
  // word goes into the middle of a sentence, hence the lower case.
  const direction = t(overnightEndDate ? 'common:next' : 'common:last').toLowerCase();
  return (
    <View style={[AppTheme.greyArea, styles.row]}>
      <Icon svgId={SvgIds.moon} tint={colors.highlight} />
      <View style={AppTheme.flex}>
        <Text style={AppTheme.subtitle}>
          {t(overnightStartDate ? 'work_day:overnight_starts_date' : 'work_day:overnight_ends_date', { date })}
        </Text>
        <Text style={AppTheme.textSmallMeta}>{t('work_day:overnight_edit_message', { direction })}</Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { ...AppTheme.row, gap: spacing('md'), marginTop: spacing('md') },
  notes: { marginTop: spacing('md') },
});
