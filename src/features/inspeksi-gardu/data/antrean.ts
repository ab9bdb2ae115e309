import { useAntreanRekaman, type MutasiAntre } from '@/shared/laporan/antrean-rekaman';

import { RESOURCE_LAPORAN_GARDU } from '../rekaman';

/** The signed-in user's changes in the outbox: of one inspection, or of all without an id. With null it reads nothing. */
export const useAntreanLaporanGardu = (id?: string | null): readonly MutasiAntre[] =>
  useAntreanRekaman(RESOURCE_LAPORAN_GARDU, id);
