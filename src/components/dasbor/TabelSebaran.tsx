import { Fragment, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useLayarSempit, usePembesaranMuat } from '@/components/daftar/ukuran';
import { nilaiAnak } from '@/shared/dashboard/saring';
import { Chip } from '@/shared/ui/Chip';
import { buatGaya } from '@/shared/ui/gaya';
import { useSkalaHuruf } from '@/shared/ui/huruf';
import { useLebarAplikasi } from '@/shared/ui/KolomAplikasi';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { alihDiDaftar } from '@/shared/util/alih';
import { fmtAngka } from '@/shared/util/angka';

import { BarisTabel, LEBAR_PANAH, type BarisSebaran } from './BarisTabel';
import { JudulBagian, KartuDasbor } from './KartuDashboard';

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
const JARAK_KOLOM = 7;
/** Roughly how wide a character of a cell is drawn. */
const LEBAR_HURUF = 7.5;
const LEBAR_TANDA: Partial<Record<string, number>> = { '%': 12, '.': 3, ',': 3 };

const lebarTeks = (teks = '') =>
  teks.split('').reduce((lebar, huruf) => lebar + (LEBAR_TANDA[huruf] ?? LEBAR_HURUF), 0);

/**
 * Each column is as wide as its longest text needs. It is at least as wide as was asked for, except on a narrow phone,
 * where the labels need that room.
 */
function ukurKolom(
  kolom: readonly string[],
  isi: readonly (readonly string[])[],
  { lebarDiminta, sempit, skala }: { lebarDiminta: number; sempit: boolean; skala: number },
): number[] {
  return kolom.map((judul, index) => {
    const terlebar = isi.reduce((lebar, sel) => Math.max(lebar, lebarTeks(sel[index])), lebarTeks(judul));
    return Math.max(sempit ? 0 : lebarDiminta, terlebar * skala + JARAK_KOLOM);
  });
}

const daftar = (terpilih: Terpilih = []) => [terpilih].flat();

/** How the records spread over one dimension at a time. A tap on a row reports its value. */
export function TabelSebaran({ judul, dimensi, kolom, sel, lebarKolom: lebarDiminta = 42 }: Props) {
  const gaya = gayaTabel(useWarna());
  const sempit = useLayarSempit();
  const skala = useSkalaHuruf();
  const skalaMuat = Math.min(skala, usePembesaranMuat());
  const lebarTabel = useLebarAplikasi();
  const [kunciTab, setKunciTab] = useState(dimensi[0]?.key);
  const [semua, setSemua] = useState(false);
  const [terbuka, setTerbuka] = useState<readonly string[]>([]);

  const kini = dimensi.find(({ key }) => key === kunciTab) ?? dimensi[0];
  if (!kini) return null;
  const bertab = !judul || dimensi.length > 1;
  const terbesar = kini.baris[0]?.nilai[0] ?? 0;
  const tampil = semua ? kini.baris : kini.baris.slice(0, BARIS_AWAL);
  const ukur = (skalaAngka: number) => ukurKolom(kolom, tampil.map(sel), { lebarDiminta, sempit, skala: skalaAngka });
  const lebarAngka = ukur(skala).reduce((jumlah, lebar) => jumlah + lebar, 0);
  // Enlarged figures take half of the table at most, or there is too little room left to read the names.
  const pembesaran = Math.max(skalaMuat, skala * Math.min(1, lebarTabel / 2 / lebarAngka));
  const lebarKolom = ukur(pembesaran);
  // Where one row has an arrow, all labels leave room for it, and so stand below each other.
  const jorok = kini.baris.some(({ anak }) => anak?.length) ? LEBAR_PANAH : spacing.lg;
  const jumlahBaris = (
    <Text variant="keterangan" style={gaya.kanan}>
      {fmtAngka(kini.baris.length)} {kini.label.toLowerCase()}
    </Text>
  );

  const { aktif, onPilih, anakBerinduk, aktifAnak, onPilihAnak } = kini;
  function gambarBaris(baris: BarisSebaran) {
    const nilai = baris.label + (baris.labelKecil ?? '');
    const panah = baris.anak?.length
      ? { buka: terbuka.includes(baris.label), onPress: () => setTerbuka(alihDiDaftar(terbuka, baris.label)) }
      : undefined;
    return (
      <Fragment key={nilai}>
        <BarisTabel
          b={baris}
          sel={sel(baris)}
          lebarKolom={lebarKolom}
          pembesaran={pembesaran}
          jorok={jorok}
          lebarBatang={terbesar > 0 ? ((baris.nilai[0] ?? 0) / terbesar) * 100 : 0}
          panah={panah}
          terpilih={daftar(aktif).includes(nilai)}
          onPress={onPilih ? () => onPilih(nilai) : panah?.onPress}
        />
        {panah?.buka &&
          baris.anak?.map((anak) => {
            const nilaiPilih = anakBerinduk ? nilaiAnak(nilai, anak.label) : anak.label;
            return (
              <BarisTabel
                key={anak.label}
                anak
                b={anak}
                sel={sel(anak)}
                lebarKolom={lebarKolom}
                pembesaran={pembesaran}
                jorok={jorok + spacing.md}
                terpilih={daftar(aktifAnak).includes(nilaiPilih)}
                onPress={onPilihAnak && (() => onPilihAnak(nilaiPilih))}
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

      <View style={[gaya.kepala, { paddingLeft: jorok }]}>
        <Text warna="redup" numberOfLines={1} style={[gaya.judulKolom, gaya.penuh]}>
          {kini.label}
        </Text>
        {kolom.map((nama, index) => (
          <Text
            key={nama}
            warna="redup"
            numberOfLines={1}
            maxFontSizeMultiplier={pembesaran}
            style={[gaya.judulKolom, gaya.sel, { width: lebarKolom[index] }]}
          >
            {nama}
          </Text>
        ))}
      </View>
      {tampil.map((baris) => gambarBaris(baris))}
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

const gayaTabel = buatGaya((palet) =>
  StyleSheet.create({
    penuh: { flex: 1 },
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
    kepala: {
      flexDirection: 'row',
      alignItems: 'center',
      minHeight: 30,
      paddingRight: spacing.lg,
      borderBottomWidth: 1,
      borderBottomColor: palet.garis,
    },
    judulKolom: { fontSize: 11, fontWeight: '600' },
    label: { fontSize: 12.5, fontWeight: '500' },
    sel: { textAlign: 'right' },
  }),
);
