import { Fragment, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDialogTitleId } from '../dialogs/dialogTitle';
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
  const titleId = useDialogTitleId();
  return (
    <>
      {(!!title || !!description) && (
        <View style={styles.head}>
          {!!title && (
            <Text id={titleId} role="heading" style={AppTheme.titleLarge}>
              {title}
            </Text>
          )}
          {!!description && <Text style={styles.description}>{description}</Text>}
        </View>
      )}
      {options.map((option, index) =>
        option.customRenderer ? (
          <Fragment key={option.value}>{option.customRenderer({ onRequestClose })}</Fragment>
        ) : (
          <OptionItem
            key={option.value}
            option={option}
            onPress={(picked) => void pickOption(picked, closeOnPress ? onRequestClose : undefined)}
            lastItem={index === options.length - 1}
            selecting={selecting}
          />
        ),
      )}
    </>
  );
}

const none: OptionsModalOption[] = [];

const styles = StyleSheet.create({
  head: { marginHorizontal: spacing('lg'), marginVertical: spacing('sm'), gap: 3 },
  description: { color: colors.empty },
});
