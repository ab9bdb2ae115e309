import { router } from 'expo-router';
import { useCallback, useDeferredValue, useMemo, useState } from 'react';

import { urlFotoEvidenGardu } from '@/features/gardu/foto';
import { bolehLihatKotakTugasSaya } from '@/features/work-order/tugas/aturan';
import { useAuth } from '@/shared/auth/store';
import { ruteDenganFokus } from '@/shared/form/focus';
import { useTerhubung } from '@/shared/network/net';
import { DiamSaatIstirahat } from '@/shared/ui/istirahat';
import { MINUTE_MS } from '@/shared/util/durasi';
import { gabungTeks } from '@/shared/util/teks';
import { useHariIniWita } from '@/shared/util/use-hari-ini-wita';
import { useSekarang } from '@/shared/util/use-sekarang';

import { waktuBaris } from '../antrean/teks';
import { butirDiketahui, jumlahTab, titikDari } from '../aturan';
import { KepalaDaftar } from '../bagian/daftar/KepalaDaftar';
import { RingkasAtas } from '../bagian/daftar/RingkasAtas';
import { KerangkaFokus } from '../bagian/kerangka/KerangkaFokus';
import type { GantiJenis } from '../bagian/kerangka/props';
import type { TemuanPerluTindakan } from '../data/temuan';
import { usePengingatFokus } from '../pengingat/use-pengingat';
import { usePosisiFokus } from '../posisi';
import { bukaPenandaRekap } from '../rekap/buka';
import type { BarisDrafRekap } from '../rekap/RekapHariIni';
import { TabRekap } from '../rekap/TabRekap';
import { useRekapFokus } from '../rekap/use-rekap-fokus';
import { useSaringFokus } from '../saring/use-saring-fokus';
import { useBawaTugas } from '../siap-offline/ringkas';
import { bukaDariPeta } from './buka';
import { DaftarInspeksi } from './DaftarInspeksi';
import { LegendaInspeksi } from './PenandaInspeksi';
import { garisInspeksi, markerInspeksi } from './peta';
import { denganJarak, type ItemAntreanInspeksi } from './susun';
import { ringkasInspeksi } from './urut';
import { useAntreanInspeksi } from './use-antrean';
import { useTabInspeksi } from './use-tab-inspeksi';

type Tab = 'antrean' | 'rekap';

const TANPA_ITEM: readonly ItemAntreanInspeksi[] = [];

function butirRingkas(ringkas: ReturnType<typeof ringkasInspeksi>) {
  return [
    { label: 'segmen lewat', nilai: ringkas.segmenLewat, nada: 'merah' as const },
    { label: 'gardu lewat', nilai: ringkas.gardu, nada: 'merah' as const },
    { label: 'perlu diukur', nilai: ringkas.ukur, nada: 'amber' as const },
    { label: 'temuan', nilai: ringkas.temuan, nada: 'ungu' as const },
  ];
}

function barisDraf(temuan: readonly TemuanPerluTindakan[], hariIni: string): BarisDrafRekap[] {
  return temuan
    .filter(({ keadaan }) => keadaan === 'draf')
    .map(({ id, judul, waktu, foto = null, lat, lng, penyulang, zona, segmen, kodeGardu }) => ({
      kunci: id,
      foto,
      jam: waktuBaris(waktu, hariIni),
      judul,
      info: 'Temuan',
      lokasi: (kodeGardu ? `Gardu ${kodeGardu}` : gabungTeks(' · ', [penyulang, zona, segmen])) || null,
      onTekan: () =>
        router.push(ruteDenganFokus(`/temuan/create?draftId=${encodeURIComponent(id)}`, titikDari(lat, lng))),
    }));
}

