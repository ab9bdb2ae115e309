import { useQuery } from '@tanstack/react-query';
import { useCallback } from 'react';

import { keyValueStore } from '@/platform/key-value';
import { QK_BUKU_PENYULANG } from '@/shared/api/kunci-kueri';
import { TANPA_MENUNGGU } from '@/shared/network/net';
import type { JenisJawaban } from '@/shared/offline/salinan-jawaban';
import { useDenganSalinan } from '@/shared/offline/use-dengan-salinan';

import { bukuPenyulangApi, type PermintaanBuku, type RentangBuku } from './api';
import { bacaPilihan, type PilihanBuku } from './pilihan';
import { bacaBuku, bacaDaftarBuku, type BukuPenyulang, type DaftarBukuPenyulang } from './rekaman';

const BERSAMA = {
  keluarga: QK_BUKU_PENYULANG,
  folder: 'buku-penyulang/',
  log: {
    tidakTerbaca: 'buku-penyulang: salinan tidak terbaca',
    gagalDisimpan: 'buku-penyulang: salinan gagal disimpan',
  },
};

const JENIS_DAFTAR: JenisJawaban<DaftarBukuPenyulang> = { ...BERSAMA, baca: bacaDaftarBuku };
/** The drawn lines are the bulk of a book, and a copy does without them. */
const bukuUntukSalinan = (buku: BukuPenyulang): BukuPenyulang => ({
  ...buku,
  jaringan: { ...buku.jaringan, lines: [] },
});

const JENIS_ISI: JenisJawaban<BukuPenyulang> = {
  ...BERSAMA,
  baca: bacaBuku,
  untukSalinan: bukuUntukSalinan,
};

/** The feeders of the user's area. `periode` names the choice, so that its copy outlives the day. */
export function useDaftarBuku({ dari, sampai }: RentangBuku, periode: string) {
  return useDenganSalinan(JENIS_DAFTAR, {
    kunci: ['daftar', dari, sampai],
    ambil: () => bukuPenyulangApi.daftar({ dari, sampai }),
    kunciSalinan: `daftar|${periode}`,
  });
}

/** The book of one feeder. While another zone or period of that feeder loads, the previous answer stays. */
export function useIsiBuku(permintaan: PermintaanBuku | null, periode: string) {
  const { penyulang = '', up3 = '', zona = '', dari, sampai } = permintaan ?? {};
  return useDenganSalinan(JENIS_ISI, {
    kunci: ['isi', penyulang, up3, zona, dari, sampai],
    ambil: () => bukuPenyulangApi.buku({ penyulang, up3, zona, dari, sampai }),
    kunciSalinan: `isi|${up3}|${penyulang}|${zona}|${periode}`,
    aktif: permintaan !== null,
    // Two UP3s may have feeders of one key.
    bolehTetap: (lama) => lama[0] === 'isi' && lama[1] === penyulang && lama[2] === up3,
  });
}

const kunciPilihan = (userId: string) => `dorirur.bukuPenyulang.pilihan.${userId}`;

/** What this user has read last. The screen waits for it, and starts anew when it can't be read. */
export function usePilihanTersimpan(userId: string) {
  const { data: awal = null, isPending } = useQuery({
    ...TANPA_MENUNGGU,
    queryKey: ['buku-penyulang-pilihan', userId],
    queryFn: async () => bacaPilihan(await keyValueStore.get(kunciPilihan(userId)).catch(() => null)),
    enabled: userId !== '',
    staleTime: Infinity,
    // The next opening reads what was chosen since.
    gcTime: 0,
  });
  const simpan = useCallback(
    (pilihan: PilihanBuku) => void keyValueStore.set(kunciPilihan(userId), JSON.stringify(pilihan)).catch(() => {}),
    [userId],
  );
  return { awal, siap: !isPending, simpan };
}
