import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { Fragment, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import type { KelompokNilai } from '@/shared/dashboard/kelompok';
import { alihDiDaftar, nilaiAnak } from '@/shared/dashboard/saring';
import { Chip } from '@/shared/ui/Chip';
import { buatGaya } from '@/shared/ui/gaya';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol, TombolIkon } from '@/shared/ui/Tombol';
import { fmtAngka } from '@/shared/util/angka';

import { JudulBagian, KartuDasbor } from './KartuDashboard';

export interface BarisSebaran extends KelompokNilai {
  /** Drawn smaller behind the label. It is part of the row's value. */
  labelKecil?: string;
}

type Terpilih = string | readonly string[];

/** One tab of the table. */
export interface DimensiTabel {
  key: string;
  label: string;
  /** The largest first: its first number is the full width of the bars. */
  baris: readonly BarisSebaran[];
  /** Shown behind the tab's label. */
  jumlah?: number;
  aktif?: Terpilih;
  onPilih?: (nilai: string) => void;
  /** A child's value names its parent too, by `nilaiAnak`. */
  anakBerinduk?: boolean;
  aktifAnak?: Terpilih;
  onPilihAnak?: (nilai: string) => void;
}

interface Props {
  judul?: string;
  dimensi: readonly DimensiTabel[];
  kolom: readonly string[];
  /** A row's texts, one for each column. */
  sel: (baris: BarisSebaran) => readonly string[];
  lebarKolom?: number;
}

const BARIS_AWAL = 10;
/** The room for one character of a cell, with its share of the gap. */
const LEBAR_ANGKA = 8;

const daftar = (terpilih: Terpilih = []) => [terpilih].flat();

/** How the records spread over one dimension at a time. A tap on a row reports its value. */
export function TabelSebaran({ judul, dimensi, kolom, sel, lebarKolom: lebarDiminta = 42 }: Props) {
  const gaya = gayaTabel(useWarna());
  const [kunciTab, setKunciTab] = useState(dimensi[0]?.key);
  const [semua, setSemua] = useState(false);
  const [terbuka, setTerbuka] = useState<readonly string[]>([]);

  const kini = dimensi.find(({ key }) => key === kunciTab) ?? dimensi[0];
  if (!kini) return null;
  const bertab = !judul || dimensi.length > 1;
  const terbesar = kini.baris[0]?.nilai[0] ?? 0;
  // The first row has the largest figures. Where they are long, the columns widen so that they don't touch.
  const terpanjang = Math.max(0, ...(kini.baris[0] ? sel(kini.baris[0]) : []).map(({ length }) => length));
  const lebarKolom = Math.max(lebarDiminta, terpanjang * LEBAR_ANGKA);
  // Where one row has an arrow, all labels leave room for it, and so stand below each other.
  const jorok = kini.baris.some(({ anak }) => anak?.length) ? LEBAR_PANAH : spacing.lg;
  const jumlahBaris = (
    <Text variant="keterangan" style={gaya.kanan}>
      {fmtAngka(kini.baris.length)} {kini.label.toLowerCase()}
    </Text>
  );

  function gambarBaris(b: BarisSebaran, { aktif, onPilih, anakBerinduk, aktifAnak, onPilihAnak }: DimensiTabel) {
    const nilai = b.label + (b.labelKecil ?? '');
    const panah = b.anak?.length
      ? { buka: terbuka.includes(b.label), onPress: () => setTerbuka(alihDiDaftar(terbuka, b.label)) }
      : undefined;
    return (
      <Fragment key={nilai}>
        <BarisTabel
          {...{ b, lebarKolom, jorok, panah }}
          sel={sel(b)}
          lebarBatang={terbesar > 0 ? ((b.nilai[0] ?? 0) / terbesar) * 100 : 0}
          terpilih={daftar(aktif).includes(nilai)}
          onPress={onPilih ? () => onPilih(nilai) : panah?.onPress}
        />
        {panah?.buka &&
          b.anak?.map((anak) => {
            const nilaiNya = anakBerinduk ? nilaiAnak(nilai, anak.label) : anak.label;
            return (
              <BarisTabel
                key={anak.label}
                anak
                {...{ b: anak, lebarKolom, jorok: jorok + spacing.md }}
                sel={sel(anak)}
                terpilih={daftar(aktifAnak).includes(nilaiNya)}
                onPress={onPilihAnak && (() => onPilihAnak(nilaiNya))}
              />
            );
          })}
      </Fragment>
    );
  }

  return (
    <KartuDasbor style={gaya.kartu}>
      <View style={gaya.atas}>
        {judul ? (
          <View style={gaya.lajur}>
            <JudulBagian>{judul}</JudulBagian>
            {!bertab && jumlahBaris}
          </View>
        ) : null}
        {bertab && (
          <View style={gaya.lajur}>
            {dimensi.map((satu) => (
              <TabDimensi
                key={satu.key}
                dimensi={satu}
                terpilih={satu === kini}
                onPress={() => {
                  setKunciTab(satu.key);
                  setSemua(false);
                }}
              />
            ))}
            {jumlahBaris}
          </View>
        )}
      </View>

      <View style={[gaya.isiBaris, gaya.kepala, { paddingLeft: jorok }]}>
        <Text warna="redup" numberOfLines={1} style={[gaya.judulKolom, gaya.penuh]}>
          {kini.label}
        </Text>
        {kolom.map((nama) => (
          <Text key={nama} warna="redup" numberOfLines={1} style={[gaya.judulKolom, gaya.sel, { width: lebarKolom }]}>
            {nama}
          </Text>
        ))}
      </View>
      {(semua ? kini.baris : kini.baris.slice(0, BARIS_AWAL)).map((b) => gambarBaris(b, kini))}
      {kini.baris.length > BARIS_AWAL && (
        <Tombol
          label={semua ? 'Tampilkan lebih sedikit' : `Tampilkan semua (${fmtAngka(kini.baris.length)})`}
          rupa="polos"
          gayaLabel={gaya.label}
          onPress={() => setSemua(!semua)}
        />
      )}
    </KartuDasbor>
  );
}

