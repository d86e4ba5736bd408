import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { DeleteButton } from '@/components/dialogs/dialogButtons';
import { HelpModal, type HelpModalHandle, HelpWrapper } from '@/components/dialogs/HelpModal';
import type { ModalHandle } from '@/components/dialogs/useModalRef';
import { useWrite } from '@/components/dialogs/useWrite';
import { useDelayedFocus } from '@/components/hooks/useDelayedFocus';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { CheckboxLabel } from '@/components/inputs/Checkbox';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { ColorPickerModal } from '@/components/pickers/ColorPicker';
import { PressSurface } from '@/components/surfaces/PressSurface';
import { AppTheme, avatarColors, colors, iconSize, spacing } from '@/components/theme';
import type { WorkDayTask } from '@/domain/records/task';
import type { Lookup } from '@/i18n';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';
import { deleteWorkDayTask } from '../operations/tasks';
import type { FormHandle } from './EditorSheet';
import { formStyles } from './formStyles';
import { RateRule } from './RateRule';
import {
  findMissingFields,
  formatRates,
  getBaseWageModiferDescription,
  getBillableRateModifierDescription,
  openTaskForm,
  type TaskForm,
} from './taskForm';

interface ManageWorkDayTaskProps {
  t: Lookup;
  /** Missing for a new task. */
  workDayTask?: WorkDayTask;
  /** Called once it is deleted. */
  onDelete: () => void;
  ref?: Ref<FormHandle<WorkDayTask>>;
}

export function ManageWorkDayTask({ t, workDayTask, onDelete, ref }: ManageWorkDayTaskProps) {
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const { currencyCode } = useAppSelector(getCompany);
  const help = useRef<HelpModalHandle>(null);
  const titleField = useDelayedFocus(!workDayTask);
  const [task, setTask] = useState(() => openTaskForm(workDayTask, avatarColors));
  const [isChecked, setChecked] = useState(false);
  const { busy: deleting, write } = useWrite();
  const errors = isChecked ? findMissingFields(task) : undefined;

  const change = (fields: Partial<TaskForm>) => setTask((current) => ({ ...current, ...fields }));
  const format = (fields?: Partial<TaskForm>) =>
    setTask((current) => formatRates({ ...current, ...fields }, currencyCode));

  useImperativeHandle(ref, () => ({
    getValue() {
      setChecked(true);
      // On phones a field keeps the focus while Save is pressed.
      const value = formatRates(task, currencyCode);
      return { value, errors: findMissingFields(value) };
    },
  }));

  const remove = async () => {
    if (await write(() => dispatch(deleteWorkDayTask(task.id)))) onDelete();
  };
  const askToRemove = () =>
    alert(t('translation:delete_note_title'), t('translation:delete_note_message'), [
      { text: t('common:no') },
      { text: t('common:yes'), style: 'destructive', onPress: remove },
    ]);

  return (
    <View style={formStyles.form}>
      <View>
        <View style={styles.titleRow}>
          <ModalTextInput
            innerRef={titleField}
            placeholder={t('common:task_name')}
            value={task.title}
            onChangeText={(title) => change({ title })}
            error={errors?.title}
            containerStyle={AppTheme.flex}
          />
          <ColorButton t={t} color={task.color} onChange={(color) => change({ color })} />
        </View>
        <ModalTextInput
          placeholder={t('job:description')}
          value={task.description}
          onChangeText={(description) => change({ description })}
        />
      </View>

      <View>
        <HelpWrapper
          helpModalRef={help}
          title={t('common:modifies_labor_rate')}
          message={t('work_day_tasks:modifies_labor_rate_help')}
        >
          <CheckboxLabel
            label={t('common:modifies_labor_rate')}
            active={task.modifiesBaseWage}
            onPress={() => change({ modifiesBaseWage: !task.modifiesBaseWage })}
          />
        </HelpWrapper>
        {task.modifiesBaseWage && (
          <RateRule
            t={t}
            wageModifier={task.baseWageModifierType}
            onChangeType={(baseWageModifierType) => format({ baseWageModifierType })}
            example={getBaseWageModiferDescription(task.baseWageModifierType, t)}
            value={task.baseWageModifierValue}
            onChangeText={(baseWageModifierValue) => change({ baseWageModifierValue })}
            onBlur={() => format()}
            error={errors?.baseWageModifierValue}
          />
        )}
      </View>

      <View>
        <HelpWrapper
          helpModalRef={help}
          title={t('common:billable_rate')}
          message={t('work_day_tasks:billable_hours_help')}
        >
          <CheckboxLabel
            label={t('common:billable_rate')}
            active={task.billable}
            onPress={() => change(task.billable ? { billable: false, billableRate: '' } : { billable: true })}
          />
        </HelpWrapper>
        {task.billable && (
          <RateRule
            t={t}
            wageModifier={task.billableRateModifierType}
            onChangeType={(billableRateModifierType) => format({ billableRateModifierType })}
            example={getBillableRateModifierDescription(task.billableRateModifierType, t)}
            value={task.billableRate}
            onChangeText={(billableRate) => change({ billableRate })}
            onBlur={() => format()}
            error={errors?.billableRate}
          />
        )}
      </View>

      {workDayTask && <DeleteButton t={t} loading={deleting} onPress={askToRemove} style={formStyles.end} />}
      <HelpModal ref={help} />
    </View>
  );
}

function ColorButton({ t, color, onChange }: { t: Lookup; color: string; onChange: (color: string) => void }) {
  const picker = useRef<ModalHandle>(null);
  const choose = (chosen: string) => {
    onChange(chosen);
    picker.current?.close();
  };
  return (
    <>
      <PressSurface
        slop="small"
        accessibilityLabel={t('common:color')}
        onPress={() => picker.current?.open()}
        pressedStyle={styles.pressed}
        style={[AppTheme.smallGreyButton, styles.colorButton]}
      >
        <View style={[styles.swatch, { backgroundColor: color }]} />
        <Icon svgId={SvgIds.arrowDown} size={iconSize('xs')} tint={colors.highlight} />
      </PressSurface>
      <ColorPickerModal ref={picker} employeeColor={color} onColorChange={choose} />
    </>
  );
}

const SWATCH_SIZE = 20;

const styles = StyleSheet.create({
  titleRow: { flexDirection: 'row', alignItems: 'flex-end', gap: spacing('md') },
  colorButton: { gap: spacing('xs'), paddingHorizontal: spacing('sm') },
  pressed: { backgroundColor: colors.highlightFaded },
  swatch: { width: SWATCH_SIZE, height: SWATCH_SIZE, borderRadius: SWATCH_SIZE / 2 },
});
