import { useRef, useState } from 'react';

import { tampilkanAlbumTakTersedia, tampilkanIzinAlbumDitolak } from '@/components/foto/dialog-album';
import { simpanKeGaleriTersedia } from '@/shared/foto/album/izin';
import { showDialog } from '@/shared/ui/dialog/dialog';

import type { GaleriFotoItem } from './data';
import { mintaIzinSimpan, ringkasanUnduh, unduhFotoBatch, type ProgresUnduh } from './unduh';

const UNDUH_MAKS = 200;

/** One download at a time. It runs to its end, and tells how it went, also when the screen is left. */
export function useUnduhan(onSelesai: () => void) {
  const [progres, setProgres] = useState<ProgresUnduh | null>(null);
  const tahap = useRef<'diam' | 'berjalan' | 'dibatalkan'>('diam');

  async function unduh(foto: readonly GaleriFotoItem[]): Promise<void> {
    if (!simpanKeGaleriTersedia()) return tampilkanAlbumTakTersedia();
    if (foto.length > UNDUH_MAKS) {
      return showDialog(
        'Terlalu banyak foto',
        `Maksimal ${UNDUH_MAKS} foto sekali unduh. Saat ini terpilih ${foto.length}.`,
      );
    }
    if (!(await mintaIzinSimpan())) return tampilkanIzinAlbumDitolak();
    setProgres({ done: 0, total: foto.length });
    const hasil = await unduhFotoBatch(foto, {
      onProgress: setProgres,
      isCancelled: () => tahap.current === 'dibatalkan',
    });
    setProgres(null);
    onSelesai();
    const { judul, pesan } = ringkasanUnduh(hasil);
    showDialog(judul, pesan);
  }

  async function jalankanUnduh(foto: readonly GaleriFotoItem[]): Promise<void> {
    if (foto.length === 0 || tahap.current !== 'diam') return;
    tahap.current = 'berjalan';
    await unduh(foto).finally(() => (tahap.current = 'diam'));
  }

  function batal(): void {
    if (tahap.current === 'berjalan') tahap.current = 'dibatalkan';
  }

  return { progres, jalankanUnduh, batal };
}
