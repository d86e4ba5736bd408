import { useEffect, useState } from 'react';
import { lazyLoadModule } from '@/domain/platform/modules';
import { settings } from '@/settings';
import { type Provider, setTestAccountPicker, type TestAccount } from '../operations/testAccounts';
import type { TestAccountDialog } from './TestAccountDialog';

interface Question {
  Dialog: typeof TestAccountDialog;
  provider: Provider;
  answer: (account: TestAccount | null) => void;
}

/** Without a Firebase project, its dialog stands in for those of Apple and Google for as long as this is drawn. */
export function TestAccounts() {
  const [question, setQuestion] = useState<Question>();
  const [visible, setVisible] = useState(false);
  useEffect(() => {
    if (settings.FIREBASE) return;
    let drop: (() => void) | undefined;
    setTestAccountPicker(async (provider) => {
      const { TestAccountDialog: Dialog } = await lazyLoadModule(() => import('./TestAccountDialog'));
      return new Promise((resolve) => {
        drop?.();
        drop = () => resolve(null);
        const answer = (account: TestAccount | null) => {
          setVisible(false);
          resolve(account);
        };
        setQuestion({ Dialog, provider, answer });
        setVisible(true);
      });
    });
    return () => {
      drop?.();
      setTestAccountPicker(async () => null);
    };
  }, []);
  if (!question) return null;
  const { Dialog, provider, answer } = question;
  return <Dialog visible={visible} provider={provider} onAnswer={answer} />;
}
