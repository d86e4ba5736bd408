import { Platform } from 'react-native';
import { errorHasCode } from '@/domain/utils/errors';
import { pause } from '@/domain/utils/pause';

/** iPhones tell what was chosen while their window still leaves, and lose a dialog that opens beside it. */
export const untilGone = (): Promise<void> | undefined => (Platform.OS === 'ios' ? pause(600) : undefined);

/**
 * Waits for a window of the phone that lets the user choose. While it is open, phones refuse a second one of its kind: that
 * was a press too many, and has no result.
 */
export async function unlessOpen<Result>(window: Promise<Result>): Promise<Result | undefined> {
  try {
    const result = await window;
    await untilGone();
    return result;
  } catch (error) {
    if (errorHasCode(error) && ALREADY_OPEN.test(String(error.code))) return undefined;
    throw error;
  }
}

const ALREADY_OPEN = /^(E_ACTIVITY_ALREADY_STARTED|ERR_(SHARING|PICKING)_IN_PROGRESS)$/;
