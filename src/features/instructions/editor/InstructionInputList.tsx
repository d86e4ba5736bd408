import { useEffect, useEffectEvent, useState } from 'react';
import { Platform, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { SvgIds } from '@/components/icons/Icon';
import type { Instruction } from '@/domain/records/instruction';
import { EmployeeSelect } from '@/features/employees/views';
import { t } from '@/i18n';
import { notify } from '@/services/reporting/notify';
import { createNewInstruction } from '../instruction';
import { InstructionInput, type InstructionEvents } from './InstructionInput';
import type { OnUpload } from './useSaveAfterUploads';

export interface InstructionInputSettings {
  /** Starts with one new, empty entry. */
  autoAdd?: boolean;
  /** The text of the add row. */
  addMessage?: string;
  placeholder?: string;
  disableAssignedEmployees?: boolean;
  /** For a form with a Save button: see `useSaveAfterUploads`. */
  onUpload?: OnUpload;
  containerStyle?: StyleProp<ViewStyle>;
}

interface InstructionInputListProps extends InstructionInputSettings, InstructionEvents {
  instructions: readonly Instruction[];
  onAdd: (instruction: Instruction) => void;
  onAssignedEmployeesChanged: (id: string, userIds: string[]) => void;
}

/** A card for each entry, the add row, and one employee picker for all of them. */
export function InstructionInputList(props: InstructionInputListProps) {
  const { instructions, autoAdd, addMessage, containerStyle, onAdd, onAssignedEmployeesChanged, ...rest } = props;
  const { disableAssignedEmployees, ...input } = rest;
  const [assigning, setAssigning] = useState<Instruction>();

  const add = () => onAdd(createNewInstruction());
  const start = useEffectEvent(() => autoAdd && add());
  useEffect(() => void start(), []);

  return (
    <View style={containerStyle}>
      {Array.from(instructions, (instruction, index) =>
        instruction?.id ? (
          <InstructionInput
            key={instruction.id}
            {...input}
            instruction={instruction}
            onAssign={disableAssignedEmployees ? undefined : () => setAssigning(instruction)}
          />
        ) : (
          <InvalidEntry key={index} json={JSON.stringify(instruction ?? {})} />
        ),
      )}
      <ButtonSmall
        lightStyle
        svgId={SvgIds.note}
        label={addMessage ?? t('common:add_instruction')}
        onPress={add}
        style={styles.add}
      />
      {!disableAssignedEmployees && (
        <EmployeeSelect
          showOwner
          visible={assigning !== undefined}
          title={Platform.OS === 'web' ? t('common:assigned_employees') : undefined}
          selectedIds={instructions.find((entry) => entry?.id === assigning?.id)?.assignedEmployees ?? nobody}
          onSelect={(userIds) => assigning && onAssignedEmployeesChanged(assigning.id, userIds)}
          onRequestClose={() => setAssigning(undefined)}
        />
      )}
    </View>
  );
}

const nobody: string[] = [];

function InvalidEntry({ json }: { json: string }) {
  useEffect(() => notify(`Invalid instruction ${json}`), [json]);
  return null;
}

const styles = StyleSheet.create({
  add: { alignSelf: 'flex-start' },
});
