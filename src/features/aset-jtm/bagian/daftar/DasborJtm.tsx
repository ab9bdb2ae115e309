import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import { useKendaliLayar } from '@/components/daftar/konteks-layar';
import type { Segar } from '@/components/daftar/segar';
import { TAB_REKAP } from '@/components/daftar/TabBar';
import { ChipSaringAktif } from '@/components/dasbor/ChipSaringAktif';
import { DashboardSkeleton } from '@/components/dasbor/DashboardSkeleton';
import { GrafikBatang } from '@/components/dasbor/GrafikBatang';
import { GulirDasbor } from '@/components/dasbor/GulirDasbor';
import { JudulBagian, KartuDasbor } from '@/components/dasbor/KartuDashboard';
import { PanelRingkas } from '@/components/dasbor/PanelRingkas';
import { Sebaran, type Kolom } from '@/components/dasbor/Sebaran';
import { useDasbor, type Dasbor } from '@/components/dasbor/use-dasbor';
import { bagiPerLabel } from '@/shared/dashboard/kelompok';
import type { DimensiSaring } from '@/shared/dashboard/saring';
import type { KelompokStatus } from '@/shared/dashboard/status-laporan';
import { useUlpScope } from '@/shared/dashboard/use-ulp-scope';
import { Chip } from '@/shared/ui/Chip';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, spacing } from '@/shared/ui/token';
import { fmtAngka } from '@/shared/util/angka';

import { bukaSegmen } from '../../alamat';
import { hitungStats, totalPanjang, type BarisSegmenJtm } from '../../daftar';
import { beroperasi, kmDariMeter, labelStatusOperasi, tergambar } from '../../format';
import type { GarisJalur } from '../../jalur-peta';
import { bandingAlami } from '../../urutan';
import { petaWarnaPenyulang, WARNA_PERHATIAN, warnaPenyulang, warnaStatusOperasi, type PetaWarna } from '../../warna';
import { JalurMap } from '../JalurMap';
import { CatatanSumber } from './CatatanSumber';
import { KosongJtm } from './KosongJtm';

type Baris = BarisSegmenJtm;

const TERGAMBAR = 'Tergambar';
/** How many feeders the chart and the map's legend name. */
const MAKS_PENYULANG = 12;

const penyulang = (row: Baris) => row.penyulangLabel;
const panjang = (row: Baris) => row.panjangMeter;
const fmtKmGrafik = (meter: number) => kmDariMeter(meter, 1);

const DIMENSI: readonly DimensiSaring<Baris>[] = [
  { key: 'ulp', label: 'ULP', nilai: (row) => row.ulpLabel },
  { key: 'penyulang', label: 'Penyulang', nilai: penyulang },
  { key: 'konduktor', label: 'Konduktor', nilai: (row) => row.konduktorLabel },
  { key: 'zona', label: 'Zona', nilai: (row) => row.zonaLabel },
  { key: 'tergambar', label: 'Peta', cocok: tergambar },
];

const KOLOM: readonly Kolom<Baris>[] = [
  { judul: 'Km', nilai: panjang, teks: (meter) => kmDariMeter(meter) },
  { judul: 'Segmen', nilai: () => 1 },
  { judul: 'Tiang', nilai: (row) => row.jumlahTiang },
];
const TAB_ULP = ['penyulang', 'zona', 'konduktor'];
const TAB_UP3 = ['ulp', ...TAB_ULP];

const KARTU_PERHATIAN = [
  { key: 'koordinat:tiang', label: 'Tiang tanpa koordinat' },
  { key: 'koordinat:segmen', label: 'Segmen tanpa koordinat' },
].map((kartu) => ({ ...kartu, warna: WARNA_PERHATIAN, keterangan: 'Ketuk untuk melihat daftarnya' }));

function kelompokStatus({ status: semua }: ReturnType<typeof hitungStats>): KelompokStatus<Baris>[] {
  return semua.map(({ key }) => ({
    key,
    label: labelStatusOperasi(key),
    warna: warnaStatusOperasi(key),
    cocok: ({ status }) => status === key,
  }));
}

interface DasborJtmProps {
  rows: readonly Baris[];
  memuat: boolean;
  takTerbaca: boolean;
  segar: Segar;
  disimpan: number | null;
  /** Is called before a tap on a card opens the recap, so that it lists only the segments that need attention. */
  onLihatPerhatian: () => void;
}

/** The tab "Dashboard" of the network. A tap on a figure, bar or row filters all the other blocks and the map. */
export function DasborJtm({ memuat, takTerbaca, segar, disimpan, ...isi }: DasborJtmProps) {
  return (
    <GulirDasbor segar={segar}>
      {isi.rows.length > 0 ? <Isi {...isi} /> : memuat ? <DashboardSkeleton /> : <KosongJtm takTerbaca={takTerbaca} />}
      {isi.rows.length > 0 && <CatatanSumber disimpan={disimpan} />}
    </GulirDasbor>
  );
}

