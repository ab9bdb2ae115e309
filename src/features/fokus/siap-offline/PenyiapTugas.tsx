import { useKotakTugasSaya } from '@/features/work-order/data/kotak-tugas';

import { useSiapkanTugas } from './use-siap-offline';

/**
 * Draws nothing. Keeps the tasks of the box ready for work without a signal, whatever screen is open: the queue itself rests below
 * other screens, and wouldn't hear of tasks that come while an officer is there.
 */
export function PenyiapTugas(): null {
  const { items, sumberServer, dariCache, ditunggu } = useKotakTugasSaya({ pemantau: true });
  useSiapkanTugas(items, sumberServer !== undefined || (dariCache && !ditunggu));
  return null;
}
