import { type Dispatch, type SetStateAction, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { HelpModal, type HelpModalHandle, HelpWrapper } from '@/components/dialogs/HelpModal';
import type { ModalHandle } from '@/components/dialogs/useModalRef';
import { useDelayedFocus } from '@/components/hooks/useDelayedFocus';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { CheckboxLabel } from '@/components/inputs/Checkbox';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { ColorPickerModal } from '@/components/pickers/ColorPicker';
import { PressSurface } from '@/components/surfaces/PressSurface';
import { AppTheme, colors, iconSize, spacing } from '@/components/theme';
import type { Lookup } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';
import { RateRule } from './RateRule';
import {
  findMissingFields,
  formatRates,
  getBaseWageModiferDescription,
  getBillableRateModifierDescription,
  type TaskForm,
} from './taskForm';

interface ManageWorkDayTaskProps {
  t: Lookup;
  task: TaskForm;
  isNew: boolean;
  onChange: Dispatch<SetStateAction<TaskForm>>;
  /** Marks what a save has found empty. */
  missing?: ReturnType<typeof findMissingFields>;
}

/** The fields of a task. */
export function ManageWorkDayTask({ t, task, isNew, onChange, missing }: ManageWorkDayTaskProps) {
  const { currencyCode } = useAppSelector(getCompany);
  const help = useRef<HelpModalHandle>(null);
  const titleField = useDelayedFocus(isNew);
  const change = (fields: Partial<TaskForm>) => onChange((current) => ({ ...current, ...fields }));
  const format = (fields?: Partial<TaskForm>) =>
    onChange((current) => formatRates({ ...current, ...fields }, currencyCode));

  return (
    <View style={styles.fields}>
      <View>
        <View style={styles.titleRow}>
          <ModalTextInput
            innerRef={titleField}
            placeholder={t('common:task_name')}
            value={task.title}
            onChangeText={(title) => change({ title })}
            error={missing?.title}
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
            currency={currencyCode}
            wageModifier={task.baseWageModifierType}
            onChangeType={(baseWageModifierType) => format({ baseWageModifierType })}
            example={getBaseWageModiferDescription(task.baseWageModifierType, t)}
            value={task.baseWageModifierValue}
            onChangeText={(baseWageModifierValue) => change({ baseWageModifierValue })}
            onBlur={() => format()}
            error={missing?.baseWageModifierValue}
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
            currency={currencyCode}
            wageModifier={task.billableRateModifierType}
            onChangeType={(billableRateModifierType) => format({ billableRateModifierType })}
            example={getBillableRateModifierDescription(task.billableRateModifierType, t)}
            value={task.billableRate}
            onChangeText={(billableRate) => change({ billableRate })}
            onBlur={() => format()}
            error={missing?.billableRate}
          />
        )}
      </View>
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
  fields: { gap: spacing('xl') },
  titleRow: { flexDirection: 'row', alignItems: 'flex-end', gap: spacing('md') },
  colorButton: { gap: spacing('xs'), paddingHorizontal: spacing('sm') },
  pressed: { backgroundColor: colors.highlightFaded },
  swatch: { width: SWATCH_SIZE, height: SWATCH_SIZE, borderRadius: SWATCH_SIZE / 2 },
});
