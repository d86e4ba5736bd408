import { type ComponentProps, useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { useAlert } from '@/components/dialogs/alert';
import { DeleteButton } from '@/components/dialogs/dialogButtons';
import { useOpened } from '@/components/dialogs/useOpened';
import { useWrite } from '@/components/dialogs/useWrite';
import { useIsOpen, useSaving, withFreshStart } from '@/components/dialogs/withFreshStart';
import { useModalState } from '@/components/hooks/hooks';
import { useDelayedFocus } from '@/components/hooks/useDelayedFocus';
import { SvgIds } from '@/components/icons/Icon';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { FormSection, FormSheet, type FormSheetFrame } from '@/components/sheets/FormSheet';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { confirmDeleteItem, delayedAlert } from '@/domain/platform/alerts';
import type { Holiday, StatPayEntry } from '@/domain/records/holiday';
import { EmployeeSelect } from '@/features/employees/views';
import { t } from '@/i18n';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { hasWagesAccess } from '@/store/selectors/company';
import { getHolidayCache } from '@/store/selectors/getters';
import { makeUserCache } from '@/store/selectors/people';
import { createHoliday, deleteHoliday } from '../operations/holidays';
import { ScheduleDate } from '../sections/ScheduleDateSection';
import {
  DEFAULT_MULTIPLIER,
  type HolidayForm,
  readMultiplier,
  toHoliday,
  toHolidayForm,
  withoutStatPay,
  withStatPay,
} from './holidayForm';
import { HolidayStatPayList } from './HolidayStatPayList';
import { HolidayStatPayModal, type StatPayRequest } from './HolidayStatPayModal';
import { loadSavedValues, rememberHoliday } from './lastHoliday';

interface ManageHolidayModalProps extends FormSheetFrame {
  date: string;
  onHolidayCreated?: () => void;
  onHolidayDeleted?: () => void;
}

/** Makes, changes and removes the holiday of a day. */
export const ManageHolidayModal = withFreshStart(function ManageHoliday(props: ManageHolidayModalProps) {
  const { date: shownDay, onHolidayCreated, onHolidayDeleted, ...sheet } = props;
  // The planner under the form goes on at midnight.
  const [date] = useState(shownDay);
  const holiday = useAppSelector((state) => getHolidayCache(state).get(date));
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const userCache = useAppSelector(makeUserCache);
  const seesPay = useAppSelector(hasWagesAccess);
  const { running, write } = useWrite<'save' | 'delete'>();
  useSaving(running !== undefined);
  const isOpen = useIsOpen(sheet.visible);
  const opened = useOpened(holiday ?? null);
  const [form, setForm] = useState(() => toHolidayForm(holiday));
  const [opening, setOpening] = useState(() => toHoliday(date, form));
  const [multiplierError, setMultiplierError] = useState<string>();
  // What somebody is paid for it stays with those who may see that.
  const mayDelete = seesPay || !(holiday ?? opened)?.statPay?.length;
  const change = (fields: Partial<HolidayForm>) => setForm((current) => ({ ...current, ...fields }));

  const onOpen = useEffectEvent(async () => {
    if (opened) return;
    const saved = await loadSavedValues(userCache);
    setOpening((first) => toHoliday(date, { ...toHolidayForm(first), ...saved }));
    change(saved);
  });
  useEffect(() => void onOpen(), []);

  const save = async () => {
    const percentIncrease = readMultiplier(form.percentIncrease);
    if (typeof percentIncrease === 'string') return setMultiplierError(t(percentIncrease));
    setMultiplierError(undefined);
    const edited = toHoliday(date, form);
    rememberHoliday(edited);
    const create = () => dispatch(createHoliday(edited, opened, opening));
    const failure = { toast: t('holiday:create_error') };
    const outcome = await write(create, { button: 'save', failure });
    if (outcome?.result) delayedAlert(alert, t('common:edit_holiday'), t('holiday:changed_meanwhile'));
    if (outcome && isOpen()) onHolidayCreated?.();
  };
  const remove = async (saved: Holiday) => {
    const isPaid = Object.values(saved.paid ?? {}).some(Boolean);
    if (isPaid && !(await confirmDeleteItem(alert, t, t('holiday:delete_paid')))) return;
    const failure = { toast: t('holiday:delete_error') };
    const outcome = await write(() => dispatch(deleteHoliday(saved)), { button: 'delete', failure });
    if (outcome && isOpen()) onHolidayDeleted?.();
  };

  return (
    <FormSheet
      {...sheet}
      title={t(opened ? 'common:edit_holiday' : 'common:new_holiday')}
      saving={running === 'save'}
      onSave={save}
    >
      <View style={styles.date}>
        <ScheduleDate date={date} />
      </View>
      <NameField takesFocus={!opened} value={form.title} onChangeText={(title) => change({ title })} />
      <FormSection title={t('holiday:employees_who_work')} help={t('holiday:percent_increase_description')}>
        <ModalTextInput
          placeholder={t('company:overtime_percent_increase')}
          svgId={SvgIds.wageIncrease}
          keyboardType="decimal-pad"
          error={Boolean(multiplierError)}
          errorMessage={multiplierError}
          value={form.percentIncrease}
          onChangeText={(percentIncrease) => change({ percentIncrease })}
        />
        <Text style={AppTheme.textSmallMeta}>
          {t('holiday:percent_increase_example', { percentIncrease: form.percentIncrease || DEFAULT_MULTIPLIER })}
        </Text>
      </FormSection>
      {seesPay && <EligibleSection statPay={form.statPay} onChange={(statPay) => change({ statPay })} />}
      {opened && mayDelete && (
        <DeleteButton loading={running === 'delete'} onPress={() => remove(holiday ?? opened)} style={styles.end} />
      )}
    </FormSheet>
  );
});

const NameField = ({ takesFocus, ...field }: ComponentProps<typeof ModalTextInput> & { takesFocus: boolean }) => (
  <ModalTextInput
    {...field}
    innerRef={useDelayedFocus(takesFocus)}
    placeholder={t('common:holiday_name')}
    svgId={SvgIds.holiday}
    autoCorrect={false}
  />
);

function EligibleSection(props: { statPay: StatPayEntry[]; onChange: (statPay: StatPayEntry[]) => void }) {
  const { statPay, onChange } = props;
  const userCache = useAppSelector(makeUserCache);
  const [isPicking, togglePicker, setPicking] = useModalState();
  const [request, setRequest] = useState<StatPayRequest>();

  const pick = (employeeIds: string[]) => {
    setPicking(false);
    if (employeeIds.length > 0) setRequest({ employeeIds });
  };
  const edit = (id: string) =>
    setRequest({ employeeIds: [id], statPayData: statPay.find(({ employeeId }) => employeeId === id) });
  const finish = (entries: StatPayEntry[]) => {
    onChange(entries);
    setRequest(undefined);
  };

  return (
    <FormSection title={t('common:eligible_employees')} help={t('holiday:eligible_employees_desc')}>
      <HolidayStatPayList statPayList={statPay} userCache={userCache} onSelect={edit} />
      <ButtonSmall
        lightStyle
        svgId={SvgIds.addUsers}
        label={t('common:select_employees')}
        onPress={togglePicker(true)}
        style={styles.pick}
      />
      <EmployeeSelect
        showOwner
        withConfirmButton
        visible={isPicking}
        onRequestClose={togglePicker(false)}
        onSelect={pick}
      />
      <HolidayStatPayModal
        visible={Boolean(request)}
        data={request}
        onRequestClose={() => setRequest(undefined)}
        onSubmit={(ids, values) => finish(withStatPay(statPay, ids, values, userCache))}
        onRemove={(ids) => finish(withoutStatPay(statPay, ids))}
      />
    </FormSection>
  );
}

const styles = StyleSheet.create({
  date: { paddingVertical: spacing('md') },
  pick: { alignSelf: 'flex-start' },
  end: { ...AppTheme.borderLightTop, marginTop: spacing('xl'), paddingTop: spacing('lg') },
});
