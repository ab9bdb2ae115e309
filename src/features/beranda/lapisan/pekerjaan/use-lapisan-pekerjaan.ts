import { useCallback, useMemo } from 'react';

import type { MapMarker } from '@/components/map/jenis';
import { useEksekusiP0List, useEksekusiRowList } from '@/features/eksekusi/data';
import { hitungBebanBaris, pencariGardu } from '@/features/gardu/aturan/beban';
import { kategoriKalkulasiGardu } from '@/features/gardu/aturan/kategori';
import { usePengukuranGarduList } from '@/features/gardu/data/pengukuran';
import type { LocalGardu } from '@/features/gardu/rekaman';
import { useKmsRowList } from '@/features/kms-row/data';
import { usePemeliharaanGarduList } from '@/features/pemeliharaan-gardu/data';
import { usePemeliharaanJtmrList } from '@/features/pemeliharaan-jtmr/data';
import { usePenebanganEkstraList } from '@/features/penebangan-ekstra/data';
import { usePenyeimbanganGarduList } from '@/features/penyeimbangan-gardu/data';
import type { TemuanRecord } from '@/features/temuan/rekaman';
import { useLaporanMenunggu } from '@/features/work-order/data/laporan-menunggu';
import type { ItemTugas } from '@/features/work-order/tugas/item';
import { useAuth } from '@/shared/auth/store';
import type { PengukuranGardu } from '@/shared/schemas/pengukuran-gardu';
import { ingatDengan } from '@/shared/util/ingat';
import { useSelamaSama } from '@/shared/util/use-selama-sama';

import { markerPemeliharaan, markerPengukuran, markerPenyeimbangan } from './marker-gardu';
import { markerP0, markerRow, markerTebang } from './marker-pohon';
import { markerJtmr, markerKms } from './marker-polos';
import { markerTemuan } from './marker-temuan';
import { ujiPeriodeTemuan } from './temuan';
import { useLayerLaporan, type MasukanPekerjaan } from './use-layer';
import { useLayerWorkOrder } from './use-layer-wo';
import { useTemuanPeta } from './use-temuan-peta';
import { idTemuanBerWo } from './work-order';

/** A period is read whole, as its module's list reads it: both then share one answer. */
const BATAS_BARIS = 10_000;

/** Adds the classes of its own load to a measurement, by which its layer is filtered. Without a substation it has none. */
const denganKategori = ingatDengan((laporan: PengukuranGardu, gardu: LocalGardu | undefined): PengukuranGardu => {
  const puncak = gardu && hitungBebanBaris(laporan, gardu);
  const { beban, tegangan, unbalance } = kategoriKalkulasiGardu(puncak, gardu ?? {});
  return Object.assign({}, laporan, { kategoriBeban: beban, kategoriTegangan: tegangan, kategoriUnbalance: unbalance });
});

/** Gives each report its substation, as far as the register is known. */
function useDenganGardu<Rekaman extends { kodeGardu?: string | null }>(
  buat: (laporan: Rekaman, gardu: LocalGardu | undefined) => MapMarker,
  { garduByKode }: MasukanPekerjaan['aset'],
) {
  return useCallback(
    (laporan: Rekaman) => buat(laporan, garduByKode.get(laporan.kodeGardu ?? '')),
    [buat, garduByKode],
  );
}

function usePengukuranBerkategori(
  laporan: readonly PengukuranGardu[] | undefined,
  { gardus }: MasukanPekerjaan['aset'],
) {
  return useMemo(() => {
    if (!laporan || gardus.length === 0) return laporan;
    const cariGardu = pencariGardu(gardus);
    return laporan.map((satu) => denganKategori(satu, cariGardu(satu)));
  }, [laporan, gardus]);
}

