import { kirimFotoMenyusul } from '@/features/aset-gardu-request/form/foto-menyusul';
import { hitungFotoMenyusul } from '@/features/aset-gardu-request/form/foto-tertinggal';
import { rapikanFotoTertinggal } from '@/features/aset-gardu-request/form/rapikan-foto';

/**
 * The photos that saved requests for substations still lack. The queues load this file on demand. They can't do so with the files
 * behind it: screens import those plainly, and so they would come at once with the queues.
 */
export const latePhotos = { send: kirimFotoMenyusul, count: hitungFotoMenyusul, tidyUp: rapikanFotoTertinggal };
