import AsyncStorage from '@react-native-async-storage/async-storage';
import { useIsFocused } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { ExportFormats } from '@/domain/constants';

// What the device keeps of earlier exports. No failure of its storage disturbs one.

const FORMAT_KEY = 'PREFERRED_EXPORT_FORMAT';
const EMAILS_KEY = 'RECENT_EMAILS_KEY';

export function usePreferredFormat() {
  const [format, setFormat] = useState<ExportFormats>(ExportFormats.PDF);
  useEffect(() => {
    AsyncStorage.getItem(FORMAT_KEY).then((saved) => saved === ExportFormats.CSV && setFormat(saved), ignore);
  }, []);
  const choose = (chosen: ExportFormats) => {
    setFormat(chosen);
    AsyncStorage.setItem(FORMAT_KEY, chosen).catch(ignore);
  };
  return [format, choose] as const;
}

/** The addresses as they were when the screen came to the front, the newest first. */
export function useRecentEmails() {
  const isFocused = useIsFocused();
  const [emails, setEmails] = useState<readonly string[]>([]);
  useEffect(() => {
    if (isFocused) void readEmails().then(setEmails);
  }, [isFocused]);
  return {
    emails,
    remember: (email: string) => void storeEmails(email, (others) => [email, ...others]),
    remove(email: string) {
      setEmails((shown) => shown.filter((other) => other !== email));
      void storeEmails(email, (others) => others);
    },
  };
}

/** Starts from what is stored: the shown list lacks the addresses that were used since it was read. */
async function storeEmails(email: string, arrange: (others: string[]) => string[]): Promise<void> {
  const others = (await readEmails()).filter((other) => other !== email);
  await AsyncStorage.setItem(EMAILS_KEY, JSON.stringify(arrange(others))).catch(ignore);
}

async function readEmails(): Promise<string[]> {
  try {
    const emails: unknown = JSON.parse((await AsyncStorage.getItem(EMAILS_KEY)) ?? '[]');
    return Array.isArray(emails) ? emails.filter((email) => typeof email === 'string') : [];
  } catch {
    return [];
  }
}

const ignore = () => {};
