import { memo, useMemo } from 'react';
import { StyleSheet } from 'react-native';

import {
  JudulBaris,
  KepalaTanggal,
  KerangkaBaris,
  LajurBaris,
  TeksBaris,
  TeksKecil,
  TeksStatus,
} from '@/components/daftar/Baris';
import { DaftarSeksi } from '@/components/daftar/DaftarSeksi';
import { TidakCocok } from '@/components/daftar/KosongKatalog';
import { DiBawahKaca } from '@/components/daftar/LayarKaca';
import { RekapFilterBar, type PilStatus } from '@/components/daftar/RekapFilterBar';
import type { Segar } from '@/components/daftar/segar';
import { useRekapFilter, type OpsiFilter } from '@/components/daftar/use-rekap-filter';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';
import { Text } from '@/shared/ui/Text';
import { fmtAngka } from '@/shared/util/angka';

import { bukaSegmen } from '../../alamat';
import {
  perluPerhatian,
  seksiPerPenyulang,
  totalPanjang,
  type BarisSegmenJtm,
  type SeksiPenyulang,
} from '../../daftar';
import {
  denganSebutan,
  kmDariMeter,
  formatPanjang,
  labelJenisJalur,
  labelStatusOperasi,
  rangkai,
  ZONA_KOSONG,
} from '../../format';
import { WARNA_TANPA_KOORDINAT, warnaStatusOperasi } from '../../warna';
import { KabarRekap } from './KabarRekap';
import { KosongJtm } from './KosongJtm';

const FILTER: OpsiFilter<BarisSegmenJtm> = {
  dimensions: ['ulp', 'penyulang', 'zona'],
  cari: {
    placeholder: 'Cari penyulang, zona, segmen, konduktor...',
    teks: ({ penyulang, zona, segmen, ulp, up3, konduktor }) => [penyulang, zona, segmen, ulp, up3, ...konduktor],
  },
};

const gambarKepala = ({ title, data, panjang }: SeksiPenyulang) => (
  <KepalaTanggal label={title} jumlah={data.length} satuan={`segmen · ${kmDariMeter(panjang)} km`} />
);
const gambarBaris = (s: BarisSegmenJtm) => <SegmenCard s={s} />;

function pilStatus(rows: readonly BarisSegmenJtm[]): PilStatus {
  const statusOptions = [...new Set(rows.map(({ status }) => status))].sort();
  return {
    statusOptions,
    statusColor: Object.fromEntries(statusOptions.map((satu) => [satu, warnaStatusOperasi(satu)])),
  };
}

interface RekapJtmProps {
  rows: readonly BarisSegmenJtm[];
  memuat: boolean;
  takTerbaca: boolean;
  segar: Segar;
  /** Shows only the segments with poles that lack a position. */
  hanyaPerhatian: boolean;
  onPerhatian: (aktif: boolean) => void;
}

/** The tab "Rekap Data": the segments by feeder, under a filter bar. */
export function RekapJtm({ rows, memuat, takTerbaca, segar, hanyaPerhatian, onPerhatian }: RekapJtmProps) {
  const { hasil, filter } = useRekapFilter(rows, FILTER);
  const pil = useMemo(() => pilStatus(rows), [rows]);
  const jumlahPerhatian = useMemo(() => rows.filter(perluPerhatian).length, [rows]);
  const { seksi, ringkasan } = useMemo(() => {
    const tampil = hanyaPerhatian ? hasil.filter(perluPerhatian) : hasil;
    const teks = `${fmtAngka(tampil.length)} segmen · ${kmDariMeter(totalPanjang(tampil))} km ditampilkan`;
    return { seksi: seksiPerPenyulang(tampil), ringkasan: teks };
  }, [hasil, hanyaPerhatian]);

  const tetap = (
    <>
      <RekapFilterBar filter={filter} {...pil} />
      <KabarRekap
        perhatian={{
          label: 'Tiang tanpa koordinat',
          jumlah: jumlahPerhatian,
          aktif: hanyaPerhatian,
          onAlih: () => onPerhatian(!hanyaPerhatian),
        }}
        ringkasan={ringkasan}
      />
    </>
  );

  function kosong() {
    if (memuat) return <KeadaanMemuat pesan="Memuat data..." />;
    if (rows.length === 0) return <KosongJtm takTerbaca={takTerbaca} />;
    return <TidakCocok objek="segmen" />;
  }

  return (
    <DiBawahKaca tetap={tetap}>
      <DaftarSeksi
        seksi={seksi}
        saringan={`${hanyaPerhatian} ${filter.kunci}`}
        kepala={gambarKepala}
        baris={gambarBaris}
        segar={segar}
        ruangBawah={40}
        ListEmptyComponent={kosong()}
      />
    </DiBawahKaca>
  );
}

const SegmenCard = memo(function SegmenCard({ s }: { s: BarisSegmenJtm }) {
  const jalur = [denganSebutan('Zona', s.zona) || ZONA_KOSONG, labelJenisJalur(s.jenisJalur), `${s.jumlahTiang} tiang`];
  const panjang = (
    <Text variant="label" style={gaya.angka}>
      {formatPanjang(s.panjangMeter)}
    </Text>
  );
  return (
    <KerangkaBaris onPress={() => bukaSegmen(s.id)}>
      <LajurBaris
        kanan={<TeksStatus label={labelStatusOperasi(s.status)} warna={warnaStatusOperasi(s.statusOperasi)} />}
      >
        <JudulBaris>{s.segmen || '—'}</JudulBaris>
      </LajurBaris>
      <LajurBaris kanan={panjang}>
        <TeksBaris>{rangkai(jalur)}</TeksBaris>
      </LajurBaris>
      <LajurBaris
        kanan={
          perluPerhatian(s) && (
            <TeksStatus label={`${s.tanpaKoordinat} tanpa koordinat`} warna={WARNA_TANPA_KOORDINAT} />
          )
        }
      >
        <TeksKecil>{rangkai([s.konduktor.join(', ') || 'Konduktor belum diisi', s.ulp])}</TeksKecil>
      </LajurBaris>
    </KerangkaBaris>
  );
});

const gaya = StyleSheet.create({ angka: { fontVariant: ['tabular-nums'] } });
