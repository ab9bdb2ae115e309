import { create } from 'zustand';

import { tampilkanAlbumTakTersedia, tampilkanIzinAlbumDitolak } from '@/components/foto/dialog-album';
import { simpanKeGaleriTersedia } from '@/shared/foto/album/izin';
import { showDialog } from '@/shared/ui/dialog/dialog';

import type { GaleriFotoItem } from './data';
import { mintaIzinSimpan, ringkasanUnduh, unduhFotoBatch, type ProgresUnduh } from './unduh';

const UNDUH_MAKS = 200;

/** One for the whole app, so that a gallery that is opened again shows the download that is still running. */
const useProgress = create<{ progress: ProgresUnduh | null }>(() => ({ progress: null }));
const setProgress = (progress: ProgresUnduh | null) => useProgress.setState({ progress });

/** Of the download that runs. */
let pembatal: AbortController | null = null;
const batal = () => pembatal?.abort();

/** One download at a time. It runs to its end, and tells how it went, also when the screen is left. */
export function useUnduhan(onSelesai: (tersimpan: readonly string[]) => void) {
  async function unduh(foto: readonly GaleriFotoItem[], signal: AbortSignal): Promise<void> {
    if (!simpanKeGaleriTersedia()) return tampilkanAlbumTakTersedia();
    if (foto.length > UNDUH_MAKS) {
      return showDialog(
        'Terlalu banyak foto',
        `Maksimal ${UNDUH_MAKS} foto sekali unduh. Saat ini terpilih ${foto.length}.`,
      );
    }
    if (!(await mintaIzinSimpan())) return tampilkanIzinAlbumDitolak();
    setProgress({ done: 0, total: foto.length });
    const hasil = await unduhFotoBatch(foto, { onProgress: setProgress, signal }).finally(() => setProgress(null));
    onSelesai(hasil.tersimpan);
    const { judul, pesan } = ringkasanUnduh(hasil);
    showDialog(judul, pesan);
  }

  async function jalankanUnduh(foto: readonly GaleriFotoItem[]): Promise<void> {
    if (foto.length === 0 || pembatal) return;
    pembatal = new AbortController();
    await unduh(foto, pembatal.signal).finally(() => (pembatal = null));
  }

  return { progress: useProgress((keadaan) => keadaan.progress), jalankanUnduh, batal };
}
