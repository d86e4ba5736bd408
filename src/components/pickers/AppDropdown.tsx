import { type ReactNode, useRef, useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import Animated, { interpolate, useAnimatedStyle } from 'react-native-reanimated';
import { AnimatedCheck } from '@/components/animations/AnimatedCheck';
import { useTimingTransition } from '../motion/animations';
import type { PickerItem } from './appPickerProps';
import { ChoiceSurface } from '../surfaces/ChoiceSurface';
import { DismissView } from '../dialogs/DismissView';
import { dropdownPlace, type FieldFrame } from './dropdownPlace';
import { Icon, type SvgId, SvgIds } from '../icons/Icon';
import { ModalTextInput } from '../inputs/ModalTextInput';
import { RNModal } from '../dialogs/RNModal';
import { ScrollView } from '../scrolling/ScrollView';
import { surface } from '../theme/surface';
import { Text } from '../text/Text';
import { AppTheme, BORDER_RADIUS, colors, iconSize, spacing } from '../theme';
import { useDimensions } from '../theme/useDimensions';

interface AppDropdownProps<Value> {
  items: PickerItem<Value>[];
  selectedValues: Value[];
  /** Receives the whole new selection; the owner decides what it keeps. */
  onSelect: (values: Value[]) => void;
  placeholder?: string;
  /** A choice also closes the list. */
  singleSelect?: boolean;
  icon?: SvgId;
}

const nowhere: FieldFrame = { x: 0, y: 0, width: 0, height: 0 };

/** A field that opens a floating list of choices below itself. */
export function AppDropdown<Value extends string | number>(props: AppDropdownProps<Value>) {
  const { items, selectedValues, onSelect, placeholder = 'Select', singleSelect = false, icon } = props;
  const field = useRef<View>(null);
  const [frame, setFrame] = useState(nowhere);
  const [isOpen, setOpen] = useState(false);
  const close = () => setOpen(false);
  const open = () =>
    field.current?.measureInWindow((x, y, width, height) => {
      setFrame({ x, y, width, height });
      setOpen(true);
    });

  const choose = (value: Value) => {
    if (singleSelect) close();
    onSelect(
      selectedValues.includes(value) ? selectedValues.filter((other) => other !== value) : [...selectedValues, value],
    );
  };
  const text = selectedValues.map((value) => items.find((item) => item.value === value)?.label).join(', ');
  return (
    <View ref={field} collapsable={false}>
      <ModalTextInput
        value={selectedValues.length > 0 ? text : placeholder}
        svgId={icon}
        onPress={isOpen ? close : open}
        RightComponent={<Icon svgId={SvgIds.arrowDown} tint={colors.empty} />}
      />
      <FloatingList isOpen={isOpen} onClose={close} field={frame} label={placeholder}>
        {items.map((item, index) => (
          <Row
            key={item.value}
            label={item.label}
            selected={selectedValues.includes(item.value)}
            onPress={() => choose(item.value)}
            lastItem={index === items.length - 1}
          />
        ))}
      </FloatingList>
    </View>
  );
}

interface FloatingListProps {
  isOpen: boolean;
  onClose: () => void;
  field: FieldFrame;
  label: string;
  children: ReactNode;
}

function FloatingList({ isOpen, onClose, field, label, children }: FloatingListProps) {
  const window = useDimensions();
  const opened = useTimingTransition(isOpen);
  const drop = useAnimatedStyle(() => ({ transform: [{ translateY: interpolate(opened.get(), [0, 1], [10, 0]) }] }));
  return (
    <RNModal visible={isOpen} role="listbox" onRequestClose={onClose} swipeDirection={null} backdropOpacity={0}>
      <DismissView enabled onPress={onClose} />
      <Animated.View style={[AppTheme.shadowLight, styles.panel, dropdownPlace(field, window), drop]}>
        <ScrollView {...listRole} aria-label={label} bounces={false}>
          {children}
        </ScrollView>
      </Animated.View>
    </RNModal>
  );
}

/** React Native's types lack the role that the page knows. */
const listRole: object = { role: Platform.OS === 'web' ? 'listbox' : 'list' };

interface RowProps {
  label: string;
  selected: boolean;
  onPress: () => void;
  lastItem: boolean;
}

const Row = ({ label, selected, onPress, lastItem }: RowProps) => (
  <ChoiceSurface
    {...surface({ focus: 'inside' })}
    role="option"
    aria-selected={selected}
    onPress={onPress}
    hoverStyle={styles.touched}
    pressedStyle={styles.touched}
    style={[AppTheme.rowBetween, styles.row, !lastItem && AppTheme.borderLightBottom]}
  >
    <Text style={[AppTheme.textMedium, selected && styles.selected]}>{label}</Text>
    <View style={styles.end}>{selected && <AnimatedCheck size={iconSize('md')} />}</View>
  </ChoiceSurface>
);

const styles = StyleSheet.create({
  panel: { position: 'absolute', overflow: 'hidden', borderRadius: BORDER_RADIUS, backgroundColor: colors.white },
  row: { minHeight: 50, paddingHorizontal: spacing('lg'), paddingVertical: spacing('sm') },
  touched: { backgroundColor: colors.highlightFaded },
  selected: { color: colors.highlight },
  end: { width: iconSize('md'), marginStart: spacing('lg') },
});
