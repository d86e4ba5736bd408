import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { useEndOfDoubleTap } from '@/components/dialogs/doubleTaps';
import { SvgIds } from '@/components/icons/Icon';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { t } from '@/i18n';

interface DashboardCardProps {
  title: string;
  /** Stands in the title's line. */
  action?: ReactNode;
  children: ReactNode;
}

export const DashboardCard = ({ title, action, children }: DashboardCardProps) => (
  <View role="region" accessibilityLabel={title} style={[AppTheme.card, styles.card]}>
    <View style={AppTheme.rowBetween}>
      <Text role="heading" style={AppTheme.sectionTitle}>
        {title}
      </Text>
      <View style={styles.action}>{action}</View>
    </View>
    {children}
  </View>
);

interface AddSaveCancelButtonsProps {
  adding: boolean;
  addLabel: string;
  onAdd: () => void;
  onSave: () => void;
  saveLoading: boolean;
  onCancel: () => void;
  /** At the end of the row. */
  children?: ReactNode;
}

export const AddSaveCancelButtons = (props: AddSaveCancelButtonsProps) => {
  // The card grows and shrinks: other buttons come to lie under the finger.
  useEndOfDoubleTap(props.adding);
  return (
    <View style={[AppTheme.row, styles.buttons]}>
      {props.adding && (
        <ButtonSmall bigPadding label={t('common:save')} loading={props.saveLoading} onPress={props.onSave} />
      )}
      {/* One button for both, so that it keeps the keyboard's focus. */}
      <ButtonSmall
        lightStyle
        svgId={props.adding ? undefined : SvgIds.plus}
        label={props.adding ? t('common:cancel') : props.addLabel}
        onPress={props.adding ? props.onCancel : props.onAdd}
      />
      <View style={styles.end}>{props.children}</View>
    </View>
  );
};

const styles = StyleSheet.create({
  card: { gap: spacing('md'), padding: spacing('lg') },
  // A pill is higher than the title, and must not move what follows.
  action: { marginVertical: -spacing('sm') },
  buttons: { flexWrap: 'wrap', gap: spacing('sm') },
  end: { marginStart: 'auto' },
});
