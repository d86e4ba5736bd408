import { Fragment, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { OptionItem } from './OptionItem';
import { type OptionsModalOption, pickOption } from './options';
import { Text } from '../text/Text';
import { AppTheme, colors, spacing } from '../theme';

export interface OptionsListProps {
  title?: string;
  description?: string;
  options?: OptionsModalOption[];
  onRequestClose?: () => void;
  /** A pick closes the list before anything else happens. */
  closeOnPress?: boolean;
}

/** The rows of an options sheet or menu, under their title. */
export function OptionsList(props: OptionsListProps) {
  const { title, description, options = none, onRequestClose, closeOnPress = true } = props;
  const selecting = useMemo(() => options.some((option) => option.selected !== undefined), [options]);
  return (
    <>
      {(!!title || !!description) && (
        <View style={styles.head}>
          {!!title && (
            <Text role="heading" style={AppTheme.titleLarge}>
              {title}
            </Text>
          )}
          {!!description && <Text style={styles.description}>{description}</Text>}
        </View>
      )}
      {splitAtCustomRows(options).map(([first, ...rest]) =>
        first.customRenderer ? (
          <Fragment key={first.value}>{first.customRenderer({ onRequestClose })}</Fragment>
        ) : (
          <View key={first.value} role="menu" aria-label={title}>
            {[first, ...rest].map((option) => (
              <OptionItem
                key={option.value}
                option={option}
                onPress={(picked) => void pickOption(picked, closeOnPress ? onRequestClose : undefined)}
                lastItem={option === options.at(-1)}
                selecting={selecting}
              />
            ))}
          </View>
        ),
      )}
    </>
  );
}

type Run = [OptionsModalOption, ...OptionsModalOption[]];

/** A menu may hold nothing but its items, so a row that renders itself stands between two menus. */
function splitAtCustomRows(options: OptionsModalOption[]): Run[] {
  const runs: Run[] = [];
  for (const option of options) {
    const last = runs.at(-1);
    if (last && !last[0].customRenderer && !option.customRenderer) last.push(option);
    else runs.push([option]);
  }
  return runs;
}

const none: OptionsModalOption[] = [];

const styles = StyleSheet.create({
  head: { marginHorizontal: spacing('lg'), marginVertical: spacing('sm'), gap: 3 },
  description: { color: colors.empty },
});
