import { useEffect, useState } from 'react';
import { Platform } from 'react-native';
import { getCurrencyCode } from '@/domain/regions/regions';
import { useAppSelector } from '@/store/hooks';
import { getActiveUser } from '@/store/selectors/getters';
import { keepDraft, readDraft } from './draft';
import { startWizard, withCompany } from './wizard';

/** What is entered, in the region of the device. */
export function useWizard() {
  const user = useAppSelector(getActiveUser);
  const region = useAppSelector((state) => state.app.region);
  const [wizard, change] = useState(() => readDraft(user.id ?? '') ?? startWizard(user, region, platform));
  useEffect(() => keepDraft(wizard), [wizard]);

  useEffect(() => {
    let isLatest = true;
    getCurrencyCode(region)
      .then((currencyCode) => isLatest && change((current) => withCompany(current, { currencyCode, region })))
      .catch(() => {});
    return () => {
      isLatest = false;
    };
  }, [region]);
  return [wizard, change] as const;
}

const platform = Platform.OS === 'ios' || Platform.OS === 'android' ? Platform.OS : 'web';
