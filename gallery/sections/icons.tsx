import { View } from 'react-native';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { Spinner } from '@/components/feedback/Spinner';
import { Text } from '@/components/text/Text';
import { AppTheme, colors } from '@/components/theme';
import { Row, State } from '../Row';

export default function Icons() {
  return (
    <>
      <View style={styles.grid}>
        {Object.entries(SvgIds).map(([key, id]) => (
          <View key={key} style={styles.cell}>
            <Icon svgId={id} size={28} />
            <Text style={AppTheme.textExtraSmallMeta} numberOfLines={1}>
              {key}
            </Text>
          </View>
        ))}
      </View>
      <Row title="Icon">
        <State name="caption">
          <Icon svgId={SvgIds.camera} title="Change" tint={colors.highlight} onPress={() => {}} />
        </State>
        <State name="sizes">
          <View style={AppTheme.row}>
            <Icon svgId={SvgIds.stopclock} size={17} tint={colors.highlight} />
            <Icon svgId={SvgIds.stopclock} tint={colors.highlight} />
            <Icon svgId={SvgIds.stopclock} size={48} tint={colors.highlight} />
          </View>
        </State>
      </Row>
      <Row title="Spinner">
        <Spinner />
        <Spinner size="large" />
        <Spinner size={48} color={colors.red} />
      </Row>
    </>
  );
}

const styles = {
  grid: { flexDirection: 'row', flexWrap: 'wrap' },
  cell: { width: 88, height: 64, alignItems: 'center', justifyContent: 'center', gap: 4 },
} as const;
