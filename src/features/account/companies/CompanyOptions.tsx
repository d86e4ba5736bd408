/*
 * Offers to enter a company or to leave it, in a list of options. Leaving passes two questions
 * before anything is written: `askToLeave` first, then `askAgain`, whose destructive button starts
 * `leave`. The write and the list share the same dialog props, and `busy` ties them together by
 * showing the option as loading.
 */
import { StyleSheet } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { useFormWrite } from '@/components/dialogs/useWrite';
import { type DialogFrame, withFreshStart } from '@/components/dialogs/withFreshStart';
import { CompanyBadge } from '@/components/company/CompanyBadge';
import { SvgIds } from '@/components/icons/Icon';
import { OptionsModal, type OptionsModalOption } from '@/components/pickers/OptionsModal';
import { AppTheme, spacing } from '@/components/theme';
import type { Company } from '@/domain/records/company';
import { extractError } from '@/domain/utils/errors';
import type { Lookup } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getActiveUser } from '@/store/selectors/getters';
import { leaveCompany } from '../operations/membership';

interface CompanyOptionsProps extends DialogFrame {
  t: Lookup;
  company: Company;
  /**
   * False hides the option to enter, so that leaving is the only one.
   */
  canEnter: boolean;
  onEnter: () => void;
}

/** What a member can do about a company of somebody else's. */
export const CompanyOptions = withFreshStart(function CompanyOptions(props: CompanyOptionsProps) {
  const { t, company, canEnter, onEnter, ...dialog } = props;
  const alert = useAlert();
  const userId = useAppSelector((state) => getActiveUser(state).id);
  const { busy, write } = useFormWrite(dialog);

  // A running clock is the one refusal with its own explanation, as the member can do something
  // about it. Other errors get the general server text.
  const explain = (error: unknown) => {
    const isClockRunning = extractError(error) === 'clock-running';
    return { toast: t(isClockRunning ? 'company:leave_clock_running' : 'errors:server') };
  };
  const leave = async () => {
    // Without a user id nothing is written.
    if (userId) await write(() => leaveCompany(company.pin, userId), { failure: explain });
  };
  // Turns the dialog into a promise that `onConfirmation` can hand back: yes gives true, no gives
  // false.
  const askToLeave = () =>
    new Promise<boolean>((resolve) => {
      // Declining closes the options too, before the answer is given.
      const decline = () => {
        dialog.onRequestClose();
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
    loading: busy,
    // While a write is under way this gives false without asking, so a second press cannot start
    // another one.
    onConfirmation: () => !busy && askToLeave(),
    onPress: askAgain,
  };
  // The list stays open on a press, as the questions and the write still follow and `busy` has to
  // remain visible.
  return (
    <OptionsModal
      {...dialog}
      closeOnPress={false}
      options={canEnter ? [change, leaveOption] : [leaveOption]}
      headerComponent={() => <CompanyBadge company={company} style={[AppTheme.borderLightBottom, styles.header]} />}
    />
  );
});

const styles = StyleSheet.create({
  header: { paddingHorizontal: spacing('lg'), paddingVertical: spacing('md') },
});
