import { useState } from 'react';

import { useOnline } from '@/shared/network/net';

/**
 * Whether the photo at this address couldn't be loaded, for a place that shows something else then. When the network comes back,
 * the photo gets another chance.
 */
export function useFotoGagal(uri: string | null | undefined): [gagal: boolean, saatGagal: () => void] {
  const kunci = `${useOnline()} ${uri}`;
  const [gagal, setGagal] = useState<string | null>(null);
  return [gagal === kunci, () => setGagal(kunci)];
}
