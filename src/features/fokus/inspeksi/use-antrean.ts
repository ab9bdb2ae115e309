import { useMemo } from 'react';

import { useKatalogJtm } from '@/features/aset-jtm/data/lines';
import { useAllGarduEvidenPS } from '@/features/gardu/data/replika';
import { kategoriSegmen, ringkasSesi } from '@/features/inspeksi-rutin/aturan/cakupan';
import type { SegmenSemesta } from '@/features/inspeksi-rutin/aturan/segmen';
import { useCakupanInspeksi } from '@/features/inspeksi-rutin/data/cakupan';
import { useSemestaSegmen } from '@/features/inspeksi-rutin/data/semesta';
import { useSlotSesi } from '@/features/inspeksi-rutin/data/sesi';
import type { SesiInspeksi } from '@/features/inspeksi-rutin/rekaman';
import type { KunjunganSegmen } from '@/features/inspeksi-rutin/rekaman-server';
import { canAccessModule, canCreateInModule } from '@/shared/auth/roles';
import { useAuth } from '@/shared/auth/store';
import { useSaatTerjaga } from '@/shared/ui/istirahat';
import { gabungTeks } from '@/shared/util/teks';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';
import { useSekarang } from '@/shared/util/use-sekarang';
import { useSesudahTenang } from '@/shared/util/use-sesudah-tenang';

import type { Ditunggu } from '../antrean/teks';
import { useDitunggu } from '../antrean/use-ditunggu';
import { waktuUkurSekarang } from '../aturan';
import { bolehUkurFokus, useGarduJatuhTempo, useGarduPerluUkur } from '../data/gardu';
import { denganInspeksi, denganUkur, type PekerjaanDiGardu } from '../data/gardu-dikerjakan';
import type { DataGarduJatuhTempo, DataGarduPerluUkur } from '../data/rekaman';
import { useGarisSegmen, type GarisSegmen } from '../data/segmen';
import { useTemuanPerluTindakan, type TemuanPerluTindakan } from '../data/temuan';
import { usePekerjaanDiGardu } from '../data/use-pekerjaan-di-gardu';
import { useBolehBacaServer } from '../data/use-sumber-tersimpan';
import {
  susunItemInspeksi,
  type ItemAntreanInspeksi,
  type SegmenInspeksi,
  type SesiInspeksiFokus,
  type WaktuUkur,
} from './susun';

const tujuanSesi = ({ penyulangTujuan, zonaTujuan, segmenTujuan }: SesiInspeksi) =>
  gabungTeks(' · ', [penyulangTujuan, zonaTujuan, segmenTujuan]) || 'tanpa tujuan';

function useSesiPatroli(): SesiInspeksiFokus | null {
  const sesi = useSlotSesi(useAuth(({ user }) => user?.id ?? null))?.[1];
  return useMemo(() => (sesi ? { id: sesi.id, judul: tujuanSesi(sesi), ...ringkasSesi(sesi.hasil) } : null), [sesi]);
}

/** The segments with the days since their last patrol. */
export function susunSegmen(
  semesta: readonly SegmenSemesta[],
  kunjungan: readonly KunjunganSegmen[],
  { hariIni, garis }: { hariIni: string; garis: ReadonlyMap<string, GarisSegmen> },
): SegmenInspeksi[] {
  const perId = new Map(semesta.map((segmen) => [segmen.id, segmen]));
  return kategoriSegmen([...perId.keys()], kunjungan, hariIni).map(({ id, umur }) => {
    const { ulp, penyulang, zona, segmen } = perId.get(id)!;
    const [lat, lng] = garis.get(id)?.tengah ?? [null, null];
    return { id, umur, tujuan: { ulp, penyulang, zona, segmen }, judul: segmen || penyulang || id, lat, lng };
  });
}

const KOSONG: readonly never[] = [];

interface Sumber {
  hariIni: string;
  waktuSekarang: WaktuUkur;
  sesi: SesiInspeksiFokus | null;
  temuan: readonly TemuanPerluTindakan[];
  pekerjaan: readonly PekerjaanDiGardu[];
  kunjungan: readonly KunjunganSegmen[] | undefined;
  semesta: readonly SegmenSemesta[] | undefined;
  garis: ReadonlyMap<string, GarisSegmen>;
  gardu: DataGarduJatuhTempo | null | undefined;
  ukur: DataGarduPerluUkur | null | undefined;
  inspeksiAktif: boolean;
  ditunggu: Ditunggu;
}

