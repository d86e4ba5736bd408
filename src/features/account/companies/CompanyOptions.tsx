import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { CompanyBadge } from '@/components/company/CompanyBadge';
import { SvgIds } from '@/components/icons/Icon';
import { OptionsModal, type OptionsModalOption } from '@/components/pickers/OptionsModal';
import { AppTheme, spacing } from '@/components/theme';
import { useToast } from '@/components/feedback/toast';
import type { Company } from '@/domain/records/company';
import type { Lookup } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getActiveUser } from '@/store/selectors/getters';
import { leaveCompany } from '../operations/membership';

interface CompanyOptionsProps {
  t: Lookup;
  company: Company;
  visible: boolean;
  canEnter: boolean;
  onEnter: () => void;
  onRequestClose: () => void;
}

/** What a member can do about a company of somebody else's. */
export function CompanyOptions({ t, company, visible, canEnter, onEnter, onRequestClose }: CompanyOptionsProps) {
  const alert = useAlert();
  const toast = useToast();
  const userId = useAppSelector((state) => getActiveUser(state).id);
  const [leaving, setLeaving] = useState(false);

  const leave = async () => {
    if (!userId) return;
    setLeaving(true);
    try {
      await leaveCompany(company.pin, userId);
      onRequestClose();
    } catch {
      toast.show(t('errors:server'));
    }
    setLeaving(false);
  };
  const askToLeave = () =>
    new Promise<boolean>((resolve) => {
      const decline = () => {
        onRequestClose();
        resolve(false);
      };
      alert(t('common:leave_company'), t('company:confirm_leave'), [
        { text: t('common:no'), onPress: decline },
        { text: t('common:yes'), onPress: () => resolve(true) },
      ]);
    });
  const askAgain = () =>
    alert(t('company:leave_company_confirm_title'), t('company:leave_company_confirm_message'), [
      { text: t('common:cancel'), style: 'cancel' },
      { text: t('common:leave_company'), style: 'destructive', onPress: () => void leave() },
    ]);

  const change: OptionsModalOption = {
    value: 'change',
    text: t('common:enter_company'),
    icon: SvgIds.enter,
    onPress: onEnter,
  };
  const leaveOption: OptionsModalOption = {
    value: 'leave',
    text: t('common:leave_company'),
    icon: SvgIds.close,
    loading: leaving,
    onConfirmation: () => !leaving && askToLeave(),
    onPress: askAgain,
  };
  return (
    <OptionsModal
      visible={visible}
      onRequestClose={onRequestClose}
      closeOnPress={false}
      options={canEnter ? [change, leaveOption] : [leaveOption]}
      headerComponent={() => <CompanyBadge company={company} style={[AppTheme.borderLightBottom, styles.header]} />}
    />
  );
}

const styles = StyleSheet.create({
  header: { paddingHorizontal: spacing('lg'), paddingVertical: spacing('md') },
});
