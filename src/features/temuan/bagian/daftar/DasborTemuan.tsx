import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import type { Segar } from '@/components/daftar/segar';
import type { Periode } from '@/components/daftar/use-periode';
import type { BarisSebaran } from '@/components/dasbor/BarisTabel';
import { BatangTumpuk } from '@/components/dasbor/BatangTumpuk';
import { ChipSaringAktif } from '@/components/dasbor/ChipSaringAktif';
import { DashboardSkeleton } from '@/components/dasbor/DashboardSkeleton';
import { GrafikWaktu } from '@/components/dasbor/GrafikWaktu';
import { CatatanSaatOffline, GulirDasbor } from '@/components/dasbor/GulirDasbor';
import { KartuDashboard } from '@/components/dasbor/KartuDashboard';
import { Menyusul } from '@/components/dasbor/Menyusul';
import { PanelRingkas } from '@/components/dasbor/PanelRingkas';
import { Sebaran, type Kolom } from '@/components/dasbor/Sebaran';
import { TabelSebaran } from '@/components/dasbor/TabelSebaran';
import { useDasbor, type Dasbor } from '@/components/dasbor/use-dasbor';
import { useAuth } from '@/shared/auth/store';
import { kelompokkan } from '@/shared/dashboard/kelompok';
import { dimensiWaktu, PEMISAH_ANAK, type DimensiSaring } from '@/shared/dashboard/saring';
import { useUlpScope } from '@/shared/dashboard/use-ulp-scope';
import { isRefusedRow } from '@/shared/offline/merge-pending';
import { STATUS_TEMUAN_COLOR } from '@/shared/schemas/warna';
import { warnaTransparan } from '@/shared/ui/kontras';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { Titik } from '@/shared/ui/Titik';
import { radius, spacing } from '@/shared/ui/token';
import { fmtAngka, persen } from '@/shared/util/angka';

import {
  butirTemuan,
  klasifikasiTemuan,
  nilaiButir,
  punyaButir,
  tanggalTemuan,
  temuanAktif,
  temuanSelesai,
  type BarisTemuan,
} from '../../daftar';
import { kartuAksiTemuan, KELOMPOK_STATUS, type KelompokTemuan } from '../../status';
import { KosongTemuan } from './KosongTemuan';

const berwarna = <Kelompok extends KelompokTemuan>(kelompok: Kelompok) => ({
  ...kelompok,
  warna: STATUS_TEMUAN_COLOR[kelompok.warnaStatus],
});

const KELOMPOK = KELOMPOK_STATUS.map(berwarna);
const SELESAI = KELOMPOK.find(({ warnaStatus }) => warnaStatus === 'CLOSED')!;
const AKTIF = { key: 'kpi:aktif', label: 'Aktif', warna: STATUS_TEMUAN_COLOR.OPEN, cocok: temuanAktif };
const KARTU_ANGKA = [AKTIF];

const KLASIFIKASI = { VEGETASI: 'Vegetasi', NON_VEGETASI: 'Non Vegetasi' } as const;
type Klasifikasi = keyof typeof KLASIFIKASI;

const satu = () => 1;
const ulpTemuan = ({ ulp }: BarisTemuan) => ulp;
const angkaAktif = (row: BarisTemuan) => Number(temuanAktif(row));
const angkaSelesai = (row: BarisTemuan) => Number(temuanSelesai(row));

function dimensi(tingkatUp3: boolean): DimensiSaring<BarisTemuan>[] {
  return [
    {
      key: 'klasifikasi',
      label: 'Klasifikasi',
      nilai: klasifikasiTemuan,
      teks: (nilai) => KLASIFIKASI[nilai as Klasifikasi] ?? nilai,
    },
    { key: 'ulp', label: 'ULP', nilai: ulpTemuan },
    { key: 'penyulang', label: 'Penyulang', nilai: ({ penyulang }) => penyulang },
    { key: 'zona', label: 'Zona', nilai: ({ zona }) => zona },
    { key: 'item', label: 'Item', cocok: punyaButir },
    dimensiWaktu(tanggalTemuan, tingkatUp3 ? ulpTemuan : undefined),
  ];
}
const DIMENSI = dimensi(false);
const DIMENSI_UP3 = dimensi(true);

