import { router } from 'expo-router';
import { useMemo, useState, type ReactNode } from 'react';

import type { MapMarker } from '@/components/map/jenis';
import { useAllGarduEvidenPS } from '@/features/gardu/data/replika';
import { DiamSaatIstirahat } from '@/shared/ui/istirahat';
import { MINUTE_MS } from '@/shared/util/durasi';
import { useHariIniWita } from '@/shared/util/use-hari-ini-wita';
import { useSekarang } from '@/shared/util/use-sekarang';

import { useDitunggu } from '../antrean/use-ditunggu';
import { butirDiketahui, jumlahTab } from '../aturan';
import { KepalaDaftar, type TabKepala } from '../bagian/daftar/KepalaDaftar';
import { RingkasAtas } from '../bagian/daftar/RingkasAtas';
import { KerangkaFokus } from '../bagian/kerangka/KerangkaFokus';
import type { GantiJenis } from '../bagian/kerangka/props';
import { bukaDariPeta } from '../inspeksi/buka';
import { usePengingatFokus } from '../pengingat/use-pengingat';
import { usePosisiFokus } from '../posisi';
import { bukaPenandaRekap } from '../rekap/buka';
import { TabRekap } from '../rekap/TabRekap';
import { useRekapFokus } from '../rekap/use-rekap-fokus';
import { useSaringFokus } from '../saring/use-saring-fokus';
import { useBawaTugas } from '../siap-offline/ringkas';
import { useSiapOfflineFokus } from '../siap-offline/use-siap-offline';
import { sorotkan } from '../sorot';
import { DaftarTugas } from './DaftarTugas';
import { DaftarUkur } from './DaftarUkur';
import { drafRekap } from './draf-rekap';
import { hitungSisaTugas, ringkasBaris, tugasDiingatkan } from './susun';
import { useAntreanEksekutor } from './use-antrean';
import { useTabTugas } from './use-tab-tugas';
import { useTabUkur } from './use-tab-ukur';

type KunciTab = 'tugas' | 'ukur' | 'rekap';

interface IsiTab {
  markers: readonly MapMarker[];
  tanpaData: number;
  memuat: boolean;
  muatUlang: () => Promise<void>;
  daftar: ReactNode;
}

/** The first screen of those who carry out work: what to do next, and where. */
export function FokusEksekutor({ gantiJenis }: { gantiJenis?: GantiJenis }) {
  const hariIni = useHariIniWita();
  const { posisi, segarkan } = usePosisiFokus();
  const saring = useSaringFokus();
  const [tab, setTab] = useState<KunciTab>('tugas');

  const antrean = useAntreanEksekutor(posisi, hariIni);
  const tugas = useTabTugas(antrean.baris, saring);
  const eviden = useAllGarduEvidenPS(tab !== 'tugas');
  const ukur = useTabUkur({ terbuka: tab === 'ukur', hariIni, posisi, saring, eviden });
  const rekap = useRekapFokus(hariIni, saring);
  usePengingatEksekutor(antrean);
  // Team leads only follow the work, and take none of it along.
  const dibawa = gantiJenis === undefined;
  useBawaTugas(dibawa);
  const { keadaan } = useSiapOfflineFokus(antrean.tugasKotak, dibawa);

  const isi: Record<KunciTab, IsiTab> = {
    tugas: {
      ...tugas,
      memuat: antrean.memuat,
      muatUlang: antrean.muatUlang,
      daftar: <DaftarTugas antrean={antrean} tab={tugas} hariIni={hariIni} />,
    },
    ukur: { ...ukur, daftar: <DaftarUkur tab={ukur} eviden={eviden} /> },
    rekap: {
      ...rekap,
      daftar: <TabRekap {...rekap.isi} draf={drafRekap(antrean.baris, hariIni, tugas.satuJenis)} eviden={eviden} />,
    },
  };
  const { markers, tanpaData, memuat, muatUlang, daftar } = isi[tab];
  const opsiTab: TabKepala[] = [
    { kunci: 'tugas', label: 'Tugas', jumlah: jumlahTab(tugas.baris.length, antrean.terjawab) },
    ...(ukur.boleh
      ? [{ kunci: 'ukur', label: 'Pengukuran', jumlah: jumlahTab(ukur.items.length, ukur.terjawab) }]
      : []),
    { kunci: 'rekap', label: 'Rekap', jumlah: rekap.jumlah },
  ];

  function bukaMarker(kunci: string, aksi: string | null): void {
    if (bukaPenandaRekap(kunci)) return;
    const baris = antrean.baris.find((satu) => satu.kunci === kunci);
    const item = ukur.items.find((satu) => satu.kunci === kunci);
    if (baris) router.push(aksi ? baris.rute : baris.ruteDetail);
    else if (item) bukaDariPeta(item, aksi);
  }

  const ditunggu = useDitunggu();
  const ringkasan = useMemo(
    () => <RingkasAtas butir={butirDiketahui(ringkasBaris(tugas.baris, ditunggu), antrean.kotakTerjawab)} />,
    [tugas.baris, ditunggu, antrean.kotakTerjawab],
  );
  return (
    <DiamSaatIstirahat>
      <KerangkaFokus
        jenis="eksekutor"
        ringkasan={ringkasan}
        keadaanOffline={dibawa || keadaan === 'offline' ? keadaan : undefined}
        markers={markers}
        posisi={posisi}
        segarkanPosisi={segarkan}
        onBuka={bukaMarker}
        sisaTugas={hitungSisaTugas(antrean)}
        gantiJenis={gantiJenis}
        kunciDaftar={`${tab} ${tugas.kunci}`}
        kepala={
          <KepalaDaftar
            jumlah={tugas.baris.length}
            satuan="tugas"
            memuat={memuat}
            onMuatUlang={() => void muatUlang()}
            tab={{
              opsi: opsiTab,
              pilihan: tab,
              onPilih(kunci) {
                setTab(kunci as KunciTab);
                sorotkan(null);
              },
            }}
            tanpaChip={tab !== 'tugas'}
            tanpaDataSaring={tanpaData}
            {...tugas.kepala}
          />
        }
      >
        {daftar}
      </KerangkaFokus>
    </DiamSaatIstirahat>
  );
}

/** Reminds of the whole queue, also of what a filter hides. Before the task box is known, it would take all reminders back. */
function usePengingatEksekutor({ baris, kotakTerjawab }: ReturnType<typeof useAntreanEksekutor>): void {
  const sekarang = Math.floor(useSekarang() / MINUTE_MS) * MINUTE_MS;
  const bahan = useMemo(
    () => ({ jenis: 'eksekutor' as const, sekarang, tugas: tugasDiingatkan(baris) }),
    [baris, sekarang],
  );
  usePengingatFokus(bahan, kotakTerjawab);
}
