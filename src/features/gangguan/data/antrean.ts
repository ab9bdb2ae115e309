import { useAntreanRekaman, useFotoAntreRekaman, type MutasiAntre } from '@/shared/laporan/antrean-rekaman';

import { pilahFotoAntre, type FotoAntreGangguan } from '../aturan/antrean';
import { RESOURCE_GANGGUAN } from '../aturan/dasar';

/** The signed-in user's changes in the outbox: of one outage, or of all without an id. With null it reads nothing. */
export const useAntreanGangguan = (id?: string | null): readonly MutasiAntre[] =>
  useAntreanRekaman(RESOURCE_GANGGUAN, id);

/** The photos of an outage that the server doesn't have yet. */
export const useFotoAntreGangguan = (id: string): FotoAntreGangguan =>
  useFotoAntreRekaman(RESOURCE_GANGGUAN, id, pilahFotoAntre);
