import { useRef } from 'react';
import { Platform, Share } from 'react-native';
import { AppButton } from '@/components/buttons/AppButton';
import { useOverlappingWrites, useWrite } from '@/components/dialogs/useWrite';
import { SvgIds } from '@/components/icons/Icon';
import { createCompanyInviteLink } from '@/features/account';
import { t } from '@/i18n';
import { copyComingText, copyText } from '@/services/device/copyText';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';
import { buildShareMessage, isLive } from './inviteLink';
import { ToolTip, type ToolTipHandle } from './ToolTip';
import { useInviteReport } from './useInviteReport';

const isWeb = Platform.OS === 'web';

/** Copies the invitation link, or on phones shares it. One that is missing, expired or deactivated is made first. */
export function ShareLinkButton({ placement, highlighted }: { placement?: string; highlighted: boolean }) {
  const dispatch = useAppDispatch();
  const report = useInviteReport('link', placement);
  const { pin, name } = useAppSelector(getCompany);
  const held = useAppSelector((state) => state.companyInvites.inviteLink);
  const { busy, write } = useWrite();
  // The phone's share sheet is no reason for a spinner.
  const handOver = useOverlappingWrites();
  const tip = useRef<ToolTipHandle>(null);

  const known = isLive(held) ? held.link : undefined;

  // Another admin may have deactivated the known link. It serves when the server cannot be asked.
  const findLink = async () => {
    try {
      return (await dispatch(createCompanyInviteLink(pin))).link;
    } catch (error) {
      if (known) return known;
      throw error;
    }
  };
  const copyLink = async () => {
    // Some browsers let a page copy only during the press, not after the server's answer.
    const knownCopied = known ? copyText(known) : false;
    const finding = findLink();
    const newCopied = copyComingText(finding);
    const link = await finding;
    const isCopied = (await newCopied) || (link === known && (await knownCopied)) || (await copyText(link));
    if (!isCopied) throw new Error('invite-link-not-copied');
    return link;
  };
  const failure = (error: unknown) => {
    report.failed(error);
    return { toast: t('errors:create_invite_link') };
  };
  const share = async () => {
    report.started();
    const found = await write(isWeb ? copyLink : findLink, { failure });
    if (!found) return;
    const message = buildShareMessage(name, found.result);
    if (isWeb) tip.current?.show();
    else if (!(await handOver(() => Share.share({ message }), { failure }))) return;
    report.succeeded();
  };

  return (
    <ToolTip ref={tip} text={t('common:link_copied')}>
      <AppButton
        highlighted={highlighted}
        icon={isWeb ? SvgIds.copy : SvgIds.shareLink}
        title={t(isWeb ? 'invite:copy_invite' : 'invite:phone')}
        loading={busy}
        onPress={share}
      />
    </ToolTip>
  );
}
