import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { ChipSaringAktif } from '@/components/dasbor/ChipSaringAktif';
import { DeretStatistik } from '@/components/dasbor/DeretStatistik';
import { GulirDasbor } from '@/components/dasbor/GulirDasbor';
import { JudulBagian, KartuDasbor } from '@/components/dasbor/KartuDashboard';
import { TabelSebaran, type DimensiTabel } from '@/components/dasbor/TabelSebaran';
import type { Dasbor } from '@/components/dasbor/use-dasbor';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing, TARGET_SENTUH } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { fmtAngka, persen } from '@/shared/util/angka';
import { MINUTE_MS } from '@/shared/util/durasi';
import { useSekarang } from '@/shared/util/use-sekarang';
import { formatWita } from '@/shared/util/wita';

import { saatDari } from '../../aturan/dasar';
import {
  CEK_MUTU,
  cariCek,
  lolosCek,
  JENDELA_DILENGKAPI_HARI,
  rekapEviden,
  TENGGAT_EVIDEN_HARI,
  umurHari,
  type KunciCek,
  type RekapEviden,
} from '../../aturan/eviden';
import { alihNama, terpilihNama } from '../../daftar';
import type { BarisGangguan } from '../../rekaman';
import { KartuDaftar } from './KartuDaftar';
import { KosongGangguan, Pemberitahuan } from './Pemberitahuan';
import type { TabProps } from './TabDashboard';

const BATAS = 30;
const BELUM_PERNAH = -1;

/** Which outages still lack photos or data. */
export function TabEviden({ daftar, d, periode }: TabProps) {
  return (
    <GulirDasbor segar={daftar.segar}>
      <Pemberitahuan daftar={daftar} />
      <ChipSaringAktif {...d.chips} />
      {daftar.rows.length === 0 ? (
        <KosongGangguan daftar={daftar} periode={periode.label} saranFilter="" />
      ) : (
        <TabPantauEviden d={d} />
      )}
    </GulirDasbor>
  );
}

function dimensiWilayah(
  d: Dasbor<BarisGangguan>,
  [key, label]: readonly [key: 'ulp' | 'penyulang', label: string],
  { sekarang, onPilih }: { sekarang: number; onPilih: () => void },
): DimensiTabel {
  const { baris } = rekapEviden(d.kecuali([key, 'eviden']), (row) => row[key], sekarang);
  return {
    key,
    label,
    baris: baris.map(({ label: nama, terlambat, kejadian, berfoto, tertuaHari, dilengkapi }) => ({
      label: nama,
      jumlah: terlambat,
      nilai: [terlambat, kejadian, berfoto, tertuaHari ?? BELUM_PERNAH, dilengkapi],
    })),
    aktif: baris.filter(({ ejaan }) => terpilihNama(d, key, ejaan)).map(({ label: nama }) => nama),
    onPilih(dipilih) {
      const grup = baris.find(({ label: nama }) => nama === dipilih);
      if (!grup) return;
      if (!terpilihNama(d, key, grup.ejaan)) onPilih();
      alihNama(d, key, grup.ejaan);
    },
  };
}

