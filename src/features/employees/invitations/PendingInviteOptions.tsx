import { useFormWrite } from '@/components/dialogs/useWrite';
import { type DialogFrame, withFreshStart } from '@/components/dialogs/withFreshStart';
import { useToast } from '@/components/feedback/toast';
import { SvgIds } from '@/components/icons/Icon';
import { OptionsModal } from '@/components/pickers/OptionsModal';
import { cancelCompanyEmailInvite, resendCompanyEmailInvite } from '@/features/account';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';

const ACTIONS = [
  { text: 'common:resend_email', icon: SvgIds.send, run: resendCompanyEmailInvite, done: 'invite:invitation_sent' },
  {
    text: 'common:cancel_invite',
    icon: SvgIds.close,
    run: cancelCompanyEmailInvite,
    done: 'invite:invitation_canceled',
  },
] as const;
type Action = (typeof ACTIONS)[number];

/** What can be done about an address that was invited and has not joined yet. */
export const PendingInviteOptions = withFreshStart(({ email, ...menu }: DialogFrame & { email: string }) => {
  const toast = useToast();
  const { pin } = useAppSelector(getCompany);
  const { running, write } = useFormWrite<Action['text']>(menu);

  const act = async ({ text, run, done }: Action) => {
    const failure = { toast: t('errors:server') };
    if (await write(() => run(pin, email), { button: text, failure })) toast.show(t(done));
  };
  return (
    <OptionsModal
      {...menu}
      closeOnPress={false}
      title={email}
      options={ACTIONS.map((action) => ({
        value: action.text,
        text: t(action.text),
        icon: action.icon,
        loading: action.text === running,
        onPress: () => void act(action),
      }))}
    />
  );
});
