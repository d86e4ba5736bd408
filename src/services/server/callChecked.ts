import { callFunction } from '../firebase/functions';
import { requireConnection } from './saveOnline';
import { withTimeLimit } from './withTimeLimit';

/** Calls a function whose answer may be lost: after a failure, what is stored tells whether it has run. */
export async function callChecked(
  name: string,
  data: object,
  isDone: () => Promise<boolean>,
  limit?: number,
): Promise<void> {
  await requireConnection();
  try {
    await withTimeLimit(callFunction(name, data), limit);
  } catch (error) {
    if (!(await isDone().catch(() => false))) throw error;
  }
}
