import Ruler from 'lucide-react-native/icons/ruler';

import { usePeriode } from '@/components/daftar/use-periode';
import { Sebaran, type Kolom } from '@/components/dasbor/Sebaran';
import { DaftarLaporan } from '@/components/laporan/daftar/DaftarLaporan';
import { DasborLaporan } from '@/components/laporan/daftar/DasborLaporan';
import type { Rekap } from '@/components/laporan/daftar/rekap';
import { useDaftarLaporan, type Daftar } from '@/components/laporan/daftar/use-daftar-laporan';
import {
  KOLOM_LAP,
  KOLOM_SLS,
  useDasborLaporan,
  type OpsiDasbor,
} from '@/components/laporan/daftar/use-dasbor-laporan';
import { dimensiAda } from '@/shared/dashboard/saring';
import { Text } from '@/shared/ui/Text';
import { fmtDesimal, persen } from '@/shared/util/angka';
import { namaKata } from '@/shared/util/teks';

import { fmtKm, kmsBelumDikerjakan, kmsValue, realisasiKm, rencanaKm, ringkasKms, type BarisKms } from '../aturan';
import { kmsRowApi } from '../data';
import { judulBarisKms } from '../ruas';

const DASBOR: OpsiDasbor<BarisKms> = {
  ukuran: { nilai: kmsValue, satuan: 'km', perHari: 'Km/hari', format: fmtKm },
  dimensi: [dimensiAda({ rencana: ['Rencana km > 0', rencanaKm], realisasi: ['Realisasi km > 0', realisasiKm] })],
};

const KOLOM: Kolom<BarisKms>[] = [
  { judul: 'Km', nilai: kmsValue, teks: fmtKm },
  KOLOM_LAP,
  { judul: 'Rcn', nilai: rencanaKm, teks: fmtKm },
  KOLOM_SLS,
];

const REKAP: Rekap<BarisKms> = {
  isi: (row) => ({ judul: judulBarisKms(row), teks: ringkasKms(row) }),
  nama: namaKata,
  kosong: { Icon: Ruler, teks: 'Belum ada laporan KMS ROW pada periode yang dipilih' },
};

function DasborKms({ daftar }: { daftar: Daftar<BarisKms> }) {
  const d = useDasborLaporan(daftar, DASBOR);
  const realisasi = d.total(realisasiKm);
  const rencana = d.total(rencanaKm);
  const kpi = [
    { label: 'Realisasi km', nilai: fmtDesimal(realisasi, 1), ...d.saklar('ada', 'realisasi') },
    { label: 'Rencana km', nilai: fmtDesimal(rencana, 1), ...d.saklar('ada', 'rencana') },
    { label: 'Capaian', nilai: persen(realisasi, rencana) ?? '0%' },
  ];
  const tanpaRealisasi = d.total(kmsBelumDikerjakan);
  const catatan = tanpaRealisasi > 0 && (
    <Text variant="keterangan" warna="sekunder">
      {`Km/hari, grafik, dan tabel memuat ${fmtDesimal(tanpaRealisasi, 1)} km rencana dari laporan tanpa realisasi.`}
    </Text>
  );
  return (
    <DasborLaporan d={d} kpi={kpi} sebelumGrafik={catatan}>
      {d.tersaring.length > 0 && <Sebaran d={d} kolom={KOLOM} tab={d.tabUnit} />}
    </DasborLaporan>
  );
}

/** The kilometres that were planned and cleared in a period. Unlike the other lists, it keeps deleted reports. */
export function KmsRowScreen() {
  const periode = usePeriode('BULAN_INI');
  const daftar = useDaftarLaporan('kms_row', kmsRowApi, periode, { denganTerhapus: true });
  return <DaftarLaporan judul="KMS ROW" daftar={daftar} dasbor={<DasborKms daftar={daftar} />} rekap={REKAP} />;
}