const KOLOM_UNIT: readonly Kolom<BarisTemuan>[] = [
  { judul: 'Jml', nilai: satu },
  { judul: 'Aktif', nilai: angkaAktif },
  { judul: 'Sls', nilai: angkaSelesai },
  { judul: '% Sls', nilai: angkaSelesai, teks: (selesai, baris) => persen(selesai, baris) ?? '0%' },
];
const TAB_UNIT = ['penyulang', 'zona'];
const TAB_UNIT_UP3 = ['ulp', ...TAB_UNIT];

interface DasborTemuanProps {
  rows: readonly BarisTemuan[];
  modeGardu: boolean;
  memuat: boolean;
  terjawab: boolean;
  segar: Segar;
  periode: Periode;
}

/** The findings in figures. Whatever can be tapped narrows all the rest. */
export function DasborTemuan({ rows, modeGardu, memuat, terjawab, segar, periode }: DasborTemuanProps) {
  const { role, id } = useAuth(({ user }) => user) ?? {};
  const tingkatUp3 = useUlpScope().isUp3Level;
  const kartu = useMemo(() => kartuAksiTemuan(role, id).map(berwarna), [role, id]);
  const d = useDasbor(rows, tingkatUp3 ? DIMENSI_UP3 : DIMENSI, {
    kartu,
    kelompok: KELOMPOK,
    kartuAngka: KARTU_ANGKA,
  });
  // Figures of 0 would say that there are no findings.
  if (!terjawab && rows.every(isRefusedRow)) {
    return (
      <GulirDasbor segar={segar}>{memuat ? <DashboardSkeleton /> : <KosongTemuan terjawab={false} />}</GulirDasbor>
    );
  }
  const kpi = [
    { label: 'Temuan', nilai: fmtAngka(d.tersaring.length), onPress: d.reset },
    { label: 'Aktif', nilai: fmtAngka(d.total(angkaAktif)), ...d.saklarKartu(AKTIF) },
    { label: 'Selesai', nilai: fmtAngka(d.total(angkaSelesai)), ...d.saklarKartu(SELESAI) },
  ];
  return (
    <GulirDasbor segar={segar}>
      <PanelRingkas {...d.panel} kpi={kpi} />
      {!modeGardu && <KlasifikasiSplit d={d} />}
      <ChipSaringAktif {...d.chips} />
      <Menyusul>
        <GrafikWaktu
          items={d.kecuali('waktu')}
          tanggal={tanggalTemuan}
          nilai={satu}
          satuan="temuan"
          baris={tingkatUp3 ? ulpTemuan : undefined}
          rentang={periode.rentang}
          {...d.waktu}
        />
        <TabelItem d={d} modeGardu={modeGardu} />
        {rows.length > 0 && <Sebaran d={d} kolom={KOLOM_UNIT} tab={tingkatUp3 ? TAB_UNIT_UP3 : TAB_UNIT} />}
        <CatatanSaatOffline>Anda sedang offline · data mungkin tidak terbaru</CatatanSaatOffline>
      </Menyusul>
    </GulirDasbor>
  );
}

/** Vegetation against all else. Both can be chosen at once. */
function KlasifikasiSplit({ d }: { d: Dasbor<BarisTemuan> }) {
  const { aksen, aksenIsi, hijau } = useWarna();
  const bagian = useMemo(() => {
    const jumlah = { VEGETASI: 0, NON_VEGETASI: 0 };
    for (const row of d.kecuali('klasifikasi')) {
      const kunci = klasifikasiTemuan(row);
      if (kunci === 'VEGETASI' || kunci === 'NON_VEGETASI') jumlah[kunci] += 1;
    }
    return jumlah;
  }, [d]);
  const total = bagian.VEGETASI + bagian.NON_VEGETASI;
  const warna = { VEGETASI: hijau[600], NON_VEGETASI: aksen };
  return (
    <KartuDashboard judul="Klasifikasi" kanan={`${fmtAngka(total)} total`}>
      <BatangTumpuk
        bagian={[
          { key: 'VEGETASI', nilai: bagian.VEGETASI, warna: hijau[600] },
          { key: 'NON_VEGETASI', nilai: bagian.NON_VEGETASI, warna: aksenIsi },
        ]}
      />
      <View style={gaya.deret}>
        {(Object.keys(KLASIFIKASI) as Klasifikasi[]).map((kunci) => (
          <KlasCard
            key={kunci}
            label={KLASIFIKASI[kunci]}
            jumlah={bagian[kunci]}
            bagian={persen(bagian[kunci], total) ?? '0%'}
            warna={warna[kunci]}
            {...d.saklar('klasifikasi', kunci)}
          />
        ))}
      </View>
    </KartuDashboard>
  );
}

