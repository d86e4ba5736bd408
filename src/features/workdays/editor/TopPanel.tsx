/*
 * Shows the upper part of the editor: the top section, then either start and end times or two
 * boxes for hours and minutes, as the company records them. What is typed goes as actions to the
 * editor state, and the boxes are drawn again from that state. For a running clock with changed
 * data, a save button appears below.
 */
import { useRef } from 'react';
import { StyleSheet, type TextInput, type TextInputKeyPressEvent, View } from 'react-native';
import { CheckMarkButton } from '@/components/buttons/CheckMarkButton';
import { takeTimeSign } from '@/components/inputs/timeSign';
import { AppTheme, HORIZONTAL_PADDING, spacing } from '@/components/theme';
import { localizedZero } from '@/domain/utils/format';
import { t } from '@/i18n';
import { DetailedTimeInputs } from '../inputs/DetailedTimeInputs';
import { TimeInput } from '../inputs/TimeInput';
import type { HoursField } from './editorState';
import type { Editor } from './useEditor';
import type { Saves } from './useSaves';
import { recordsTimes } from './workDayErrors';
import { WorkDayModalTopSection } from './WorkDayModalTopSection';

/** What is entered: who, when, where and for how long. */
export function TopPanel({ editor, saves }: { editor: Editor; saves: Saves }) {
  const { state, dispatch, company, timerActive, showDates, hidesTimes } = editor;
  const minutesBox = useRef<TextInput>(null);
  const goToMinutes = () => minutesBox.current?.focus();

  // A box that was touched looks empty while the state keeps its number: with hours of 1, the
  // value becomes '' and the placeholder 1. Where times are hidden, the placeholder is a zero, so
  // the kept number does not show through.
  const box = (field: HoursField) => ({
    subTitle: t(`work_day:${field}`),
    value: state.emptied === field || hidesTimes ? '' : state[field],
    // What stands unless something else is typed.
    placeholder: (!hidesTimes && state[field]) || localizedZero,
    onChangeText: (text: string) => dispatch({ type: field, text }),
    onKeyPress: (event: TextInputKeyPressEvent) => {
      // A time sign typed after the hours moves on to the minutes, as the submit key does.
      if (field === 'hours' && takeTimeSign(event)) goToMinutes();
      // The box looks empty, but what it holds is meant.
      if (/^(Backspace|Delete)$/.test(event.nativeEvent.key) && state.emptied === field)
        dispatch({ type: field, text: '' });
    },
    onFocus: () => dispatch({ type: 'focus', field }),
    // Rounding waits until the box is left, so that a half-typed number is not changed under the
    // user's fingers.
    onBlur: () => {
      dispatch({ type: 'blur', field });
      editor.round();
    },
  });

  // The save button is for corrections to a running shift. It is withheld while a clock-out is
  // waiting for its break or being saved, so that the two do not compete.
  return (
    <View style={styles.panel}>
      <WorkDayModalTopSection editor={editor} />
      {showDates && recordsTimes(company) && <DetailedTimeInputs editor={editor} />}
      {showDates && !recordsTimes(company) && (
        <View style={[AppTheme.row, styles.boxes]}>
          <TimeInput {...box('hours')} onSubmitEditing={goToMinutes} />
          <TimeInput {...box('minutes')} innerRef={minutesBox} />
        </View>
      )}
      {timerActive && saves.dataChanged && !state.pressed && saves.running !== 'clockOut' && (
        <CheckMarkButton
          active
          title={t('common:save')}
          loading={saves.running === 'correction'}
          onPress={saves.onSubmit}
          style={styles.save}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { paddingHorizontal: HORIZONTAL_PADDING, paddingBottom: spacing('md') },
  boxes: { gap: spacing('lg'), marginTop: spacing('lg') },
  save: { alignSelf: 'center', marginTop: spacing('md') },
});
