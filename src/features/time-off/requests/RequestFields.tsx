import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import type { ModalHandle } from '@/components/dialogs/useModalRef';
import { SvgIds } from '@/components/icons/Icon';
import { RadioLabel } from '@/components/inputs/Checkbox';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { Avatar } from '@/components/people/Avatar';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, iconSize } from '@/components/theme';
import { localizedMoment } from '@/domain/dates/localizedDates';
import type { DateRange } from '@/domain/records/dateRange';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import { AppTimeInput, DateRangeSelectModal } from '@/features/calendar/views';
import { EmployeeSelect } from '@/features/employees/views';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getUser } from '@/store/selectors';
import { formStyles } from '../forms/formStyles';
import { TimeOffPolicySelect } from '../policies/TimeOffPolicySelect';
import { getSpanOfDayText } from '../requestTexts';
import { choosePolicy, toRequestTime } from './requestForm';

interface FieldProps {
  request: TimeOffRequest;
  /** Without it the fields only show their values. */
  change?: (fields: Partial<TimeOffRequest>) => void;
}

/** The rules refuse longer ones. */
const MAX_NOTE_LENGTH = 10_000;

/** Who is off, under which policy, when and why. */
export function RequestFields({ showsSubmitter, ...field }: FieldProps & { showsSubmitter: boolean }) {
  const { request, change } = field;
  return (
    <>
      {showsSubmitter && <Submitter {...field} />}
      <TimeOffPolicySelect
        selectedPolicyId={request.policy}
        editable={!!change}
        onPolicyPress={(policy) => change?.(choosePolicy(policy))}
      />
      <Dates {...field} />
      {request.timeUnit === 'hours' ? <Times {...field} /> : <Span {...field} />}
      {(change || !!request.note) && (
        <ModalTextInput
          multiline
          svgId={SvgIds.note}
          iconColor={tint(field)}
          placeholder={t('common:note')}
          value={request.note}
          maxLength={MAX_NOTE_LENGTH}
          readOnly={!change}
          onChangeText={(note) => change?.({ note })}
        />
      )}
    </>
  );
}

const tint = ({ change }: FieldProps) => (change ? undefined : colors.textMeta);
const halfField = (field: FieldProps) => ({
  editable: !!field.change,
  iconColor: tint(field),
  containerStyle: formStyles.half,
});

function Submitter({ request: { submittedBy }, change }: FieldProps) {
  const user = useAppSelector((state) => getUser(state, { userId: submittedBy }));
  const [picking, setPicking] = useState(false);
  const choose = (_ids: string[], pressedId?: string) => {
    if (!pressedId || pressedId === submittedBy) return;
    change?.({ submittedBy: pressedId });
    setPicking(false);
  };
  return (
    <>
      <ModalTextInput
        placeholder="Requesting"
        // Named by its content: a label would have to repeat the avatar's letters.
        accessibilityLabel=""
        iconComponent={
          <View role="img" accessibilityLabel="Requesting">
            <Avatar user={user} size={iconSize('md')} />
          </View>
        }
        value={user?.name ?? ''}
        editable={!!change}
        onPress={() => setPicking(true)}
      />
      <EmployeeSelect
        showOwner
        showDeletedEmployees
        singleSelect
        visible={picking}
        selectedIds={[submittedBy]}
        onSelect={choose}
        onRequestClose={() => setPicking(false)}
      />
    </>
  );
}

function Dates(field: FieldProps) {
  const picker = useRef<ModalHandle>(null);
  const [changedSide, setChangedSide] = useState<keyof DateRange>('start');
  const { startDate, endDate } = field.request;
  const range = { start: startDate, end: endDate };
  return (
    <View style={formStyles.pair}>
      {(['start', 'end'] as const).map((side) => (
        <ModalTextInput
          key={side}
          {...halfField(field)}
          svgId={SvgIds.calendar}
          placeholder={t(`common:${side}_date`)}
          value={range[side] && localizedMoment(range[side]).format('ll')}
          onPress={() => {
            setChangedSide(side);
            picker.current?.open();
          }}
        />
      ))}
      <DateRangeSelectModal
        ref={picker}
        range={range}
        side={changedSide}
        onConfirm={({ start, end }) => {
          picker.current?.close();
          field.change?.({ startDate: start, endDate: end });
        }}
      />
    </View>
  );
}

function Times(field: FieldProps) {
  const time = (title: string, key: 'startTime' | 'endTime') => (
    <AppTimeInput
      title={title}
      time={field.request[key]}
      inputProps={{ ...halfField(field), svgId: SvgIds.clock }}
      modalProps={{ anyDay: true, isStartTime: key === 'startTime' }}
      onChangeTime={(picked) => field.change?.({ [key]: toRequestTime(picked) })}
    />
  );
  return (
    <View style={formStyles.pair}>
      {time(t('timeSheet:start_time'), 'startTime')}
      {time(t('timeSheet:end_time'), 'endTime')}
    </View>
  );
}

function Span({ request: { spanOfDay }, change }: FieldProps) {
  if (!change) {
    return (
      <View style={[AppTheme.smallGreyButton, styles.savedSpan]}>
        <Text style={AppTheme.subtitleSmall}>{getSpanOfDayText(spanOfDay, t)}</Text>
      </View>
    );
  }
  const isFull = spanOfDay === 'full';
  return (
    <>
      <View role="radiogroup" style={[formStyles.pair, formStyles.apart]}>
        <RadioLabel
          label={t('common:full_day')}
          active={isFull}
          onPress={() => change({ spanOfDay: 'full' })}
          style={AppTheme.flex}
        />
        <RadioLabel
          label={t('common:partial_day')}
          active={!isFull}
          onPress={() => change({ spanOfDay: '1/2' })}
          style={AppTheme.flex}
        />
      </View>
      {!isFull && (
        <View style={formStyles.pills}>
          {(['3/4', '1/2', '1/4'] as const).map((span) => (
            <ButtonSmall
              key={span}
              label={getSpanOfDayText(span, t)}
              lightStyle={span !== spanOfDay}
              aria-pressed={span === spanOfDay}
              onPress={() => change({ spanOfDay: span })}
            />
          ))}
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({ savedSpan: { alignSelf: 'flex-start' } });
