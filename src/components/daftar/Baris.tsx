import LayoutGrid from 'lucide-react-native/icons/layout-grid';
import List from 'lucide-react-native/icons/list';
import { useSyncExternalStore, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { appState } from '@/platform/app-state';
import { judulHari, type Seksi } from '@/shared/dashboard/seksi';
import type { ModeDaftar } from '@/shared/dashboard/use-mode';
import { buatGaya } from '@/shared/ui/gaya';
import { teksBerwarnaTema } from '@/shared/ui/kontras';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text, type TextProps } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { TombolIkon } from '@/shared/ui/Tombol';
import { fmtAngka } from '@/shared/util/angka';

import { RADIUS_KARTU, TEPI } from './ukuran';

interface KepalaProps {
  label: string;
  sub?: string;
  jumlah: number;
  satuan?: string;
}

/** The header of a group of rows. It has the screen's colour, and so covers the rows that scroll under it. */
export function KepalaTanggal({ label, sub, jumlah, satuan = 'laporan' }: KepalaProps) {
  const gaya = gayaBaris(useWarna());
  return (
    <View role="heading" style={gaya.kepala}>
      <Text variant="label" numberOfLines={1} mengecil style={gaya.labelKepala}>
        {label}
      </Text>
      {sub ? (
        <Text variant="keterangan" warna="sekunderLembut" style={gaya.utuh}>
          {sub}
        </Text>
      ) : null}
      <Text variant="keterangan" style={[gaya.utuh, gaya.jumlah]}>
        {fmtAngka(jumlah)} {satuan}
      </Text>
    </View>
  );
}

const awalHariIni = () => new Date().setHours(0, 0, 0, 0);

/**
 * The header of a section that `groupByTanggal` made. It reads the day again when the app returns to the front: without a
 * signal nothing else draws a list anew that was left open overnight.
 */
export function KepalaHari({ seksi, satuan }: { seksi: Seksi<unknown>; satuan?: string }) {
  const hariIni = useSyncExternalStore(appState.subscribe, awalHariIni);
  return <KepalaTanggal {...judulHari(seksi.title, hariIni)} jumlah={seksi.data.length} satuan={satuan} />;
}

/** Joins the rows of a group into one card. */
export function BungkusBaris(props: { pertama: boolean; terakhir: boolean; children: ReactNode }) {
  const gaya = gayaBaris(useWarna());
  return (
    <View style={[gaya.bungkus, props.pertama && gaya.pertama, props.terakhir ? gaya.terakhir : gaya.bergaris]}>
      {props.children}
    </View>
  );
}

/** A row that can be tapped: a photo at the left, and beside it the children, each a `LajurBaris` or a text. */
export function KerangkaBaris(props: { foto?: ReactNode; label?: string; onPress: () => void; children: ReactNode }) {
  const gaya = gayaBaris(useWarna());
  return (
    <Sentuh aria-label={props.label} onPress={props.onPress} style={gaya.baris}>
      {props.foto}
      <View style={gaya.isi}>{props.children}</View>
    </Sentuh>
  );
}

/** One line of a row. The children take the free width and are cut short; `kanan` keeps its own. */
export function LajurBaris({ children, kanan }: { children: ReactNode; kanan?: ReactNode }) {
  const gaya = gayaBaris(useWarna());
  return (
    <View style={gaya.lajur}>
      <View style={gaya.isi}>{children}</View>
      {kanan}
    </View>
  );
}

/** A row's title. `lanjutan`, such as an address, follows it in a lighter type and is cut short first. */
export function JudulBaris(props: { children: string; lanjutan?: string | null; warna?: TextProps['warna'] }) {
  const { children, lanjutan, warna = 'teks' } = props;
  const gaya = gayaBaris(useWarna());
  return (
    <Text warna={warna} numberOfLines={1} style={gaya.judul}>
      {children}
      {lanjutan ? <Text style={gaya.lanjutan}>{`  ${lanjutan}`}</Text> : null}
    </Text>
  );
}

/** What a row is about, under its title. */
export function TeksBaris({ children, baris = 1 }: { children: ReactNode; baris?: number }) {
  return (
    <Text warna="sekunder" numberOfLines={baris} style={gayaBaris(useWarna()).teks}>
      {children}
    </Text>
  );
}

/** A row's lesser facts: a time, a name. */
export function TeksKecil({ children }: { children: ReactNode }) {
  return (
    <Text warna="redup" numberOfLines={1} style={gayaBaris(useWarna()).kecil}>
      {children}
    </Text>
  );
}

/** A status in its colour, made readable on the theme's surface. */
export function TeksStatus({ label, warna }: { label: string; warna: string }) {
  const palet = useWarna();
  return (
    <Text numberOfLines={1} style={[gayaBaris(palet).status, { color: teksBerwarnaTema(warna, palet.gelap) }]}>
      {label}
    </Text>
  );
}

/** Shows the mode that a tap leads to. */
export function TombolModeDaftar({ mode, onChange }: { mode: ModeDaftar; onChange: (mode: ModeDaftar) => void }) {
  const keGrid = mode === 'list';
  return (
    <TombolIkon
      Icon={keGrid ? LayoutGrid : List}
      label={keGrid ? 'Ganti ke tampilan grid' : 'Ganti ke tampilan daftar'}
      rupa="garis"
      sisi={36}
      ukuranIkon={16}
      style={gayaBaris(useWarna()).tombolMode}
      onPress={() => onChange(keGrid ? 'grid' : 'list')}
    />
  );
}

const gayaBaris = buatGaya((palet) =>
  StyleSheet.create({
    kepala: {
      flexDirection: 'row',
      alignItems: 'baseline',
      gap: spacing.md,
      paddingHorizontal: TEPI + spacing.xs,
      paddingTop: spacing.lg,
      paddingBottom: spacing.sm,
      backgroundColor: palet.kanvas,
    },
    labelKepala: { flexShrink: 1, fontWeight: '700' },
    // On a narrow phone the date is cut short, not these.
    utuh: { flexShrink: 0 },
    jumlah: { marginLeft: 'auto', fontVariant: ['tabular-nums'] },
    bungkus: { marginHorizontal: TEPI, backgroundColor: palet.permukaan },
    pertama: { borderTopLeftRadius: RADIUS_KARTU, borderTopRightRadius: RADIUS_KARTU },
    terakhir: { borderBottomLeftRadius: RADIUS_KARTU, borderBottomRightRadius: RADIUS_KARTU },
    bergaris: { borderBottomWidth: 1, borderBottomColor: palet.garisHalus },
    baris: { flexDirection: 'row', alignItems: 'center', gap: 10, paddingHorizontal: spacing.lg, paddingVertical: 10 },
    isi: { flex: 1, gap: 1 },
    lajur: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
    judul: { fontSize: 14, lineHeight: 19, fontWeight: '700' },
    lanjutan: { fontSize: 12, fontWeight: '400', color: palet.sekunderLembut },
    teks: { fontSize: 13, lineHeight: 18 },
    kecil: { fontSize: 11.5, lineHeight: 16, fontVariant: ['tabular-nums'] },
    status: { fontSize: 12, lineHeight: 17, fontWeight: '600' },
    tombolMode: { borderColor: palet.garis, backgroundColor: palet.permukaan },
  }),
);
