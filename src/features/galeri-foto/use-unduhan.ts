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

let tahap: 'diam' | 'berjalan' | 'dibatalkan' = 'diam';

function batal(): void {
  if (tahap === 'berjalan') tahap = 'dibatalkan';
}

/** One download at a time. It runs to its end, and tells how it went, also when the screen is left. */
export function useUnduhan(onSelesai: (tersimpan: readonly string[]) => void) {
  async function unduh(foto: readonly GaleriFotoItem[]): Promise<void> {
    if (!simpanKeGaleriTersedia()) return tampilkanAlbumTakTersedia();
    if (foto.length > UNDUH_MAKS) {
      return showDialog(
        'Terlalu banyak foto',
        `Maksimal ${UNDUH_MAKS} foto sekali unduh. Saat ini terpilih ${foto.length}.`,
      );
    }
    if (!(await mintaIzinSimpan())) return tampilkanIzinAlbumDitolak();
    setProgress({ done: 0, total: foto.length });
    const hasil = await unduhFotoBatch(foto, {
      onProgress: setProgress,
      isCancelled: () => tahap === 'dibatalkan',
    }).finally(() => setProgress(null));
    onSelesai(hasil.tersimpan);
    const { judul, pesan } = ringkasanUnduh(hasil);
    showDialog(judul, pesan);
  }

  async function jalankanUnduh(foto: readonly GaleriFotoItem[]): Promise<void> {
    if (foto.length === 0 || tahap !== 'diam') return;
    tahap = 'berjalan';
    await unduh(foto).finally(() => (tahap = 'diam'));
  }

  return { progress: useProgress((keadaan) => keadaan.progress), jalankanUnduh, batal };
}
