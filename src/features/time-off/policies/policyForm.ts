import { avatarColors } from '@/components/theme/colors';
import { toDay } from '@/domain/dates/dates';
import { generateUid } from '@/domain/utils/ids';
import type { TimeOffPolicy } from '@/domain/records/timeOff';
import { toPlainNumber } from '@/domain/utils/typedNumber';

/** A policy while it is edited: the balance is the text as typed. */
export type TimeOffPolicyState = Omit<TimeOffPolicy, 'balance'> & { balance: string };

export function generateDefaultTimeOffPolicyState(): TimeOffPolicyState {
  return {
    id: generateUid(),
    name: '',
    assignedEmployees: null,
    timeUnit: 'days',
    requiresApproval: true,
    allowNegativeBalance: false,
    allowPartialDay: false,
    balance: '',
    balanceRollsOver: false,
    accrues: null,
    note: '',
    modifiedYearEnd: false,
    yearEnd: null,
    color: avatarColors[Math.floor(Math.random() * avatarColors.length)] ?? avatarColors[0],
    dateCreated: toDay(),
  };
}

export function timeOffPolicyToState(policy: TimeOffPolicy): TimeOffPolicyState {
  return { ...policy, balance: String(policy.balance) };
}

/** An empty list of employees means everybody. */
export function stateToTimeOffPolicy(state: TimeOffPolicyState): TimeOffPolicy {
  const { balance, assignedEmployees } = state;
  return {
    ...state,
    balance: parseFloat(toPlainNumber(balance)) || 0,
    assignedEmployees: assignedEmployees?.length ? assignedEmployees : null,
  };
}
