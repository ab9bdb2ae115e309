import { randomUUID } from 'node:crypto';

import { alamatTersimpan } from '../foto/alamat';
import { type Anak } from './isian';
import { type BarisLaporan, type Laporan } from './laporan';

interface BarisKirim {
  tempClientId?: string;
}

/**
 * Replaces each list of rows that was sent, and leaves the others. Returns, by list, the server's ids for the
 * phone's temporary ones: queued photos wait for them.
 */
export function gantiAnak(laporan: Laporan, { items, material, eviden }: Anak) {
  const childIds: Record<string, Record<string, string>> = {};

  function susun(grup: string, dikirim: readonly BarisKirim[], idUntuk: (sementara?: string) => string) {
    const peta: Record<string, string> = {};
    childIds[grup] = peta;
    return dikirim.map((baris, ke): BarisLaporan => {
      const id = idUntuk(baris.tempClientId);
      if (baris.tempClientId) peta[baris.tempClientId] = id;
      return { ...baris, id, laporanId: laporan.id, urutan: ke + 1 };
    });
  }

  const idDariPonsel = (sementara?: string) => sementara ?? randomUUID();
  if (items) laporan.items = susun('items', items, idDariPonsel);
  if (material) laporan.materials = susun('material', material, idDariPonsel);
  if (eviden) {
    const lama = laporan.eviden ?? [];
    // An edit names an evidence row by its id, or by its first key when the phone never saw the server's copy.
    const semula = (kunci?: string) =>
      kunci ? lama.find(({ id, tempClientId }) => id === kunci || tempClientId === kunci) : undefined;
    const idEviden = (kunci?: string) => semula(kunci)?.id ?? randomUUID();
    const dikirim = eviden.map((baris) => ({
      ...baris,
      isWajib: false,
      fotoSebelumUrls: baris.fotoSebelumUrls.map(alamatTersimpan),
      fotoSementaraUrls: baris.fotoSementaraUrls.map(alamatTersimpan),
      fotoSesudahUrls: baris.fotoSesudahUrls.map(alamatTersimpan),
    }));
    // The phone that has made a row may go on naming it by its first key, also after somebody else's edit.
    laporan.eviden = susun('eviden', dikirim, idEviden).map((baris) => ({
      ...baris,
      tempClientId: semula(baris.id)?.tempClientId ?? baris.tempClientId,
    }));
  }
  return childIds;
}

/** A direction that stays keeps its photos, which the phone does not send again. */
export function gantiJurusan(laporan: Laporan, dikirim: readonly BarisLaporan[]) {
  const lama = laporan.jurusan ?? [];
  laporan.jurusan = dikirim.map((baru) => ({ ...lama.find(({ id }) => id === baru.id), ...baru }));
}
