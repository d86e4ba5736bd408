import { type ReactNode, useState } from 'react';
import { EmptyText } from '@/components/feedback/emptyStates';
import { SvgIds } from '@/components/icons/Icon';
import { AppTheme } from '@/components/theme';
import type { Company } from '@/domain/records/company';
import type { CompanyInvite } from '@/domain/records/invitations';
import type { Lookup } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getActiveUser, getCompany } from '@/store/selectors/getters';
import { CompanyOptions } from './CompanyOptions';
import { CompanyRow, InviteRow } from './CompanyRow';

interface UsersCompaniesListProps {
  t: Lookup;
  companies?: readonly Company[];
  companyInvites: readonly CompanyInvite[];
  /** Enters a company. */
  changeCompany?: (company: Company) => void;
  acceptCompanyInvite: (invite: CompanyInvite) => void;
  renderEmptyList?: () => ReactNode;
}

/** The companies a person belongs to, and those that invite them. */
export function UsersCompaniesList(props: UsersCompaniesListProps) {
  const { t, companies = [], companyInvites, changeCompany, acceptCompanyInvite, renderEmptyList } = props;
  const userId = useAppSelector((state) => getActiveUser(state).id);
  const activePin = useAppSelector((state) => getCompany(state).pin);
  // The last one stays while its sheet closes.
  const [chosen, setChosen] = useState<Company>();
  const [isOpen, setOpen] = useState(false);

  if (companies.length === 0 && companyInvites.length === 0) {
    return (
      renderEmptyList?.() ?? (
        <EmptyText
          svgId={SvgIds.companyProfile}
          title={t('company:empty_message')}
          style={AppTheme.borderLightBottom}
        />
      )
    );
  }
  const press = (company: Company) => {
    if (company.owner === userId) {
      changeCompany?.(company);
      return;
    }
    setChosen(company);
    setOpen(true);
  };
  return (
    <>
      {companies.map((company) => (
        <CompanyRow
          key={company.pin}
          company={company}
          isActive={company.pin === activePin}
          canLeave={company.owner !== userId}
          onPress={() => press(company)}
        />
      ))}
      {companyInvites.map((invite) => (
        <InviteRow key={invite.pin} t={t} invite={invite} onPress={() => acceptCompanyInvite(invite)} />
      ))}
      {chosen && (
        <CompanyOptions
          t={t}
          company={chosen}
          visible={isOpen}
          canEnter={chosen.pin !== activePin}
          onEnter={() => changeCompany?.(chosen)}
          onRequestClose={() => setOpen(false)}
        />
      )}
    </>
  );
}
