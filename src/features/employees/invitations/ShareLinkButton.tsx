import { useRef, useState } from 'react';
import { Platform, Share } from 'react-native';
import { AppButton } from '@/components/buttons/AppButton';
import { useToast } from '@/components/feedback/toast';
import { SvgIds } from '@/components/icons/Icon';
import { createCompanyInviteLink } from '@/features/account';
import { t } from '@/i18n';
import { copyText } from '@/services/device/copyText';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';
import { buildShareMessage, isLive } from './inviteLink';
import { ToolTip, type ToolTipHandle } from './ToolTip';
import { useInviteReport } from './useInviteReport';

const isWeb = Platform.OS === 'web';

/** Copies the invitation link, or on phones shares it. One that is missing, expired or deactivated is made first. */
export function ShareLinkButton({ placement, highlighted }: { placement?: string; highlighted: boolean }) {
  const dispatch = useAppDispatch();
  const toast = useToast();
  const report = useInviteReport('link', placement);
  const { pin, name } = useAppSelector(getCompany);
  const held = useAppSelector((state) => state.companyInvites.inviteLink);
  const [generatingLink, setGeneratingLink] = useState(false);
  const tip = useRef<ToolTipHandle>(null);

  const known = isLive(held) ? held.link : undefined;

  // Another admin may have deactivated the known link. It serves when the server cannot be asked.
  const askForLink = async () => {
    setGeneratingLink(true);
    try {
      return (await dispatch(createCompanyInviteLink(pin)))?.link;
    } catch (error) {
      if (known) return known;
      throw error;
    } finally {
      setGeneratingLink(false);
    }
  };
  const share = async () => {
    report.started();
    try {
      // Some browsers let a page copy only during the press, not after the server's answer.
      const copied = isWeb && known && (await copyText(known)) ? known : undefined;
      const link = await askForLink();
      if (!link) throw new Error('missing-invite-link');
      if (!isWeb) await Share.share({ message: buildShareMessage(name, link) });
      else if (link === copied || (await copyText(link))) tip.current?.show();
      else throw new Error('invite-link-not-copied');
      report.succeeded();
    } catch (error) {
      toast.show(t('errors:create_invite_link'));
      report.failed(error);
    }
  };

  return (
    <ToolTip ref={tip} text={t('common:link_copied')}>
      <AppButton
        highlighted={highlighted}
        icon={isWeb ? SvgIds.copy : SvgIds.shareLink}
        title={t(isWeb ? 'invite:copy_invite' : 'invite:phone')}
        loading={generatingLink}
        onPress={share}
      />
    </ToolTip>
  );
}
