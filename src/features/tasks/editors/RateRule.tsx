import { type Ref, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { type ModalHandle, useModalRef } from '@/components/dialogs/useModalRef';
import { SvgIds } from '@/components/icons/Icon';
import { ModalTextInput, type ModalTextInputProps } from '@/components/inputs/ModalTextInput';
import { OptionsModal } from '@/components/pickers/OptionsModal';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import type { WageModifierType } from '@/domain/records/laborRate';
import type { Lookup } from '@/i18n';
import { getBaseWageModiferPlaceholder } from './taskForm';

interface WageModiferInputProps extends Pick<
  ModalTextInputProps,
  'value' | 'onChangeText' | 'onBlur' | 'error' | 'editable' | 'currency'
> {
  t: Lookup;
  wageModifier: WageModifierType;
}

interface RateRuleProps extends WageModiferInputProps {
  example: string;
  onChangeType: (type: WageModifierType) => void;
}

/** How a task changes a rate: the kind of change, an example of it, and its value. */
export function RateRule({ example, onChangeType, ...input }: RateRuleProps) {
  const { t, wageModifier } = input;
  const types = useRef<ModalHandle>(null);
  return (
    <View style={styles.rule}>
      <ButtonSmall
        lightStyle
        rightIcon
        svgId={SvgIds.arrowDown}
        label={getBaseWageModiferPlaceholder(wageModifier, t)}
        onPress={() => types.current?.open()}
        style={styles.type}
      />
      <Text style={AppTheme.textSmallMeta}>{example}</Text>
      <WageModiferInput {...input} />
      <WageModiferOptionsModal ref={types} t={t} onPress={onChangeType} />
    </View>
  );
}

function WageModiferInput({ t, wageModifier, ...input }: WageModiferInputProps) {
  return (
    <View style={styles.value}>
      {wageModifier !== 'fixed' && (
        <Text style={[AppTheme.textMedium, styles.prefix]}>
          {`${t('common:labor_rate')}  ${wageModifier === 'percent' ? 'x' : '+'}  `}
        </Text>
      )}
      <ModalTextInput
        {...input}
        // A multiplier is read when it is saved: a refused "%" would leave the 150 before it.
        numberInput={wageModifier !== 'percent' && 'money'}
        keyboardType="decimal-pad"
        errorMessage={input.value && t('common:only_enter_numbers')}
        placeholder={getBaseWageModiferPlaceholder(wageModifier, t)}
        containerStyle={styles.input}
      />
    </View>
  );
}

interface WageModiferOptionsModalProps {
  t: Lookup;
  onPress: (type: WageModifierType) => void;
  ref?: Ref<ModalHandle>;
}

const TYPES = ['percent', 'flatAmount', 'fixed'] as const;

function WageModiferOptionsModal({ t, onPress, ref }: WageModiferOptionsModalProps) {
  const { visible, close } = useModalRef(ref);
  const options = TYPES.map((type) => ({
    value: type,
    text: getBaseWageModiferPlaceholder(type, t),
    onPress: () => onPress(type),
  }));
  return <OptionsModal visible={visible} onRequestClose={close} options={options} />;
}

const styles = StyleSheet.create({
  rule: { ...AppTheme.instructionContainer, gap: spacing('sm'), marginTop: spacing('md') },
  type: { alignSelf: 'flex-start', backgroundColor: colors.white },
  value: { flexDirection: 'row' },
  prefix: { paddingTop: spacing('md') },
  input: { flex: 1, marginTop: 0 },
});