/** The first screen of inspectors: what is due for a patrol, an inspection or a measurement, and where. */
export function FokusInspeksi({ gantiJenis }: { gantiJenis?: GantiJenis }) {
  const hariIni = useHariIniWita();
  const terhubung = useTerhubung();
  const { posisi, segarkan } = usePosisiFokus();
  const saring = useSaringFokus();
  const antrean = useAntreanInspeksi(hariIni);
  const tab = useTabInspeksi(antrean.items, saring, posisi);
  const rekap = useRekapFokus(hariIni, saring);
  const { eviden } = antrean;
  const [tabKini, setTab] = useState<Tab>('antrean');
  const diAntrean = tabKini === 'antrean';

  usePengingatInspeksi(antrean);
  // His work orders don't stand here, but without a signal only those that were taken along can be opened, reported and corrected.
  useBawaTugas(useAuth(({ user }) => bolehLihatKotakTugasSaya(user?.role)));

  // The rows are there at once and answer a tap, and the map with its thousands of markers follows them. Only to a filter
  // it turns at the same moment, and looks for what is left.
  const menyusul = useDeferredValue(tab.items, TANPA_ITEM);
  const itemsPeta = saring.aktif ? tab.items : menyusul;
  const markers = useMemo(() => itemsPeta.flatMap((item) => markerInspeksi(item) ?? []), [itemsPeta]);
  // Only an open popup needs the photo, and the distance, which changes with each position.
  const markerLengkap = useCallback(
    (dicari: string) => {
      const item = tab.items.find(({ kunci }) => kunci === dicari);
      const [lengkap] = item ? denganJarak([item], posisi) : [];
      return lengkap ? markerInspeksi(lengkap, urlFotoEvidenGardu(lengkap.id, eviden.get(lengkap.id))) : null;
    },
    [tab.items, posisi, eviden],
  );
  const lines = useMemo(() => garisInspeksi(itemsPeta, antrean.garis), [itemsPeta, antrean.garis]);

  function bukaMarker(id: string, aksi: string | null): void {
    if (bukaPenandaRekap(id)) return;
    const item = tab.items.find(({ kunci }) => kunci === id);
    if (item) bukaDariPeta(item, aksi);
  }

  const ringkasan = useMemo(
    () => <RingkasAtas butir={butirDiketahui(butirRingkas(ringkasInspeksi(tab.items)), antrean.terjawab)} />,
    [tab.items, antrean.terjawab],
  );
  const draf = useMemo(() => barisDraf(antrean.temuan, hariIni), [antrean.temuan, hariIni]);
  return (
    <DiamSaatIstirahat>
      <KerangkaFokus
        jenis="inspeksi"
        ringkasan={ringkasan}
        keadaanOffline={terhubung ? undefined : 'offline'}
        markers={diAntrean ? markers : rekap.markers}
        lines={diAntrean ? lines : undefined}
        posisi={posisi}
        segarkanPosisi={segarkan}
        markerLengkap={markerLengkap}
        onBuka={bukaMarker}
        gantiJenis={gantiJenis}
        kunciDaftar={`${tabKini} ${tab.kunci}`}
        legenda={diAntrean && tab.daftar.length > 0 ? <LegendaInspeksi ukur={antrean.ukurAktif} /> : undefined}
        kepala={
          <KepalaDaftar
            jumlah={tab.jumlah.semua}
            satuan="inspeksi"
            memuat={diAntrean ? antrean.memuat : rekap.memuat}
            onMuatUlang={() => void (diAntrean ? antrean : rekap).muatUlang()}
            tanpaDataSaring={diAntrean ? tab.tanpaData : rekap.tanpaData}
            tanpaChip={!diAntrean}
            tab={{
              opsi: [
                { kunci: 'antrean', label: 'Antrean', jumlah: jumlahTab(tab.jumlah.semua, antrean.terjawab) },
                { kunci: 'rekap', label: 'Rekap', jumlah: rekap.jumlah },
              ],
              pilihan: tabKini,
              onPilih: (kunci) => setTab(kunci === 'rekap' ? 'rekap' : 'antrean'),
            }}
            {...tab.kepala}
          />
        }
      >
        {diAntrean ? (
          <DaftarInspeksi antrean={antrean} tab={tab} />
        ) : (
          <TabRekap {...rekap.isi} draf={draf} eviden={eviden} />
        )}
      </KerangkaFokus>
    </DiamSaatIstirahat>
  );
}

/** Reminds of the whole queue, whatever the user looks at just now. */
function usePengingatInspeksi({ items, sesi, terjawab }: ReturnType<typeof useAntreanInspeksi>): void {
  const menitIni = Math.floor(useSekarang() / MINUTE_MS) * MINUTE_MS;
  const bahan = useMemo(
    () => ({ jenis: 'inspeksi' as const, sekarang: menitIni, inspeksi: { ...ringkasInspeksi(items), sesi } }),
    [menitIni, items, sesi],
  );
  usePengingatFokus(bahan, terjawab);
}
