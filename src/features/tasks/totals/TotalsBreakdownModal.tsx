import { type ReactNode, type Ref, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppCenterModal } from '@/components/dialogs/AppCenterModal';
import { ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { type ModalHandle, useModalRef } from '@/components/dialogs/useModalRef';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, HORIZONTAL_PADDING, spacing } from '@/components/theme';
import type { TotalsBreakdown } from '@/domain/records/totals';
import { t } from '@/i18n';
import { getBreakdownSections } from './breakdown';
import { TotalsBreakdownItem } from './TotalsBreakdownItem';

interface TotalsBreakdownListProps {
  breakdowns: TotalsBreakdown;
  hideEmployees?: boolean;
}

interface TotalsBreakdownModalProps extends TotalsBreakdownListProps {
  renderTitle: () => ReactNode;
  ref?: Ref<ModalHandle>;
}

/** A card's cost, rate by rate. */
export function TotalsBreakdownModal({ renderTitle, ref, ...list }: TotalsBreakdownModalProps) {
  const { visible, close } = useModalRef(ref);
  return (
    <AppCenterModal
      tapToDismiss
      visible={visible}
      onRequestClose={close}
      headerComponent={() => <ModalTitleHeader isSnapping renderTitle={renderTitle} onRequestClose={close} />}
    >
      <TotalsBreakdownList {...list} />
    </AppCenterModal>
  );
}

function TotalsBreakdownList({ breakdowns, hideEmployees }: TotalsBreakdownListProps) {
  const sections = useMemo(() => getBreakdownSections(breakdowns), [breakdowns]);
  return (
    <View style={styles.list}>
      {sections.map(({ type, entries }, section) => (
        <View key={type} style={section > 0 && styles.ruled}>
          {type === 'statOff' && <Text style={styles.heading}>{t('common:holiday_pay_not_worked')}</Text>}
          {entries.map(([rate, entry], index) => (
            <View key={rate} style={index > 0 && styles.ruled}>
              <TotalsBreakdownItem {...entry} type={type} rateIncrease={rate} hideEmployees={hideEmployees} />
            </View>
          ))}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  list: { paddingHorizontal: HORIZONTAL_PADDING, paddingBottom: spacing('sm') },
  ruled: { ...AppTheme.borderLightTop, borderTopColor: colors.lightGreyBorder },
  heading: {
    ...AppTheme.subtitle,
    ...AppTheme.borderLightBottom,
    paddingVertical: spacing('md'),
    color: colors.textMeta,
  },
});
