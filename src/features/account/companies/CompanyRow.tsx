/*
 * Draws the rows in a list of companies: one for a company the person belongs to and one for an
 * invitation. Both share the badge and the row style, and leave what a press does to the caller.
 */
import { StyleSheet, View } from 'react-native';
import { AnimatedCheck } from '@/components/animations/AnimatedCheck';
import { CompanyBadge } from '@/components/company/CompanyBadge';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { SettingsRow } from '@/components/settings/SettingsRow';
import { Text } from '@/components/text/Text';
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

/**
 * The active company is marked with a check, and its row can be pressed only if it can be left;
 * otherwise a press would have nothing to offer. The dots show that there are options.
 */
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

/**
 * The invitation itself is passed to the badge as the company, so it has to carry the fields the
 * badge shows.
 */
export const InviteRow = ({ t, invite, onPress }: InviteRowProps) => (
  <SettingsRow onPress={onPress} innerStyle={styles.row}>
    <CompanyBadge company={invite} style={AppTheme.flex} />
    {/* Only the look of a button: the row is the control. */}
    <View style={AppTheme.smallGreyButton}>
      <Text selectable={false} style={styles.join}>
        {t('common:join')}
      </Text>
    </View>
  </SettingsRow>
);

/**
 * The minimum height keeps both kinds of row at least 64 high, whatever stands at their end.
 */
const styles = StyleSheet.create({
  row: { minHeight: 64, paddingVertical: spacing('md') },
  join: { ...AppTheme.subtitleSmall, color: colors.highlight },
});