function Isi({ rows, onLihatPerhatian }: Pick<DasborJtmProps, 'rows' | 'onLihatPerhatian'>) {
  const { isUp3Level, isAllScope } = useUlpScope();
  const kendali = useKendaliLayar();
  // The recap that the attention cards open doesn't know this tab's filter, so they count all segments.
  const seluruh = useMemo(() => hitungStats(rows), [rows]);
  const kelompok = useMemo(() => kelompokStatus(seluruh), [seluruh]);
  const warna = useMemo(() => petaWarnaPenyulang(rows.map((row) => row.penyulang)), [rows]);
  const d = useDasbor(rows, DIMENSI, { kelompok });
  const stats = useMemo(() => hitungStats(d.tersaring), [d.tersaring]);
  const batang = useMemo(
    () =>
      [...bagiPerLabel(d.kecuali('penyulang'), penyulang)].map(([kunci, isi]) => ({ kunci, nilai: totalPanjang(isi) })),
    [d],
  );

  function pilih(key: string): void {
    if (!KARTU_PERHATIAN.some((kartu) => kartu.key === key)) return d.panel.onPilih(key);
    onLihatPerhatian();
    kendali?.pindahTab(TAB_REKAP.key);
  }

  return (
    <>
      <PanelRingkas
        {...d.panel}
        kpi={[
          { label: 'Segmen', nilai: fmtAngka(stats.segmen), onPress: d.reset },
          { label: 'Km', nilai: fmtKmGrafik(stats.panjang) },
          { label: 'Tiang', nilai: fmtAngka(stats.tiang) },
          { label: 'Penyulang', nilai: fmtAngka(stats.penyulang) },
        ]}
        kartu={KARTU_PERHATIAN}
        jumlahKartu={[seluruh.tiangTanpaKoordinat, seluruh.segmenTanpaKoordinat]}
        onPilih={pilih}
      />
      <ChipSaringAktif {...d.chips} />
      <KartuPeta d={d} warna={warna} />
      <GrafikBatang
        judul="Panjang per penyulang"
        data={batang}
        satuan="km"
        format={fmtKmGrafik}
        batas={MAKS_PENYULANG}
        aktif={d.pilihan('penyulang')}
        onPilih={(nama) => d.alih('penyulang', nama)}
      />
      <Sebaran d={d} kolom={KOLOM} lebarKolom={54} tab={isUp3Level || isAllScope ? TAB_UP3 : TAB_ULP} />
    </>
  );
}

function keGaris(row: Baris, warna: PetaWarna): GarisJalur {
  return {
    id: row.id,
    coords: row.coords,
    color: warnaPenyulang(warna, row.penyulang),
    tipis: row.jenisJalur === 'PERCABANGAN',
    dashed: !beroperasi(row.statusOperasi),
    label: row.segmen ?? undefined,
    sub: [`${row.penyulangLabel} · ${row.zonaLabel}`, `${row.jumlahTiang} tiang · ${row.konduktorLabel}`],
  };
}

function KartuPeta({ d, warna }: { d: Dasbor<Baris>; warna: PetaWarna }) {
  const { redup } = useWarna();
  const { garis, nama } = useMemo(() => {
    const rows = d.tersaring.filter(tergambar);
    return {
      garis: rows.map((row) => keGaris(row, warna)),
      nama: [...new Set(rows.map(penyulang))].sort(bandingAlami),
    };
  }, [d.tersaring, warna]);
  if (garis.length === 0) return null;

  const { aktif, onPress } = d.saklar('tergambar', TERGAMBAR);
  return (
    <KartuDasbor>
      <View style={gaya.kepala}>
        <JudulBagian>PETA JARINGAN</JudulBagian>
        <Chip
          label={`${TERGAMBAR} · ${fmtAngka(garis.length)}`}
          terpilih={aktif}
          onPress={onPress}
          style={gaya.saklar}
          gayaLabel={gaya.kecil}
        />
      </View>
      {/* A map fits its lines only when it is made, so each choice of filters gets a new one. */}
      <JalurMap
        key={d.chips.chip.map(({ teks }) => teks).join()}
        garis={garis}
        height={260}
        judul="Peta Jaringan JTM"
        onPilihGaris={bukaSegmen}
      />
      <View style={gaya.legenda}>
        {nama.slice(0, MAKS_PENYULANG).map((satu) => (
          <Legenda key={satu} label={satu} color={warnaPenyulang(warna, satu)} />
        ))}
        {nama.length > MAKS_PENYULANG && <Text variant="keterangan">+{nama.length - MAKS_PENYULANG} lain</Text>}
        {garis.some(({ dashed }) => dashed) && <Legenda label="Tidak operasi" color={redup} putus />}
      </View>
    </KartuDasbor>
  );
}

function Legenda({ label, color, putus = false }: { label: string; color: string; putus?: boolean }) {
  return (
    <View style={gaya.butir}>
      <View style={gaya.contoh}>
        {(putus ? [4, 4, 4] : [14]).map((width, ke) => (
          <View key={ke} style={{ width, height: 3, backgroundColor: color }} />
        ))}
      </View>
      <Text variant="keterangan" numberOfLines={1}>
        {label}
      </Text>
    </View>
  );
}

const gaya = StyleSheet.create({
  kepala: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  saklar: { minHeight: 30, paddingHorizontal: 10 },
  kecil: { fontSize: fontSize.xs },
  legenda: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.lg, rowGap: spacing.xs },
  butir: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  contoh: { flexDirection: 'row', gap: 3 },
});
