import { useAntreanRekaman, useFotoAntreRekaman, type MutasiAntre } from '@/shared/laporan/antrean-rekaman';

import { pilahFotoAntre, type FotoAntreGangguan } from '../aturan/antrean';
import { RESOURCE_GANGGUAN } from '../aturan/dasar';
import type { DetailGangguan } from '../rekaman';

/** The signed-in user's changes in the outbox: of one outage, or of all without an id. With null it reads nothing. */
export const useAntreanGangguan = (id?: string | null): readonly MutasiAntre[] =>
  useAntreanRekaman(RESOURCE_GANGGUAN, id);

/** The photos of an outage that the server doesn't have yet, or that its copy on the phone lacks. */
export const useFotoAntreGangguan = (
  id: string,
  { server, dariSalinan }: { server: DetailGangguan | null; dariSalinan: boolean },
): FotoAntreGangguan =>
  useFotoAntreRekaman(RESOURCE_GANGGUAN, id, {
    pilah: pilahFotoAntre,
    rekaman: server,
    dariServer: server !== null && !dariSalinan,
  });