/** The findings of the period, without those that show as their work order. */
function useLayerTemuan(
  masukan: MasukanPekerjaan,
  temuan: readonly TemuanRecord[] | undefined,
  tugas: readonly ItemTugas[],
) {
  const role = useAuth(({ user }) => user?.role ?? null);
  const subUlp = useAuth(({ user }) => user?.subUlp ?? null);
  const { rentang } = masukan;
  const baris = useMemo(() => {
    const berWo = idTemuanBerWo(tugas);
    const dalamPeriode = ujiPeriodeTemuan(rentang);
    return temuan?.filter((satu) => !berWo.has(satu.id) && dalamPeriode(satu));
  }, [temuan, tugas, rentang]);
  const laporanMenunggu = useLaporanMenunggu();
  const buat = useCallback(
    (satu: TemuanRecord) => {
      // Work that was just reported isn't offered again, whatever the role may start.
      const belumDilapor = laporanMenunggu({ temuanId: satu.id }) === 'tidak-ada';
      return markerTemuan(satu, belumDilapor ? role : null, subUlp);
    },
    [laporanMenunggu, role, subUlp],
  );
  return useLayerLaporan(masukan, 'temuan', baris, buat);
}

/** The layers of work that are on, each with its markers and the records behind them. */
export function useLapisanPekerjaan(masukan: MasukanPekerjaan) {
  const { aktif, bertanya, rentang, aset } = masukan;
  const params = { limit: BATAS_BARIS, from: rentang.from, to: rentang.to };
  const saat = (key: string) => ({ enabled: bertanya && aktif.has(key) });
  const row = useEksekusiRowList(params, saat('eksekusi-row'));
  const p0 = useEksekusiP0List(params, saat('eksekusi-p0'));
  const ekstra = usePenebanganEkstraList(params, saat('penebangan-ekstra'));
  const kms = useKmsRowList(params, saat('kms-row'));
  const gardu = usePemeliharaanGarduList(params, saat('pemeliharaan-gardu'));
  const jtmr = usePemeliharaanJtmrList(params, saat('pemeliharaan-jtmr'));
  const ukur = usePengukuranGarduList(params, saat('pengukuran-gardu'));
  const imbang = usePenyeimbanganGarduList(params, saat('penyeimbangan-gardu'));
  const { temuan, kueri: kueriTemuan } = useTemuanPeta(params, saat('temuan'));
  const { layer: workOrder, ruteMulaiWo } = useLayerWorkOrder(masukan);

  const buatPemeliharaan = useDenganGardu(markerPemeliharaan, aset);
  const buatPengukuran = useDenganGardu(markerPengukuran, aset);
  const buatPenyeimbangan = useDenganGardu(markerPenyeimbangan, aset);
  const pengukuran = usePengukuranBerkategori(ukur.data?.laporan, aset);

  // In the order in which the map gets them: later ones lie above earlier ones.
  const layer = useSelamaSama({
    'eksekusi-row': useLayerLaporan(masukan, 'eksekusi-row', row.data?.laporan, markerRow),
    'eksekusi-p0': useLayerLaporan(masukan, 'eksekusi-p0', p0.data?.laporan, markerP0),
    'penebangan-ekstra': useLayerLaporan(masukan, 'penebangan-ekstra', ekstra.data?.laporan, markerTebang),
    'kms-row': useLayerLaporan(masukan, 'kms-row', kms.data?.laporan, markerKms),
    'pemeliharaan-gardu': useLayerLaporan(masukan, 'pemeliharaan-gardu', gardu.data?.laporan, buatPemeliharaan),
    'pemeliharaan-jtmr': useLayerLaporan(masukan, 'pemeliharaan-jtmr', jtmr.data?.laporan, markerJtmr),
    'pengukuran-gardu': useLayerLaporan(masukan, 'pengukuran-gardu', pengukuran, buatPengukuran),
    'penyeimbangan-gardu': useLayerLaporan(masukan, 'penyeimbangan-gardu', imbang.data?.laporan, buatPenyeimbangan),
    temuan: useLayerTemuan(masukan, temuan, workOrder.menggantikanTemuan),
    'work-order': workOrder,
  });
  const kueri = {
    'eksekusi-row': row,
    'eksekusi-p0': p0,
    'penebangan-ekstra': ekstra,
    'kms-row': kms,
    'pemeliharaan-gardu': gardu,
    'pemeliharaan-jtmr': jtmr,
    'pengukuran-gardu': ukur,
    'penyeimbangan-gardu': imbang,
  };
  const dipakai = Object.entries(kueri).flatMap(([key, satu]) => (aktif.has(key) ? satu : []));
  return { layer, ruteMulaiWo, kueri: aktif.has('temuan') ? [...dipakai, ...kueriTemuan] : dipakai };
}

export type LapisanPekerjaan = ReturnType<typeof useLapisanPekerjaan>;
