import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Company } from '@/domain/records/company';
import { t } from '@/i18n';
import { CompanyBadge } from '../company/CompanyBadge';
import { SvgIds } from '../icons/Icon';
import { IconButton } from '../buttons/IconButton';
import { OptionsModal, type OptionsModalOption } from '../pickers/OptionsModal';
import { AppTheme, spacing } from '../theme';

interface CompanyManageOptionsProps {
  visible: boolean;
  onRequestClose: () => void;
  company: Partial<Pick<Company, 'logo' | 'name'>>;
  adminUser: boolean;
  onInvite: () => void;
  onChangeCompanyProfile: () => void;
  /** Leads to the person's other companies. */
  onChangeCompany: () => void;
}

/** What a member can do about the company. */
export function CompanyManageOptions(props: CompanyManageOptionsProps) {
  const { visible, onRequestClose, company, adminUser, onInvite, onChangeCompanyProfile, onChangeCompany } = props;
  const options = useMemo<OptionsModalOption[]>(
    () =>
      adminUser
        ? [
            { value: 'invite', text: t('common:invite_team'), icon: SvgIds.addUsers, onPress: onInvite },
            {
              value: 'profile',
              text: t('common:company_settings'),
              icon: SvgIds.companyProfile,
              onPress: onChangeCompanyProfile,
            },
          ]
        : [{ value: 'change', text: t('common:change_company'), icon: SvgIds.transfer, onPress: onChangeCompany }],
    [adminUser, onInvite, onChangeCompanyProfile, onChangeCompany],
  );
  const changeCompany = () => {
    onRequestClose();
    // The sheet begins to close before the screen changes.
    setTimeout(onChangeCompany, 1);
  };
  return (
    <OptionsModal
      visible={visible}
      onRequestClose={onRequestClose}
      options={options}
      headerComponent={() => (
        <View style={[AppTheme.borderLightBottom, styles.header]}>
          <CompanyBadge company={company} style={styles.badge} />
          {adminUser && (
            <IconButton
              lightStyle
              icon={SvgIds.transfer}
              accessibilityLabel={t('common:change_company')}
              onPress={changeCompany}
            />
          )}
        </View>
      )}
    />
  );
}

const styles = StyleSheet.create({
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing('md'),
    paddingHorizontal: spacing('lg'),
    paddingVertical: spacing('md'),
  },
  badge: { flex: 1 },
});
