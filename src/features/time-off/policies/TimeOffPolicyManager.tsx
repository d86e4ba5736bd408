import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppButton } from '@/components/buttons/AppButton';
import { useAlert } from '@/components/dialogs/alert';
import { DeleteButton } from '@/components/dialogs/dialogButtons';
import type { ModalHandle } from '@/components/dialogs/useModalRef';
import { useOpened } from '@/components/dialogs/useOpened';
import { useFormWrite } from '@/components/dialogs/useWrite';
import { type DialogFrame, withFreshStart } from '@/components/dialogs/withFreshStart';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { RadioLabel } from '@/components/inputs/Checkbox';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { ColorPickerModal } from '@/components/pickers/ColorPicker';
import { FormEnd, FormSheet } from '@/components/sheets/FormSheet';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, iconSize, spacing } from '@/components/theme';
import { confirmDeleteItem, presentAlert } from '@/domain/platform/alerts';
import type { TimeOffPolicy } from '@/domain/records/timeOff';
import { isPolicyInUse } from '@/domain/timeOff/balances';
import { t } from '@/i18n';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getTimeOffBalances } from '@/store/selectors';
import { formStyles } from '../forms/formStyles';
import { deleteTimeOffPolicy, saveTimeOffPolicy } from '../operations/policies';
import {
  generateDefaultTimeOffPolicyState,
  stateToTimeOffPolicy,
  timeOffPolicyToState,
  type TimeOffPolicyState,
} from './policyForm';
import { PolicyRules } from './PolicyRules';

interface TimeOffPolicyManagerProps extends DialogFrame {
  /** Without one it makes a new policy. */
  policy?: TimeOffPolicy;
}

export const TimeOffPolicyManagerModal = withFreshStart(TimeOffPolicyManager);

function TimeOffPolicyManager({ policy, ...sheet }: TimeOffPolicyManagerProps) {
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const opened = useOpened(policy ?? null);
  const [typed, setForm] = useState(() =>
    policy ? timeOffPolicyToState(policy) : generateDefaultTimeOffPolicyState(),
  );
  const change = (fields: Partial<TimeOffPolicyState>) => setForm((current) => ({ ...current, ...fields }));
  const balances = useAppSelector(getTimeOffBalances);
  const knowsBalances = useAppSelector((state) => state.timeOff.balancesLoaded);
  const isInUse = !!policy && isPolicyInUse(balances.values(), policy.id);
  // Somebody may ask for leave while the form is open.
  const form = isInUse ? { ...typed, timeUnit: policy.timeUnit } : typed;
  const { busy, running, write } = useFormWrite<'save' | 'delete'>(sheet);

  const handleSavePolicy = async () => {
    if (!form.name) return presentAlert(alert, t('timeOff:policy_missing_name'), t('timeOff:enter_name_for_policy'), t);
    if (!Number.isFinite(Number(form.balance))) {
      return presentAlert(alert, t('timeOff:invalid_balance'), t('timeOff:enter_number_for_balance'), t);
    }
    const save = () => dispatch(saveTimeOffPolicy(stateToTimeOffPolicy(form), opened));
    const failure = { title: t('errors:policy_not_saved_title'), message: t('errors:policy_not_saved_message') };
    if (await write(save, { button: 'save', failure })) trackAmplitude(AmplitudeEvents.add_policy);
  };
  const confirmDelete = async (saved: TimeOffPolicy) => {
    if (busy || !(await confirmDeleteItem(alert, t))) return;
    await write(() => dispatch(deleteTimeOffPolicy(saved)), { button: 'delete' });
  };

  return (
    <FormSheet {...sheet} title={t('timeOff:policy')}>
      <View style={formStyles.column}>
        <View style={styles.name}>
          <ModalTextInput
            svgId={SvgIds.timeOff}
            placeholder={t('timeOff:name')}
            value={form.name}
            onChangeText={(name) => change({ name })}
            containerStyle={AppTheme.flex}
          />
          <ColorButton color={form.color} onChange={(color) => change({ color })} />
        </View>
        <Text style={AppTheme.inputHeader}>{t('common:time_unit')}</Text>
        <View role="radiogroup" aria-label={t('common:time_unit')} style={formStyles.pair}>
          {(['days', 'hours'] as const).map((timeUnit) => (
            <RadioLabel
              key={timeUnit}
              label={t(`common:${timeUnit}`)}
              active={form.timeUnit === timeUnit}
              editable={!policy || (knowsBalances && !isInUse)}
              onPress={() => change({ timeUnit })}
              style={AppTheme.flex}
            />
          ))}
        </View>
        {isInUse && <Text style={AppTheme.textSmallMeta}>{t('timeOff:time_unit_in_use')}</Text>}
        <PolicyRules form={form} change={change} />
        <FormEnd>
          <AppButton
            highlighted
            title={t('common:save')}
            disabled={!form.name}
            loading={running === 'save'}
            onPress={handleSavePolicy}
          />
        </FormEnd>
        {policy && <DeleteButton loading={running === 'delete'} onPress={() => confirmDelete(policy)} />}
      </View>
    </FormSheet>
  );
}

function ColorButton({ color, onChange }: { color: string; onChange: (color: string) => void }) {
  const picker = useRef<ModalHandle>(null);
  const choose = (chosen: string) => {
    onChange(chosen);
    picker.current?.close();
  };
  return (
    <>
      <QuietSurface
        accessibilityLabel={t('common:color')}
        slop="small"
        onPress={() => picker.current?.open()}
        style={styles.colorButton}
      >
        <View style={[styles.swatch, { backgroundColor: color }]} />
        <Icon svgId={SvgIds.arrowDown} size={iconSize('xs')} tint={colors.textMeta} />
      </QuietSurface>
      <ColorPickerModal ref={picker} employeeColor={color} onColorChange={choose} />
    </>
  );
}

const styles = StyleSheet.create({
  name: { flexDirection: 'row', alignItems: 'flex-end', gap: spacing('lg') },
  colorButton: { ...AppTheme.row, gap: spacing('xs') },
  swatch: { ...AppTheme.avatar, width: iconSize('lg'), height: iconSize('lg') },
});
