import { memo } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { CompanyBadgeListHeader } from '@/components/drawer/CompanyBadgeListHeader';
import { CompanyManageOptions } from '@/components/drawer/CompanyManageOptions';
import { useModalState } from '@/components/hooks/hooks';
import { rootNavigation } from '@/services/navigation/navigationRef';
import type { RouteArguments } from '@/services/navigation/routes';
import { useAppSelector } from '@/store/hooks';
import { getCompany, isAdmin } from '@/store/selectors';

interface CompanyMenuProps {
  /** Told to the analytics with an invitation that starts here. */
  placement: 'drawer' | 'more';
  /** Runs when another screen has been opened. */
  onLeave?: () => void;
  style?: StyleProp<ViewStyle>;
}

/** The active company, and behind a press what the member can do about it. */
export const CompanyMenu = memo(function CompanyMenu({ placement, onLeave, style }: CompanyMenuProps) {
  const company = useAppSelector(getCompany);
  const admin = useAppSelector(isAdmin);
  const [optionsOpen, toggleOptions] = useModalState();
  const leaveFor = (...route: RouteArguments<'manage-companies' | 'company-details' | 'link-employee'>) => {
    rootNavigation.navigate(...route);
    onLeave?.();
  };
  const openCompanies = () => leaveFor('manage-companies');
  return (
    <>
      <CompanyBadgeListHeader company={company} onPress={admin ? toggleOptions(true) : openCompanies} style={style} />
      <CompanyManageOptions
        visible={optionsOpen}
        onRequestClose={toggleOptions(false)}
        company={company}
        adminUser={admin}
        onInvite={() => leaveFor('link-employee', { placement })}
        onChangeCompanyProfile={() => leaveFor('company-details')}
        onChangeCompany={openCompanies}
      />
    </>
  );
});
