import { useEffect, useState } from 'react';
import type { ClockPhoto } from '@/domain/records/workDay';
import { notify } from '@/services/reporting/notify';
import { locateLocalPhoto } from '../offline/localPhotos';

/** A photo that waits on this device, with an address that an image can show. */
export function useLocalPhoto(photo: ClockPhoto | null | undefined): ClockPhoto | undefined {
  const name = photo?.url;
  const [found, setFound] = useState<{ name: string; url?: string }>();
  useEffect(() => {
    if (name) locateLocalPhoto(name).then((url) => setFound({ name, url }), notify);
  }, [name]);
  return photo && found?.url && found.name === name ? { ...photo, url: found.url } : undefined;
}
