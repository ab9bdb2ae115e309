import { buangYangPergi } from '@/features/work-order/data/buang-salinan';
import { KIND_CACHE_KOTAK_TUGAS } from '@/features/work-order/data/kunci';
import { kunciItemTugas, normalisasiDaftarTugas } from '@/features/work-order/tugas/item';
import { getDb, initDatabase } from '@/shared/db/sqlite';
import { listKind, writeCache } from '@/shared/offline/write-cache';

const PENGGUNA = 'uji';

/** Milliseconds that the phone takes to find out which copies have left a task box of so many tasks. */
async function waktuPangkas(banyak: number): Promise<number> {
  const rows = normalisasiDaftarTugas(Array.from({ length: banyak }, (_, ke) => ({ sumber: 'WO', id: `wo-${ke}` })));
  const kind = listKind(KIND_CACHE_KOTAK_TUGAS);
  const salinan = [...rows.slice(0, 100).map(kunciItemTugas), 'WO:lama'];
  await writeCache(
    getDb(),
    PENGGUNA,
    salinan.map((resourceId) => ({ kind, resourceId, data: {} })),
    Date.now(),
  );
  const perSumber = { WO: { total: banyak, jumlah: banyak }, TEMUAN: { total: 0, jumlah: 0 } };
  const mulai = performance.now();
  await buangYangPergi(PENGGUNA, { total: banyak, rows, sumber: 'kotak-tugas', perSumber }, []);
  const lama = performance.now() - mulai;
  const [sisa] = await getDb().all<{ n: number }>('SELECT COUNT(*) AS n FROM offline_downloads');
  if (sisa?.n !== 100) throw new Error(`${sisa?.n} copies are left.`);
  return lama;
}

declare global {
  var ujiKotakTugas: { waktuPangkas: typeof waktuPangkas };
}

void initDatabase().then(() => {
  globalThis.ujiKotakTugas = { waktuPangkas };
});
