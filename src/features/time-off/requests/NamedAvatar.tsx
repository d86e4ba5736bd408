import { View } from 'react-native';
import { Avatar } from '@/components/people/Avatar';
import { useAppSelector } from '@/store/hooks';
import { getUser } from '@/store/selectors';

/** For where no name stands beside the avatar: it tells screen readers who it is. */
export function NamedAvatar({ userId, size }: { userId: string; size: number }) {
  const user = useAppSelector((state) => getUser(state, { userId }));
  if (!user) return <Avatar size={size} />;
  return (
    <View role="img" accessibilityLabel={user.name}>
      <Avatar user={user} size={size} />
    </View>
  );
}