interface KlasCardProps {
  label: string;
  jumlah: number;
  bagian: string;
  warna: string;
  aktif: boolean;
  onPress: () => void;
}

function KlasCard({ label, jumlah, bagian, warna, aktif, onPress }: KlasCardProps) {
  const { garis } = useWarna();
  const terpilih = { borderColor: warna, backgroundColor: warnaTransparan(warna, 0.12) };
  return (
    <Sentuh aria-pressed={aktif} onPress={onPress} style={[gaya.kelas, { borderColor: garis }, aktif && terpilih]}>
      <View style={gaya.label}>
        <Titik warna={warna} />
        <Text variant="label">{label}</Text>
      </View>
      <View style={gaya.label}>
        <Text variant="subjudul" style={gaya.angka}>
          {fmtAngka(jumlah)}
        </Text>
        <Text variant="keterangan">{bagian}</Text>
      </View>
    </Sentuh>
  );
}

const KOLOM_ITEM = ['Jml', '%'];

/** What was found. On the network each class has a tab of its own. */
function TabelItem({ d, modeGardu }: { d: Dasbor<BarisTemuan>; modeGardu: boolean }) {
  const { tab, total } = useMemo(() => {
    const semua = d.kecuali('item').flatMap(butirTemuan);
    const bagian = modeGardu
      ? [{ key: 'item', label: 'Item', isi: semua }]
      : (['Vegetasi', 'Non Vegetasi'] as const).map((label) => ({
          key: label === 'Vegetasi' ? 'vegetasi' : 'non',
          label,
          isi: semua.filter((satu) => satu.bagian === label),
        }));
    const terisi = bagian.filter(({ isi }) => isi.length > 0);
    return {
      total: semua.reduce((jumlah, butir) => jumlah + butir.jumlah, 0),
      tab: terisi.map(({ key, label, isi }) => ({
        key,
        label,
        jumlah: isi.reduce((jumlah, butir) => jumlah + butir.jumlah, 0),
        baris: kelompokkan(isi, (butir) => butir.label, [(butir) => butir.jumlah]),
      })),
    };
  }, [d, modeGardu]);
  if (tab.length === 0) return null;

  const awalan = (label: string) => (modeGardu ? '' : label + PEMISAH_ANAK);
  const dimensi = tab.map((satu) => ({
    ...satu,
    aktif: d
      .pilihan('item')
      .filter((nilai) => nilai.startsWith(awalan(satu.label)))
      .map((nilai) => nilai.slice(awalan(satu.label).length)),
    onPilih: (label: string) => d.alih('item', nilaiButir(modeGardu, satu.label, label)),
  }));
  const sel = ({ nilai: [jumlah = 0] }: BarisSebaran) => [fmtAngka(jumlah), persen(jumlah, Math.max(1, total)) ?? '0%'];
  return <TabelSebaran judul="ITEM TEMUAN" dimensi={dimensi} kolom={KOLOM_ITEM} sel={sel} />;
}

const gaya = StyleSheet.create({
  deret: { flexDirection: 'row', gap: spacing.md },
  kelas: { flex: 1, gap: 2, padding: spacing.md, borderWidth: 1, borderRadius: radius.md },
  label: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  angka: { fontVariant: ['tabular-nums'] },
});
