import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useOverlappingWrites } from '@/components/dialogs/useWrite';
import { ListSelectItem } from '@/components/inputs/ListSelect';
import { CardPage } from '@/components/screen/CardPage';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { updateCompany } from '@/features/account';
import { t } from '@/i18n';
import { holdingPage } from '@/services/device/holdPage';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';
import { getPushSettings, updatePushSettings } from '../operations/pushSettings';

const PUSHES = [
  { kind: 'notes', title: 'notes_subission', message: 'notes_message' },
  { kind: 'taskCompleted', title: 'tasks_completed', message: 'tasks_completed_message' },
  { kind: 'clockIn', title: 'clock_in', message: 'clock_in_message' },
  { kind: 'workDaySubmit', title: 'work_day_submission', message: 'notify_me' },
] as const;

/** The company's clock-out reminder, and the pushes that this admin wants. */
export function PushSettingsScreen() {
  const dispatch = useAppDispatch();
  const hasReminder = useAppSelector((state) => Boolean(getCompany(state).clockOutReminder));
  const { data: pushes, loaded } = useAppSelector((state) => state.pushSettings);
  const isOnline = useAppSelector((state) => state.network.connected);
  useEffect(() => void dispatch(getPushSettings()), [dispatch, isOnline]);
  return (
    <CardPage>
      <Setting
        title={t('notification:clock_out_reminder_setting')}
        message={t('notification:clock_out_reminder_setting_message')}
        stored={hasReminder}
        save={(clockOutReminder) => dispatch(updateCompany({ clockOutReminder }))}
      />
      {PUSHES.map(({ kind, title, message }, index) => (
        <Setting
          key={kind}
          title={t(`notification:${title}`)}
          message={t(`notification:${message}`)}
          stored={pushes[kind]}
          isLoading={!loaded}
          save={(isOn) => dispatch(updatePushSettings({ [kind]: isOn }))}
          isLast={index === PUSHES.length - 1}
        />
      ))}
    </CardPage>
  );
}

interface SettingProps {
  title: string;
  message: string;
  stored: boolean;
  isLoading?: boolean;
  save: (isOn: boolean) => Promise<void>;
  isLast?: boolean;
}

/** Shows a press at once, and what is stored as soon as the last save has ended. */
function Setting({ title, message, stored, isLoading, save, isLast }: SettingProps) {
  const write = useOverlappingWrites();
  const [pressed, setPressed] = useState<boolean>();
  const saves = useRef(0);
  const isOn = pressed ?? stored;
  async function toggle(): Promise<void> {
    const turn = ++saves.current;
    setPressed(!isOn);
    await write(
      holdingPage(() => save(!isOn)),
      { failure: { toast: t('errors:common_title') } },
    );
    if (turn === saves.current) setPressed(undefined);
  }
  return (
    <ListSelectItem
      enabled={isOn}
      isLoading={isLoading}
      isSaving={pressed !== undefined}
      lastItem={isLast}
      onPress={() => void toggle()}
      renderInner={() => (
        <View style={styles.texts}>
          <Text style={AppTheme.subtitleMedium}>{title}</Text>
          <Text style={AppTheme.textMeta}>{message}</Text>
        </View>
      )}
    />
  );
}

const styles = StyleSheet.create({ texts: { gap: 2, paddingVertical: spacing('md'), paddingEnd: spacing('md') } });
