import AsyncStorage from '@react-native-async-storage/async-storage';
import { LinkMessageTypes, LocalPushNotificationIds } from '@/domain/constants';
import { dayjs, toDay } from '@/domain/dates/dates';
import { findPayPeriodRange, incrementPayPeriod } from '@/domain/dates/payPeriods';
import type { Company } from '@/domain/records/company';
import { createQueue } from '@/domain/utils/queue';
import { t } from '@/i18n';
import { cancelLocalNotification, scheduleLocalNotification } from '@/services/device/localNotifications';
import { notify } from '@/services/reporting/notify';

/** Holds the time of the planned reminder and the PIN of its company. A device has one, for all its companies. */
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
    const plan = `${time.format()} ${companyPin}`;
    const planned = await readPlan();
    if (planned === plan) return;
    const [plannedTime] = planned.split(' ');
    if (plannedTime && !dayjs().isAfter(plannedTime, 'second')) await cancelLocalNotification(id);
    await scheduleLocalNotification({
      id,
      message: t('notification:pay_pay_ending_soon'),
      date: time.valueOf(),
      data: { id, type: LinkMessageTypes.payDay, companyPin },
    });
    await AsyncStorage.setItem(KEY, plan).catch(() => {});
  });
}

/**
 * Ends the reminder, unless it is for one of the companies that are kept. Forgets the time too, so that the next person on
 * this device gets a reminder of their own.
 */
export function endPayDayReminder(keptPins: readonly string[] = []): Promise<void> {
  return inOrder(async () => {
    const [, pin = ''] = (await readPlan()).split(' ');
    if (keptPins.includes(pin)) return;
    await cancelLocalNotification(id);
    await AsyncStorage.removeItem(KEY).catch(() => {});
  });
}

const readPlan = async () => (await AsyncStorage.getItem(KEY).catch(() => null)) ?? '';

const queue = createQueue();

/** A planning that is under way must not outlast the end that follows it. */
const inOrder = (step: () => Promise<void>): Promise<void> => queue('reminder', step).catch(notify);
