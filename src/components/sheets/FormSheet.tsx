import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ButtonSmall } from '../buttons/ButtonSmall';
import { ModalTitleHeader } from '../dialogs/ModalTitleHeader';
import type { DialogFrame } from '../dialogs/withFreshStart';
import { SavingLock } from '../inputs/SavingLock';
import { FullBottomSheetModal } from './FullBottomSheetModal';
import { Text } from '../text/Text';
import { AppTheme, HORIZONTAL_PADDING, spacing } from '../theme';
import { staysInSight } from '../theme/staysInSight';
import { t } from '@/i18n';

export interface FormSheetFrame extends DialogFrame {
  containerStyle?: StyleProp<ViewStyle>;
}

interface FormSheetProps extends FormSheetFrame {
  title: string;
  /** Puts Save into the title bar. Without it the form ends with buttons of its own. */
  onSave?: () => void;
  saving?: boolean;
  /** For the title bar of a form that does more than save. */
  HeaderRight?: ReactNode;
  onDismiss?: () => void;
  /** For one that is only being read, or that asks first. */
  onLeave?: () => void;
  children: ReactNode;
}

/** The frame of a form. A stray drag cannot close it. */
export function FormSheet({ title, saving, onSave, HeaderRight, children, ...sheet }: FormSheetProps) {
  const { bottom } = useSafeAreaInsets();
  const save = onSave && <ButtonSmall bigPadding label={t('common:save')} loading={saving} onPress={onSave} />;
  const buttons = HeaderRight ?? save;
  const close = sheet.onLeave ?? sheet.onRequestClose;
  const header = () => <ModalTitleHeader title={title} onRequestClose={close} HeaderRight={buttons} />;
  return (
    <FullBottomSheetModal {...sheet} modalProps={undraggable} headerComponent={header}>
      <SavingLock style={[styles.form, { paddingBottom: bottom + spacing('lg') }]}>{children}</SavingLock>
    </FullBottomSheetModal>
  );
}

export const FormSection = (props: { title: string; help?: string; children: ReactNode }) => (
  <View style={styles.section}>
    <View style={styles.titles}>
      <Text role="heading" style={AppTheme.sectionTitle}>
        {props.title}
      </Text>
      {!!props.help && <Text style={AppTheme.textSmallMeta}>{props.help}</Text>}
    </View>
    {props.children}
  </View>
);

/** Holds the main button of a form that has it at its end. */
export const FormEnd = (props: { children: ReactNode }) => <View {...props} style={styles.end} />;

const undraggable = { enablePanDownToClose: false };

const styles = StyleSheet.create({
  form: { paddingHorizontal: HORIZONTAL_PADDING, paddingTop: spacing('xs') },
  section: { marginTop: spacing('xl'), gap: spacing('md') },
  end: { ...staysInSight, paddingVertical: spacing('sm') },
  titles: { gap: spacing('xxs') },
});
