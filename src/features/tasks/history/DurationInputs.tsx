import { type RefObject, useRef } from 'react';
import { Pressable, StyleSheet, type TextInput, View } from 'react-native';
import { NumericTextInput } from '@/components/inputs/NumericTextInput';
import { takeTimeSign } from '@/components/inputs/timeSign';
import { Text } from '@/components/text/Text';
import { TimerText } from '@/components/text/TimerText';
import { AppTheme, spacing } from '@/components/theme';
import { tellMinutes } from '@/domain/workDays/durations';
import type { Lookup } from '@/i18n';
import { smallUnit } from '../activeTask/TaskTime';

export interface DurationTexts {
  hours: string;
  minutes: string;
}

interface DurationInputsProps extends DurationTexts {
  /** Milliseconds. */
  max: number;
  onChange: (texts: Partial<DurationTexts>) => void;
  t: Lookup;
}

export function DurationInputs({ hours, minutes, max, onChange, t }: DurationInputsProps) {
  const minutesBox = useRef<TextInput>(null);
  return (
    <>
      <View style={styles.boxes}>
        <CountBox
          unit={t('common:hours')}
          value={hours}
          onTimeSign={() => minutesBox.current?.focus()}
          onChange={(text) =>
            onChange({ hours: withoutSignAndZeros(text), ...(tellMinutes(text) && { minutes: '0' }) })
          }
        />
        <CountBox
          box={minutesBox}
          unit={t('common:minutes')}
          value={minutes}
          onChange={(text) => onChange({ minutes: toCount(text.slice(0, 2)) })}
        />
      </View>
      <Text style={AppTheme.textSmallMeta}>
        {`${t('common:max')}: `}
        <TimerText duration={max} style={AppTheme.subtitleSmall} unitStyle={smallUnit} />
      </Text>
    </>
  );
}

/** "05" is 5, and "0." may still become "0.5". */
const withoutSignAndZeros = (text: string): string => text.replace(/^[-0]+(?=\d)/, '');

/** Whole and without a sign, whatever was pasted. */
const toCount = (text: string): string => text && String(Math.abs(Math.trunc(Number(text))) || 0);

interface CountBoxProps {
  box?: RefObject<TextInput | null>;
  unit: string;
  value: string;
  onChange: (text: string) => void;
  onTimeSign?: () => void;
}

function CountBox({ box, unit, value, onChange, onTimeSign }: CountBoxProps) {
  const ownBox = useRef<TextInput>(null);
  const input = box ?? ownBox;
  // The focus empties the field. The Tab key, on its way from a preset to Confirm, puts back what was there.
  const untouched = useRef<string>(undefined);
  const change = (text: string, replaced?: string) => {
    untouched.current = replaced;
    onChange(text);
  };
  return (
    <Pressable
      accessible={false}
      tabIndex={-1}
      onPress={() => input.current?.focus()}
      style={[AppTheme.greyArea, styles.box]}
    >
      <NumericTextInput
        ref={input}
        accessibilityLabel={unit}
        value={value}
        onChangeText={(text) => change(text)}
        onFocus={() => change('', value)}
        onKeyPress={(event) => {
          if (event.nativeEvent.key === 'Tab' && untouched.current) change(untouched.current);
          if (onTimeSign && takeTimeSign(event)) onTimeSign();
        }}
        onBlur={() => onChange(String(Number(value)))}
        style={[AppTheme.subtitleExtraLarge, styles.input]}
      />
      <Text style={AppTheme.textMeta}>{unit}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  boxes: { flexDirection: 'row', gap: spacing('sm') },
  box: { flex: 1, flexDirection: 'row', alignItems: 'baseline', gap: spacing('sm') },
  input: { width: 60, padding: 0, textAlign: 'center' },
});
