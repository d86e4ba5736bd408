/*
 * Shows the day from which an edited series is to change, and lets the user confirm it or pick
 * another. It keeps no state: the day comes in as a prop, and both answers go back through
 * callbacks.
 */
import { StyleSheet, View } from 'react-native';
import { AppAlert } from '@/components/dialogs/AppAlert';
import { useDialogTitleId } from '@/components/dialogs/dialogTitle';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { DayTitle } from '../sections/ScheduleDateSection';

interface EditMasterDateAlertProps {
  visible: boolean;
  onRequestClose: () => void;
  editDate: string;
  onConfirm: () => void;
  selectEditDate: () => void;
}

/** Asks from which day on the edit of a series counts. */
export function EditMasterDateAlert({ editDate, onConfirm, selectEditDate, ...alert }: EditMasterDateAlertProps) {
  // The question closes before the picker is asked for, so that the picker is the dialog opened
  // last.
  const changeDate = () => {
    alert.onRequestClose();
    selectEditDate();
  };
  return (
    <AppAlert
      {...alert}
      buttons={[{ text: 'Confirm', onPress: onConfirm }, { text: 'Cancel' }]}
      customContentRenderer={() => <Question date={editDate} onPress={changeDate} />}
    />
  );
}

/**
 * A component of its own, because it calls a hook for the title id, and hooks may not run inside
 * the render callback that the alert is given.
 */
const Question = ({ date, onPress }: { date: string; onPress: () => void }) => (
  <View style={styles.question}>
    <Text id={useDialogTitleId()} style={styles.text}>
      Changes to this master schedule will be effective starting:
    </Text>
    <QuietSurface onPress={onPress} style={AppTheme.alignCenter}>
      <DayTitle date={date} format="ddd, MMMM" />
      <Text style={styles.link}>Change date</Text>
    </QuietSurface>
  </View>
);

const styles = StyleSheet.create({
  question: { gap: spacing('md'), padding: spacing('xl') },
  text: { ...AppTheme.centerText, color: colors.textLight },
  link: { ...AppTheme.titleSmall, color: colors.highlight },
});
