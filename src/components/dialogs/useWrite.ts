import { useCallback, useRef, useState } from 'react';
import { alertCommonError, presentAlert } from '@/domain/platform/alerts';
import { isDeletedMeanwhile, isStopped } from '@/domain/utils/errors';
import { t } from '@/i18n';
import { holdPage } from '@/services/device/holdPage';
import { useToast } from '../feedback/toast';
import { useAlert } from './alert';
import { type DialogFrame, useIsOpen, useSaving } from './withFreshStart';

/** The texts of a dialog, or of a toast where nobody has to answer. */
export type FailureText = { title: string; message: string } | { toast: string };

interface FailureOptions {
  /** In place of the common message. A function may choose by the error, and says nothing where the view shows it itself. */
  failure?: FailureText | ((error: unknown) => FailureText | void);
}

interface WriteOptions<Button> extends FailureOptions {
  /** Which of a view's buttons asks, so that only that one spins. */
  button?: Button;
}

/** What came back. Nothing when the write failed, or was not begun because another is under way. */
type Outcome<Result> = { result: Result } | undefined;

/**
 * For writes that may overlap, like those of a list's items: the next press means another one. A failure is shown, also when
 * the view is gone by then, unless the user has stopped the write.
 */
export function useOverlappingWrites() {
  const alert = useAlert();
  const toast = useToast();
  return useCallback(
    async <Result>(run: () => Promise<Result>, { failure }: FailureOptions = {}): Promise<Outcome<Result>> => {
      try {
        return { result: await run() };
      } catch (error) {
        if (isStopped(error)) return undefined;
        const text =
          typeof failure === 'function' ? failure(error) : isDeletedMeanwhile(error) ? deletedText() : failure;
        if (!failure && !text) alertCommonError(alert, t);
        else if (text && 'toast' in text) toast.show(text.toast);
        else if (text) presentAlert(alert, text.title, text.message, t);
        return undefined;
      }
    },
    [alert, toast],
  );
}

/** What is said when somebody else has deleted what was to be saved. */
export const deletedText = (): FailureText => ({
  title: t('errors:record_deleted_title'),
  message: t('errors:record_deleted_message'),
});

/**
 * Runs the writes of a view, one at a time. Browsers ask before the page is closed under one. What the device keeps and sends by
 * itself calls `release` as soon as it has it, and holds up neither the page nor the next write any longer.
 */
export function useWrite<Button extends string = string>() {
  const attempt = useOverlappingWrites();
  const [running, setRunning] = useState<{ button?: Button }>();
  // A second press can come before the render that shows the first.
  const current = useRef<object>(undefined);

  const write = async <Result>(
    run: (release: () => void) => Promise<Result>,
    { button, ...options }: WriteOptions<Button> = {},
  ): Promise<Outcome<Result>> => {
    if (current.current) return undefined;
    const holder = {};
    current.current = holder;
    setRunning({ button });
    const release = () => {
      holdPage(holder, false);
      if (current.current !== holder) return;
      current.current = undefined;
      setRunning(undefined);
    };
    holdPage(holder, true);
    const outcome = await attempt(() => run(release), options);
    release();
    return outcome;
  };
  return { busy: running !== undefined, running: running?.button, write };
}

/**
 * The same for a form in a dialog that `withFreshStart` renews. It closes after its own write, and only then: the dialog may
 * have been closed or opened anew meanwhile. What was stored is not written again while the dialog fades out.
 */
export function useFormWrite<Button extends string = string>(dialog: DialogFrame) {
  const isOpen = useIsOpen(dialog.visible);
  const { busy, running, write } = useWrite<Button>();
  useSaving(busy);
  const isStored = useRef(false);
  const finish = () => {
    if (!isStored.current && isOpen()) dialog.onRequestClose();
    isStored.current = true;
  };
  const writeOnce = async <Result>(
    run: (finish: () => void) => Promise<Result>,
    options?: WriteOptions<Button>,
  ): Promise<Outcome<Result>> => {
    if (isStored.current) return undefined;
    const runAndFinish = (release: () => void) =>
      run(() => {
        release();
        finish();
      });
    const outcome = await write(runAndFinish, options);
    if (outcome) finish();
    return outcome;
  };
  return {
    busy,
    running,
    write: writeOnce,
    /** For a write after which the form goes on. */
    writeStep: write,
  };
}
