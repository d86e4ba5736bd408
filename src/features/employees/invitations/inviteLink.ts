import { instantOf } from '@/domain/dates/dates';
import type { CompanyInviteLink } from '@/domain/records/invitations';

/** Whether somebody could still join with it. */
export const isLive = (link: CompanyInviteLink | null | undefined): link is CompanyInviteLink =>
  instantOf(link?.expiry) > Date.now();

export const buildShareMessage = (companyName: string, link: string): string =>
  `\nJoin ${companyName} on Ovanto.\n\nClick the link below to download the app and accept your invite.\n\n${link}`;
