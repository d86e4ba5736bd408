import type { ComponentType } from 'react';
import { Platform, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { interestIllustrations, roleIllustrations } from '@/components/icons/illustrations/companyProfile';
import { GridSelectComp } from '@/components/inputs/GridSelectComp';
import type { DrawingProps } from '@/components/icons/types';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { capitalize } from '@/domain/utils/format';
import { t, type TextKey } from '@/i18n';

export type Role = keyof typeof roleIllustrations;
export type Interest = keyof typeof interestIllustrations;

interface Choice<Id extends string> {
  id: Id;
  title: TextKey;
}

interface ChoicesProps<Id extends string> {
  onPress: (id: Id) => void;
  style?: StyleProp<ViewStyle>;
}

const roles: Choice<Role>[] = [
  { id: 'owner', title: 'common:owner' },
  { id: 'manager', title: 'common:manager' },
  { id: 'employee', title: 'common:employee' },
  { id: 'freelancer', title: 'common:freelancer' },
];

const ROLE_SIZE = Platform.OS === 'web' ? 40 : 35;
const renderRole = ({ item }: { item: Choice<Role> }) => (
  <Card Illustration={roleIllustrations[item.id]} size={ROLE_SIZE} title={item.title} />
);

/** What somebody is at work: one of four cards. */
export const UserRoleSelect = ({ selectedRole, ...props }: ChoicesProps<Role> & { selectedRole?: Role }) => (
  <GridSelectComp data={roles} selected={selectedRole ? [selectedRole] : []} renderItem={renderRole} {...props} />
);

const interests: Choice<Interest>[] = [
  { id: 'gps', title: 'subscription:all_access_tier_feature_2' },
  { id: 'photo-clock-in', title: 'subscription:all_access_tier_feature_3' },
  { id: 'time-off', title: 'subscription:all_access_tier_feature_4' },
  { id: 'scheduling', title: 'subscription:all_access_tier_feature_5' },
];

const renderInterest = ({ item }: { item: Choice<Interest> }) => (
  <Card Illustration={interestIllustrations[item.id]} size={64} title={item.title} />
);

/** What an owner wants to do with the app: any number of cards. */
export const FeatureInterests = (props: ChoicesProps<Interest> & { selected: Interest[] }) => (
  <GridSelectComp multiSelect data={interests} renderItem={renderInterest} {...props} />
);

interface CardProps {
  Illustration: ComponentType<DrawingProps>;
  size: number;
  title: TextKey;
}

const Card = ({ Illustration, size, title }: CardProps) => (
  <View style={styles.card}>
    <Illustration width={size} height={size} />
    <Text selectable={false} numberOfLines={3} style={[AppTheme.subtitle, AppTheme.centerText, styles.title]}>
      {capitalize(t(title))}
    </Text>
  </View>
);

const styles = StyleSheet.create({
  card: { alignItems: 'center', maxWidth: '100%', paddingHorizontal: spacing('sm') },
  title: { marginTop: spacing('sm') },
});
