import { Text } from '@/components/text/Text';
import { colors } from '@/components/theme';

/** An emoji as a picture of a fixed size. */
export const EmojiText = ({ size, children }: { size: number; children: string }) => (
  <Text
    allowFontScaling={false}
    selectable={false}
    style={{ fontSize: size, lineHeight: Math.ceil(size * 1.25), color: colors.black, textAlign: 'center' }}
  >
    {children}
  </Text>
);