function TabPantauEviden({ d }: { d: Dasbor<BarisGangguan> }) {
  const sekarang = Math.floor(useSekarang() / MINUTE_MS) * MINUTE_MS;
  const [cek, setCek] = useState<KunciCek>('terlambat');
  const [semua, setSemua] = useState(false);
  const dasar = d.kecuali('eviden');
  const total = useMemo(() => rekapEviden(dasar, () => '', sekarang).total, [dasar, sekarang]);
  const wilayah = useMemo(() => {
    const opsi = { sekarang, onPilih: () => setCek('menunggu') };
    const ulp = dimensiWilayah(d, ['ulp', 'ULP'], opsi);
    const penyulang = dimensiWilayah(d, ['penyulang', 'Penyulang'], opsi);
    return ulp.baris.length > 1 ? [ulp, penyulang] : [penyulang];
  }, [d, sekarang]);
  const jumlah = useMemo(
    () => CEK_MUTU.map(({ key }) => dasar.filter((row) => lolosCek(row, key, sekarang)).length),
    [dasar, sekarang],
  );
  const gagal = useMemo(() => barisGagal(dasar, cek, sekarang), [dasar, cek, sekarang]);
  const tampil = semua ? gagal : gagal.slice(0, BATAS);
  return (
    <>
      <Angka total={total} terlambatDipilih={cek === 'terlambat'} onTerlambat={() => setCek('terlambat')} />
      {total.kejadian > 0 && (
        <TabelSebaran
          judul="TUNGGAKAN EVIDEN PER WILAYAH"
          dimensi={wilayah}
          kolom={['Tlt', 'Kej', 'Foto', 'Tua', `${JENDELA_DILENGKAPI_HARI} hr`]}
          lebarKolom={38}
          sel={({ nilai: [terlambat = 0, kejadian = 0, berfoto = 0, tertua = BELUM_PERNAH, dilengkapi = 0] }) => [
            fmtAngka(terlambat),
            fmtAngka(kejadian),
            persen(berfoto, kejadian) ?? '—',
            tertua === BELUM_PERNAH ? '—' : `${tertua} hr`,
            fmtAngka(dilengkapi),
          ]}
        />
      )}
      <PanelMutu
        jumlah={jumlah}
        cek={cek}
        onPilih={(key) => {
          setCek(key);
          setSemua(false);
        }}
      />
      <View style={gaya.kepala}>
        <View style={gaya.judul}>
          <JudulBagian>{cariCek(cek).label.toUpperCase()}</JudulBagian>
        </View>
        <Text variant="keterangan">{`${fmtAngka(gagal.length)} kejadian`}</Text>
      </View>
      {gagal.length === 0 ? (
        <KartuDasbor>
          <Text variant="keterangan">Tidak ada kejadian untuk cek ini.</Text>
        </KartuDasbor>
      ) : (
        <KartuDaftar
          rows={tampil}
          waktu={(row) => `${formatWita(row.waktuKejadian)} · ${fmtAngka(umurHari(row, sekarang))} hr`}
        />
      )}
      {gagal.length > tampil.length && (
        <Tombol
          label={`Tampilkan ${fmtAngka(gagal.length - tampil.length)} lainnya`}
          rupa="garis"
          nada="netral"
          onPress={() => setSemua(true)}
        />
      )}
      <Text variant="keterangan">
        {`Terlambat: lebih dari ${TENGGAT_EVIDEN_HARI} hari sejak kejadian tanpa foto. Ketuk kejadian untuk menambah eviden.`}
      </Text>
    </>
  );
}

/** The outages that fail a check, the most urgent first. */
function barisGagal(rows: readonly BarisGangguan[], key: KunciCek, sekarang: number): BarisGangguan[] {
  const { terlamaDulu } = cariCek(key);
  const arah = terlamaDulu ? 1 : -1;
  return rows
    .filter((row) => lolosCek(row, key, sekarang))
    .map((row) => ({ row, waktu: saatDari(row.waktuKejadian) || 0 }))
    .sort((a, b) => arah * (a.waktu - b.waktu))
    .map(({ row }) => row);
}

interface AngkaProps {
  total: RekapEviden;
  terlambatDipilih: boolean;
  onTerlambat: () => void;
}

function Angka({ total, terlambatDipilih, onTerlambat }: AngkaProps) {
  const { kejadian, berfoto, terlambat, dilengkapi } = total;
  return (
    <DeretStatistik
      sel={[
        { label: 'Kejadian', nilai: fmtAngka(kejadian) },
        { label: `Berfoto · ${persen(berfoto, kejadian) ?? '—'}`, nilai: fmtAngka(berfoto) },
        {
          label: `Terlambat > ${TENGGAT_EVIDEN_HARI} hr`,
          nilai: fmtAngka(terlambat),
          aktif: terlambatDipilih,
          onPress: onTerlambat,
        },
        { label: `Dilengkapi ${JENDELA_DILENGKAPI_HARI} hr`, nilai: fmtAngka(dilengkapi) },
      ]}
    />
  );
}

interface PanelMutuProps {
  /** How many outages fail each check, in the order of the checks. */
  jumlah: readonly number[];
  cek: KunciCek;
  onPilih: (key: KunciCek) => void;
}

function PanelMutu({ jumlah, cek, onPilih }: PanelMutuProps) {
  const { aksenTint } = useWarna();
  return (
    <KartuDasbor>
      <JudulBagian>MUTU EVIDEN</JudulBagian>
      {CEK_MUTU.map(({ key, label }, ke) => {
        const banyak = jumlah[ke] ?? 0;
        const terpilih = key === cek;
        return (
          <Sentuh
            key={key}
            aria-label={`${label}: ${banyak}`}
            aria-selected={terpilih}
            onPress={() => onPilih(key)}
            style={[gaya.cek, terpilih && { backgroundColor: aksenTint }]}
          >
            <Text variant="isi" numberOfLines={1} style={gaya.judul}>
              {label}
            </Text>
            <Text variant="label" warna={terpilih ? 'aksen' : banyak > 0 ? 'teks' : 'pudar'} style={gaya.jumlah}>
              {fmtAngka(banyak)}
            </Text>
          </Sentuh>
        );
      })}
    </KartuDasbor>
  );
}

const gaya = StyleSheet.create({
  kepala: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  judul: { flex: 1 },
  cek: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    minHeight: TARGET_SENTUH,
    paddingHorizontal: spacing.md,
    borderRadius: radius.md,
  },
  jumlah: { fontWeight: '700', fontVariant: ['tabular-nums'] },
});
