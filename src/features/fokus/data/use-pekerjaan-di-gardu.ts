import { bacaPekerjaanDiGardu, type PekerjaanDiGardu } from './gardu-dikerjakan';
import { useBacaanHp, type BacaanHp } from './use-bacaan-hp';

const BACAAN: BacaanHp<PekerjaanDiGardu[]> = { nama: 'di-gardu', baca: bacaPekerjaanDiGardu };
const KOSONG: readonly PekerjaanDiGardu[] = [];

/** Follows `bacaPekerjaanDiGardu` of the signed-in user. */
export const usePekerjaanDiGardu = (): readonly PekerjaanDiGardu[] => useBacaanHp(BACAAN) ?? KOSONG;
