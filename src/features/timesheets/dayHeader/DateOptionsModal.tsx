import { SvgIds } from '@/components/icons/Icon';
import type { OptionsModalOption } from '@/components/pickers/options';
import { OptionsModal } from '@/components/pickers/OptionsModal';
import type { Holiday } from '@/domain/records/holiday';
import { t } from '@/i18n';

interface DateOptionsModalProps {
  visible: boolean;
  onRequestClose: () => void;
  isAdmin: boolean;
  shedulingActive: boolean;
  holiday?: Holiday | null;
  onHolidayPress: () => void;
  onScheduleSummaryPress?: () => void;
}

/** What can be done with a day as a whole. */
export function DateOptionsModal(props: DateOptionsModalProps) {
  const options: OptionsModalOption[] = [];
  if (props.isAdmin) {
    const text = t(props.holiday ? 'common:edit_holiday' : 'common:mark_as_holiday');
    options.push({ value: 'holiday', text, icon: SvgIds.holiday, onPress: props.onHolidayPress });
  }
  if (props.shedulingActive) {
    options.push({
      value: 'schedule',
      text: t('common:view_schedule_summary'),
      icon: SvgIds.list,
      iconSize: 25,
      onPress: () => props.onScheduleSummaryPress?.(),
    });
  }
  return <OptionsModal visible={props.visible} onRequestClose={props.onRequestClose} options={options} />;
}
