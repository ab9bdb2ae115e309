import { router } from 'expo-router';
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
import { RekapFilterBar } from '@/components/daftar/RekapFilterBar';
import type { Segar } from '@/components/daftar/segar';
import { TEPI } from '@/components/daftar/ukuran';
import { useRekapFilter, type OpsiFilter } from '@/components/daftar/use-rekap-filter';
import { KabarRekap } from '@/features/aset-jtm/bagian/daftar/KabarRekap';
import type { useAsetJtmLines } from '@/features/aset-jtm/data/lines';
import { formatPanjang, rangkai } from '@/features/aset-jtm/format';
import { bagiPerLabel } from '@/shared/dashboard/kelompok';
import type { Seksi } from '@/shared/dashboard/seksi';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { fmtAngka } from '@/shared/util/angka';

import { adaBelumDipetakan, jumlahZona, ringkasPenyulang, STATUS_PEMETAAN, teksCariPenyulang } from '../../aturan';
import { LABEL_PEMETAAN, type BarisPenyulang } from '../../daftar';
import { WARNA_PEMETAAN } from '../../warna';
import { JtmTakTersedia } from './JtmTakTersedia';
import { KosongPenyulang } from './KosongPenyulang';

const FILTER: OpsiFilter<BarisPenyulang> = {
  dimensions: ['ulp'],
  cari: { placeholder: 'Cari penyulang, zona, segmen...', teks: ({ p }) => teksCariPenyulang(p) },
};
const PIL = {
  statusOptions: STATUS_PEMETAAN,
  statusColor: WARNA_PEMETAAN,
  statusLabel: (status: string) => LABEL_PEMETAAN[status as keyof typeof LABEL_PEMETAAN] ?? status,
};

interface SeksiUlp extends Seksi<BarisPenyulang> {
  segmen: number;
}

const jumlahSegmen = (rows: readonly BarisPenyulang[]) => ringkasPenyulang(rows.map(({ p }) => p)).segmen;

const gambarKepala = ({ title, data, segmen }: SeksiUlp) => (
  <KepalaTanggal label={`ULP ${title}`} jumlah={data.length} satuan={`penyulang · ${segmen} segmen`} />
);
const gambarBaris = (row: BarisPenyulang) => <PenyulangCard row={row} />;

interface RekapPenyulangProps {
  rows: readonly BarisPenyulang[];
  memuat: boolean;
  gagal: boolean;
  segar: Segar;
  jtm: ReturnType<typeof useAsetJtmLines>;
  /** Shows only the feeders with segments that aren't drawn. */
  hanyaBelum: boolean;
  onToggleBelum: () => void;
}

/** The tab "Rekap Data": the feeders by unit, under a filter bar. */
export function RekapPenyulang(props: RekapPenyulangProps) {
  const { rows, memuat, gagal, segar, jtm, hanyaBelum, onToggleBelum } = props;
  const { hasil, filter } = useRekapFilter(rows, FILTER);
  const jumlahBelum = useMemo(() => rows.filter(({ p }) => adaBelumDipetakan(p)).length, [rows]);
  const { seksi, ringkasan } = useMemo(() => {
    const tampil = hanyaBelum ? hasil.filter(({ p }) => adaBelumDipetakan(p)) : hasil;
    return {
      seksi: [...bagiPerLabel(tampil, ({ ulp }) => ulp)].map(([title, data]) => ({
        title,
        data,
        segmen: jumlahSegmen(data),
      })),
      ringkasan: `${fmtAngka(tampil.length)} penyulang · ${fmtAngka(jumlahSegmen(tampil))} segmen ditampilkan`,
    };
  }, [hasil, hanyaBelum]);

  function kosong() {
    if (memuat) return <KeadaanMemuat pesan="Memuat data..." />;
    if (rows.length === 0) return <KosongPenyulang gagal={gagal} />;
    return <TidakCocok objek="penyulang" />;
  }

  const perhatian = {
    label: 'Ada segmen belum dipetakan',
    jumlah: jumlahBelum,
    aktif: hanyaBelum,
    onAlih: onToggleBelum,
  };
  return (
    <DiBawahKaca
      tetap={
        <>
          <RekapFilterBar filter={filter} {...PIL} />
          <KabarRekap perhatian={perhatian} ringkasan={ringkasan} />
        </>
      }
    >
      <DaftarSeksi
        seksi={seksi}
        saringan={`${hanyaBelum} ${filter.kunci}`}
        kepala={gambarKepala}
        baris={gambarBaris}
        segar={segar}
        ruangBawah={40}
        ListHeaderComponent={rows.length > 0 ? <JtmTakTersedia jtm={jtm} style={gaya.kabar} /> : null}
        ListEmptyComponent={kosong()}
      />
    </DiBawahKaca>
  );
}

const PenyulangCard = memo(function PenyulangCard({ row: { p, status } }: { row: BarisPenyulang }) {
  const { id, nama, up3, terpetakan, panjangMeter, jumlahTiang } = p;
  const panjang = terpetakan > 0 && (
    <Text variant="label" style={gaya.angka}>
      {formatPanjang(panjangMeter)}
    </Text>
  );
  return (
    <KerangkaBaris onPress={() => router.push({ pathname: '/aset-penyulang/detail', params: { id } })}>
      <LajurBaris kanan={<TeksStatus label={LABEL_PEMETAAN[status]} warna={WARNA_PEMETAAN[status]} />}>
        <JudulBaris>{nama}</JudulBaris>
      </LajurBaris>
      <LajurBaris kanan={panjang}>
        <TeksBaris>{`${jumlahZona(p)} zona · ${p.jumlahSegmen} segmen`}</TeksBaris>
      </LajurBaris>
      <TeksKecil>
        {rangkai([
          terpetakan > 0 ? `${terpetakan} dari ${p.jumlahSegmen} segmen dipetakan` : 'Aset JTM belum dipetakan',
          jumlahTiang > 0 && `${fmtAngka(jumlahTiang)} tiang`,
          up3 !== '—' && `UP3 ${up3}`,
        ])}
      </TeksKecil>
    </KerangkaBaris>
  );
});

const gaya = StyleSheet.create({
  angka: { fontVariant: ['tabular-nums'] },
  kabar: { marginHorizontal: TEPI, marginTop: spacing.md },
});
