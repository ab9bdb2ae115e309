import { useSiapkanJalurJtm } from '@/features/aset-jtm/data/lines';
import { useKotakTugasSaya } from '@/features/work-order/data/kotak-tugas';

import { useSiapkanTugas } from './use-siap-offline';

/**
 * Draws nothing. Keeps the tasks of the box ready for work without a signal, whatever screen is open: the queue itself rests below
 * other screens, and wouldn't hear of tasks that come while an officer is there. The lines of the network come along, since the forms
 * suggest the nearest of them.
 */
export function PenyiapTugas(): null {
  const { items, sumberServer, dariCache, ditunggu } = useKotakTugasSaya({ pemantau: true });
  useSiapkanTugas(items, sumberServer !== undefined || (dariCache && !ditunggu));
  useSiapkanJalurJtm();
  return null;
}