function TabDimensi({ dimensi, terpilih, onPress }: { dimensi: DimensiTabel; terpilih: boolean; onPress: () => void }) {
  const palet = useWarna();
  const gaya = gayaTabel(palet);
  const { label, jumlah, aktif, aktifAnak } = dimensi;
  const menyaring = daftar(aktif).length + daftar(aktifAnak).length > 0;
  return (
    <Chip
      label={jumlah === undefined ? label : `${label} ${fmtAngka(jumlah)}`}
      terpilih={terpilih}
      warna={terpilih ? palet.permukaan : undefined}
      ujung={menyaring && !terpilih && <View style={gaya.titik} />}
      style={[gaya.tab, terpilih && gaya.tabTerpilih]}
      gayaLabel={gaya.labelTab}
      onPress={onPress}
    />
  );
}

interface BarisProps {
  b: BarisSebaran;
  sel: readonly string[];
  lebarKolom: number;
  /** From the row's edge to its label. */
  jorok: number;
  /** In percent of the row. */
  lebarBatang?: number;
  terpilih: boolean;
  onPress?: () => void;
  panah?: { buka: boolean; onPress: () => void };
  anak?: boolean;
}

function BarisTabel(props: BarisProps) {
  const { b, sel, lebarKolom, jorok, lebarBatang = 0, terpilih, onPress, panah, anak = false } = props;
  const gaya = gayaTabel(useWarna());
  return (
    <View style={[gaya.baris, anak && gaya.latarAnak, terpilih && gaya.terpilih]}>
      {lebarBatang > 0 && <View style={[gaya.batang, { width: `${Math.min(100, lebarBatang)}%` }]} />}
      <Sentuh
        aria-selected={terpilih}
        aria-expanded={panah?.buka}
        disabled={!onPress}
        gayaMati={gaya.utuh}
        hitSlop={0}
        onPress={onPress}
        style={[gaya.isiBaris, { paddingLeft: jorok }]}
      >
        <Text
          warna={terpilih ? 'aksen' : anak ? 'sekunderLembut' : 'teks'}
          numberOfLines={1}
          style={[gaya.penuh, gaya.label, terpilih && gaya.tebal]}
        >
          {b.label}
          {b.labelKecil ? <Text style={gaya.labelKecil}>{b.labelKecil}</Text> : null}
        </Text>
        {sel.map((teks, index) => {
          const utama = index === 0 && !anak;
          return (
            <Text
              key={index}
              warna={utama ? 'teks' : 'sekunderLembut'}
              numberOfLines={1}
              adjustsFontSizeToFit
              style={[gaya.sel, gaya.angka, utama && gaya.tebal, { width: lebarKolom }]}
            >
              {teks}
            </Text>
          );
        })}
      </Sentuh>
      {panah && (
        <TombolIkon
          Icon={panah.buka ? ChevronDown : ChevronRight}
          label={`${panah.buka ? 'Tutup' : 'Buka'} rincian ${b.label}`}
          ukuranIkon={16}
          style={gaya.panah}
          onPress={panah.onPress}
        />
      )}
    </View>
  );
}

const TINGGI_BARIS = 44;
const LEBAR_PANAH = 32;

const gayaTabel = buatGaya((palet) =>
  StyleSheet.create({
    penuh: { flex: 1 },
    utuh: { opacity: 1 },
    tebal: { fontWeight: '700' },
    kartu: { gap: 0, padding: 0 },
    atas: { gap: spacing.md, paddingHorizontal: spacing.lg, paddingTop: spacing.lg, paddingBottom: spacing.xs },
    lajur: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.xs },
    kanan: { marginLeft: 'auto' },
    tab: { minHeight: 34, paddingHorizontal: 10, borderWidth: 0, backgroundColor: palet.abu[100] },
    tabTerpilih: { backgroundColor: palet.teks },
    labelTab: { fontSize: 12 },
    titik: {
      position: 'absolute',
      top: 0,
      right: 0,
      width: 9,
      height: 9,
      borderRadius: 5,
      backgroundColor: palet.aksenIsi,
    },
    kepala: { minHeight: 30, borderBottomWidth: 1, borderBottomColor: palet.garis },
    judulKolom: { fontSize: 11, fontWeight: '600' },
    baris: { borderBottomWidth: 1, borderBottomColor: palet.garisHalus },
    latarAnak: { backgroundColor: palet.permukaanMuda },
    terpilih: { backgroundColor: palet.aksenTint },
    batang: {
      position: 'absolute',
      top: 5,
      bottom: 5,
      left: 0,
      borderTopRightRadius: 6,
      borderBottomRightRadius: 6,
      backgroundColor: palet.aksenTint,
    },
    isiBaris: {
      flexDirection: 'row',
      alignItems: 'center',
      minHeight: TINGGI_BARIS,
      paddingRight: spacing.lg,
    },
    // The arrow lies over the row, since a button can't stand inside another.
    panah: { position: 'absolute', width: LEBAR_PANAH, height: TINGGI_BARIS },
    label: { fontSize: 12.5, fontWeight: '500' },
    labelKecil: { fontSize: 10.5 },
    sel: { textAlign: 'right' },
    angka: { fontSize: 12, letterSpacing: -0.3, fontVariant: ['tabular-nums'] },
  }),
);
