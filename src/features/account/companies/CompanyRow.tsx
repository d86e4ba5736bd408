import { StyleSheet } from 'react-native';
import { AnimatedCheck } from '@/assets/AnimatedCheck';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { CompanyBadge } from '@/components/company/CompanyBadge';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { SettingsRow } from '@/components/settings/SettingsRow';
import { AppTheme, colors, spacing } from '@/components/theme';
import type { Company } from '@/domain/records/company';
import type { CompanyInvite } from '@/domain/records/invitations';
import type { Lookup } from '@/i18n';

interface CompanyRowProps {
  company: Company;
  isActive: boolean;
  canLeave: boolean;
  onPress: () => void;
}

export const CompanyRow = ({ company, isActive, canLeave, onPress }: CompanyRowProps) => (
  <SettingsRow disabled={isActive && !canLeave} onPress={onPress} innerStyle={styles.row}>
    <CompanyBadge company={company} style={AppTheme.flex} />
    {isActive && <AnimatedCheck />}
    {canLeave && <Icon svgId={SvgIds.verticalDots} tint={colors.textMeta} />}
  </SettingsRow>
);

interface InviteRowProps {
  t: Lookup;
  invite: CompanyInvite;
  onPress: () => void;
}

export const InviteRow = ({ t, invite, onPress }: InviteRowProps) => (
  <SettingsRow onPress={onPress} innerStyle={styles.row}>
    <CompanyBadge company={invite} style={AppTheme.flex} />
    {/* To the keyboard the row is one button. */}
    <ButtonSmall lightStyle label={t('common:join')} onPress={onPress} tabIndex={-1} />
  </SettingsRow>
);

const styles = StyleSheet.create({ row: { minHeight: 64, paddingVertical: spacing('md') } });
