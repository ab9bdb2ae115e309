import type { PropsWithChildren, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { Kartu } from '@/shared/ui/Kartu';
import { teksBerwarnaTema } from '@/shared/ui/kontras';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

interface KartuDetailProps extends PropsWithChildren {
  judul?: string;
  /** A short text at the right of the title, such as a count. Where the title leaves too little room, it stands below. */
  keterangan?: string;
  kanan?: ReactNode;
}

/** One subject of a detail screen. Without a title it has no title row at all. */
export function KartuDetail({ judul, keterangan, kanan, children }: KartuDetailProps) {
  return (
    <Kartu style={[gaya.kartu, { borderColor: useWarna().garisHalus }]}>
      {judul ? (
        <View style={gaya.kepala}>
          <View style={gaya.nama}>
            <Text variant="subjudul" role="heading" style={gaya.judul}>
              {judul}
            </Text>
            {!!keterangan && (
              <Text variant="keterangan" numberOfLines={1} style={gaya.keterangan}>
                {keterangan}
              </Text>
            )}
          </View>
          {kanan}
        </View>
      ) : null}
      {children}
    </Kartu>
  );
}

export function GarisDetail() {
  return <View style={{ height: 1, backgroundColor: useWarna().garisHalus }} />;
}

/** Two columns of `Sel`. */
export function KisiData({ children }: PropsWithChildren) {
  return <View style={gaya.kisi}>{children}</View>;
}

/** Keeps a last word of one or two signs, as in "Tier 1", from standing alone in the second line. */
const tanpaSisaKata = (nilai: string | number | null | undefined) => String(nilai).replace(/ (\S{1,2})$/, '\u00A0$1');

interface SelDataProps {
  label: string;
  nilai?: string | number | null;
  /** Takes the whole width, and as many lines as it needs. */
  penuh?: boolean;
}

interface SelProps extends SelDataProps {
  /** A small line under the value. */
  sub?: string;
  /** The colours of the value and of the line under it. They may come from outside the palette. */
  warna?: string;
  warnaSub?: string;
  sembunyiKosong?: boolean;
}

/** A label with its value. Without a value it shows a dash, or takes no room with `sembunyiKosong`. 0 is a value. */
export function Sel({ label, nilai, penuh = false, sub, warna, warnaSub, sembunyiKosong = false }: SelProps) {
  const { gelap, teks, redup } = useWarna();
  const tampil = (nilai ?? '') === '' ? '—' : nilai;
  const kosong = tampil === '—';
  if (sembunyiKosong && nilai !== tampil) return null;
  const color = kosong ? redup : warna ? teksBerwarnaTema(warna, gelap) : teks;
  return (
    <View style={penuh ? gaya.selPenuh : gaya.sel}>
      <Text variant="keterangan" numberOfLines={1} mengecil>
        {label}
      </Text>
      <Text variant="isi" selectable numberOfLines={penuh ? undefined : 2} style={[!kosong && gaya.nilai, { color }]}>
        {tanpaSisaKata(tampil)}
      </Text>
      {!kosong && sub ? (
        <Text variant="keterangan" numberOfLines={2} style={warnaSub && { color: teksBerwarnaTema(warnaSub, gelap) }}>
          {sub}
        </Text>
      ) : null}
    </View>
  );
}

/** A `Sel` that takes no room without a value. */
export function SelData(sel: SelDataProps) {
  return <Sel {...sel} sembunyiKosong />;
}

const gaya = StyleSheet.create({
  kartu: { gap: spacing.lg, padding: 14 },
  kepala: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  nama: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: spacing.md },
  judul: { flexShrink: 1 },
  keterangan: { flexGrow: 1, flexShrink: 1, textAlign: 'right' },
  kisi: { flexDirection: 'row', flexWrap: 'wrap', rowGap: spacing.md },
  sel: { width: '50%', paddingRight: spacing.md },
  selPenuh: { width: '100%' },
  nilai: { fontWeight: '600', fontVariant: ['tabular-nums'] },
});
