import { atauKosong, useBacaanHp, type BacaanHp } from '@/shared/sync/use-bacaan-hp';

import { bacaPekerjaanDiGardu, type PekerjaanDiGardu } from './gardu-dikerjakan';

const BACAAN: BacaanHp<PekerjaanDiGardu[]> = { nama: 'di-gardu', baca: bacaPekerjaanDiGardu };

/** Follows `bacaPekerjaanDiGardu` of the signed-in user. */
export const usePekerjaanDiGardu = (): readonly PekerjaanDiGardu[] => atauKosong(useBacaanHp(BACAAN));
