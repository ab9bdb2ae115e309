import { useMemo, useState } from 'react';

import { MINUTE_MS } from '@/shared/util/durasi';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';
import { useHariIniWita } from '@/shared/util/use-hari-ini-wita';
import { useSekarang } from '@/shared/util/use-sekarang';

import { bukaAlamat } from '../../work-order/bagian/buka';
import { KepalaDaftar } from '../bagian/daftar/KepalaDaftar';
import { RingkasAtas } from '../bagian/daftar/RingkasAtas';
import { KerangkaFokus } from '../bagian/kerangka/KerangkaFokus';
import type { GantiJenis } from '../bagian/kerangka/props';
import { susunJadwalPengingat } from '../pengingat/jadwal';
import { usePengingatFokus } from '../pengingat/use-pengingat';
import { usePosisiFokus } from '../posisi';
import { useSaringFokus } from '../saring/use-saring-fokus';
import { useSiapOfflineFokus } from '../siap-offline/use-siap-offline';
import { DaftarTugas } from './DaftarTugas';
import { hitungSisaTugas, ringkasBaris, tugasDiingatkan } from './susun';
import { useAntreanEksekutor } from './use-antrean';
import { useTabTugas } from './use-tab-tugas';

/** The first screen of those who carry out work: what to do next, and where. */
export function FokusEksekutor({ gantiJenis }: { gantiJenis?: GantiJenis }) {
  const hariIni = useHariIniWita();
  const { posisi, segarkan } = usePosisiFokus();
  const saring = useSaringFokus();
  const antrean = useAntreanEksekutor(posisi, hariIni);
  const tugas = useTabTugas(antrean.baris, saring);
  const [sorot, setSorot] = useState<string | null>(null);

  const menitIni = Math.floor(useSekarang() / MINUTE_MS) * MINUTE_MS;
  const jadwal = useMemo(
    () => susunJadwalPengingat({ jenis: 'eksekutor', sekarang: menitIni, tugas: tugasDiingatkan(antrean.baris) }),
    [antrean.baris, menitIni],
  );
  usePengingatFokus(jadwal, antrean.terjawab);
  // Team leads only follow the work.
  const { keadaan } = useSiapOfflineFokus(antrean.tugasKotak, gantiJenis === undefined);

  const tekanBaris = useFungsiStabil((kunci: string) => setSorot(kunci === sorot ? null : kunci));
  const cariBaris = (kunci: string) => antrean.baris.find((satu) => satu.kunci === kunci);
  const bukaMarker = (kunci: string, rute: 'rute' | 'ruteDetail') => {
    const baris = cariBaris(kunci);
    if (baris) bukaAlamat(baris[rute]);
  };
  const ringkasan = useMemo(() => <RingkasAtas butir={ringkasBaris(tugas.baris)} />, [tugas.baris]);
  return (
    <KerangkaFokus
      jenis="eksekutor"
      ringkasan={ringkasan}
      keadaanOffline={keadaan}
      markers={tugas.markers}
      posisi={posisi}
      segarkanPosisi={segarkan}
      sorot={sorot}
      onSorot={setSorot}
      onMarkerAksi={(kunci) => bukaMarker(kunci, 'rute')}
      onMarkerDetail={(kunci) => bukaMarker(kunci, 'ruteDetail')}
      onSesudahKirim={() => setSorot(null)}
      sisaTugas={hitungSisaTugas(antrean.baris)}
      gantiJenis={gantiJenis}
      kepala={
        <KepalaDaftar
          jumlah={tugas.baris.length}
          satuan="tugas"
          memuat={antrean.memuat}
          onMuatUlang={() => void antrean.muatUlang()}
          tanpaDataSaring={tugas.tanpaData}
          {...tugas.kepala}
        />
      }
    >
      <DaftarTugas antrean={antrean} tab={tugas} hariIni={hariIni} sorot={sorot} onTekan={tekanBaris} />
    </KerangkaFokus>
  );
}
