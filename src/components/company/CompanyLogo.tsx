import { memo, useState } from 'react';
import { Image, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { currentAddress } from '@/services/files/currentAddress';
import { useAppSelector } from '@/store/hooks';
import { useOnChange } from '../hooks/hooks';
import { Icon, SvgIds } from '../icons/Icon';
import { Text } from '../text/Text';
import { colors, fontWeightStyle } from '../theme';

export const MAX_COMPANY_LOGO_SIZE = 65;

interface CompanyLogoProps {
  /** The picture's address. */
  companyLogo?: string | null;
  companyName?: string;
  size?: number;
  style?: StyleProp<ViewStyle>;
}

/** A company's picture, or the first letter of its name; a symbol while it has neither. */
export const CompanyLogo = memo(function CompanyLogo(props: CompanyLogoProps) {
  const { companyLogo, companyName = '', size = 40, style } = props;
  const [broken, setBroken] = useState<string>();
  const isOnline = useAppSelector(({ network }) => network.connected);
  useOnChange(isOnline, () => isOnline && setBroken(undefined));
  const side = Math.min(MAX_COMPANY_LOGO_SIZE, size);
  const box = { width: side, height: side, borderRadius: side * 0.2 };

  if (companyLogo && companyLogo !== broken) {
    return (
      <View aria-hidden style={[styles.box, box, style]}>
        <Image
          source={{ uri: currentAddress(companyLogo) }}
          onError={() => setBroken(companyLogo)}
          accessibilityIgnoresInvertColors
          style={styles.picture}
        />
      </View>
    );
  }
  const [letter = ''] = companyName.trim();
  return (
    <View aria-hidden style={[styles.box, styles.placeholder, box, style]}>
      {!companyLogo && !letter && <Icon svgId={SvgIds.image} size={side * 0.45} tint={colors.white} />}
      {!companyLogo && !!letter && (
        <Text
          allowFontScaling={false}
          selectable={false}
          style={[styles.letter, { fontSize: side * 0.4, lineHeight: side * 0.5 }]}
        >
          {letter.toUpperCase()}
        </Text>
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  box: { overflow: 'hidden', alignItems: 'center', justifyContent: 'center' },
  placeholder: { backgroundColor: colors.empty },
  picture: { width: '100%', height: '100%', resizeMode: 'cover' },
  letter: { ...fontWeightStyle('bold'), color: colors.white },
});