/** Each result of a patrol would arrange thousands of them anew under the patrol's own screens, so they rest meanwhile. */
function useItems(terbaru: Sumber): readonly ItemAntreanInspeksi[] {
  const sumber = useSaatTerjaga(terbaru);
  const { hariIni, kunjungan, semesta, garis } = sumber;
  const segmen = useMemo(
    // As long as nobody knows of any patrol, no segment may be called never patrolled.
    () => (kunjungan && semesta ? susunSegmen(semesta, kunjungan, { hariIni, garis }) : KOSONG),
    [semesta, kunjungan, hariIni, garis],
  );
  return useMemo(() => {
    const { sesi, temuan, pekerjaan, gardu, ukur, waktuSekarang, ditunggu } = sumber;
    return susunItemInspeksi({
      hariIni,
      sesi: sesi && { ...sesi, judul: `Patroli ${sesi.judul}` },
      temuan,
      segmen,
      gardu: sumber.inspeksiAktif ? denganInspeksi(gardu?.gardu ?? KOSONG, pekerjaan) : KOSONG,
      ambangBulan: gardu?.ambangBulan ?? 0,
      ukur: denganUkur(ukur?.gardu ?? KOSONG, pekerjaan),
      ambangUkurBulan: ukur?.ambangBulan,
      waktuSekarang,
      ditunggu,
    });
  }, [sumber, hariIni, segmen]);
}

/** Everything that the user could inspect or measure, before any filter. */
export function useAntreanInspeksi(hariIni: string) {
  const role = useAuth(({ user }) => user?.role);
  const ukurAktif = bolehUkurFokus(role);
  const patroliAktif = canAccessModule(role, 'inspeksi-rutin');
  const inspeksiAktif = canCreateInModule(role, 'inspeksi-gardu');
  const waktuSekarang = waktuUkurSekarang(useSekarang());
  const sesi = useSesiPatroli();
  const { temuan, siap } = useTemuanPerluTindakan();
  const gardu = useGarduJatuhTempo();
  const ukur = useGarduPerluUkur(ukurAktif);
  const pekerjaan = usePekerjaanDiGardu();
  const cakupan = useCakupanInspeksi(1, patroliAktif);
  // In an offline session no answer comes, though a line that leads nowhere can keep the tries for one going for minutes.
  const patroliDibaca = useBolehBacaServer() && patroliAktif;
  const semesta = useSemestaSegmen();
  const { disimpan: katalogSejak } = useKatalogJtm();
  // The lines and the photos are many, and the first rows can do without.
  const tenang = useSesudahTenang();
  const garis = useGarisSegmen(tenang && patroliAktif);
  const eviden = useAllGarduEvidenPS(tenang);

  const kunjungan = patroliAktif ? cakupan.data : undefined;
  const ditunggu = useDitunggu();
  const sumber = { hariIni, waktuSekarang, sesi, temuan, pekerjaan, kunjungan, semesta, garis, ditunggu };
  const items = useItems({ ...sumber, gardu: gardu.data, ukur: ukur.data, inspeksiAktif });

  // Without the network's segments, nobody knows that none of them is overdue.
  const patroliTerjawab = kunjungan !== undefined && !!semesta && (semesta.length > 0 || katalogSejak !== null);
  return {
    items,
    temuan,
    sesi,
    garis,
    /** The photos of substations. */
    eviden,
    ukurAktif,
    /** The role may patrol, inspect or measure. */
    bertugas: patroliAktif || inspeksiAktif || ukurAktif,
    /** Each source has answered, or a copy of an answer was found. */
    terjawab: siap && gardu.terjawab && (!ukurAktif || ukur.terjawab) && (!patroliAktif || patroliTerjawab),
    /** When the server last answered, epoch milliseconds; 0 when that was before this start. */
    sinkron: gardu.dataUpdatedAt,
    memuat: !siap || gardu.isFetching || ukur.isFetching || (patroliDibaca && cakupan.isFetching),
    muatUlang: useFungsiStabil(async () => {
      const patroli = patroliDibaca ? cakupan.refetch() : null;
      await Promise.allSettled([gardu.muatUlang(), ukur.muatUlang(), patroli]);
    }),
  };
}
