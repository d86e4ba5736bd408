import AsyncStorage from '@react-native-async-storage/async-storage';
import { LinkMessageTypes, LocalPushNotificationIds } from '@/domain/constants';
import { dayjs, toDay } from '@/domain/dates/dates';
import { findPayPeriodRange, incrementPayPeriod } from '@/domain/dates/payPeriods';
import type { Company } from '@/domain/records/company';
import { createQueue } from '@/domain/utils/queue';
import { t } from '@/i18n';
import { cancelLocalNotification, scheduleLocalNotification } from '@/services/device/localNotifications';
import { notify } from '@/services/reporting/notify';

/** Holds the time of the planned reminder. A device has one, for all its companies. */
const KEY = 'PAY_DAY_NOTIFICATION';
const HOUR = 15;
const id = LocalPushNotificationIds.PAY_DAY;

/** Reminds of pay day in the afternoon of the period's last day; from that day on, of the next one. */
export function planPayDayReminder(company: Pick<Company, 'pin' | 'payPeriod' | 'cutOffs'>): Promise<void> {
  return inOrder(async () => {
    const { pin: companyPin, payPeriod, cutOffs } = company;
    if (!payPeriod || !cutOffs?.length) return;
    const today = toDay();
    const period = findPayPeriodRange(today, payPeriod, cutOffs);
    const { end } = period.end === today ? incrementPayPeriod(period, payPeriod, cutOffs) : period;
    const time = dayjs(end).hour(HOUR);
    const planned = await AsyncStorage.getItem(KEY).catch(() => null);
    if (planned === time.format()) return;
    if (planned && !dayjs().isAfter(planned, 'second')) await cancelLocalNotification(id);
    await scheduleLocalNotification({
      id,
      message: t('notification:pay_pay_ending_soon'),
      date: time.valueOf(),
      data: { id, type: LinkMessageTypes.payDay, companyPin },
    });
    await AsyncStorage.setItem(KEY, time.format()).catch(() => {});
  });
}

/** Forgets the time too, so that the next person on this device gets a reminder of their own. */
export function endPayDayReminder(): Promise<void> {
  return inOrder(async () => {
    await cancelLocalNotification(id);
    await AsyncStorage.removeItem(KEY).catch(() => {});
  });
}

const queue = createQueue();

/** A planning that is under way must not outlast the end that follows it. */
const inOrder = (step: () => Promise<void>): Promise<void> => queue('reminder', step).catch(notify);
