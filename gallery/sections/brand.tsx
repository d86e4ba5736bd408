/*
 * Shows the logos, the icon and the gradient in several sizes and colours. Nothing here has state
 * or handlers: Row lays the samples out, and State is added where one needs a caption or a width.
 */
import { View } from 'react-native';
import { AppGradient } from '@/components/surfaces/AppGradient';
import { AppIconSvg, AppLogoText, OvantoLogoText } from '@/components/icons/brand';
import { colors, spacing } from '@/components/theme';
import { Row, State } from '../Row';

export default function Brand() {
  // The gradients sit in views 300 high, which give them a height that does not depend on their
  // content: the second has none. That one passes a theme with the start colour alone and leaves
  // the rest to AppGradient.
  return (
    <>
      <Row title="AppLogoText" background={colors.tabBarBg}>
        <View style={{ padding: spacing('lg'), gap: spacing('lg') }}>
          <AppLogoText height={22} />
          <AppLogoText />
        </View>
      </Row>
      <Row title="AppLogoText, black">
        <AppLogoText color="black" />
        <AppLogoText color="black" width={250} />
      </Row>
      <Row title="AppIconSvg">
        <AppIconSvg size={24} />
        <AppIconSvg size={40} />
        <AppIconSvg size={96} />
      </Row>
      <Row title="OvantoLogoText">
        <OvantoLogoText size={15} />
        <OvantoLogoText color={colors.highlight} />
      </Row>
      <Row title="AppGradient">
        <State name="default" width={280}>
          <View style={{ height: 300 }}>
            <AppGradient style={{ alignItems: 'center', paddingTop: 60 }}>
              <AppLogoText />
            </AppGradient>
          </View>
        </State>
        <State name="own colours" width={280}>
          <View style={{ height: 300 }}>
            <AppGradient theme={{ appGradientStart: colors.highlight }} />
          </View>
        </State>
      </Row>
    </>
  );
}
