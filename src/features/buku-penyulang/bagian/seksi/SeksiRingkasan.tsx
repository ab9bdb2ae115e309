/*
 * Lists the highlights as numbered sentences and puts a grid of key figures below them. The
 * highlights arrive finished from the caller, while the tiles are worked out here from the book by
 * susunUbin. A highlight may point to a section; tapping it hands that key to the caller, which
 * does the scrolling.
 */
import { StyleSheet, View } from 'react-native';

import { KartuDasbor } from '@/components/dasbor/KartuDashboard';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, spacing } from '@/shared/ui/token';

import type { KunciBagian } from '../../bagian-buku';
import type { BukuPenyulang } from '../../rekaman';
import type { Sorotan } from '../../sorotan';
import { susunUbin, type Ubin } from '../../ubin';
import { JudulKartu } from '../Padat';

interface SeksiRingkasanProps {
  buku: BukuPenyulang;
  sorotan: readonly Sorotan[];
  /** Scrolls to a section. */
  onKe: (key: KunciBagian) => void;
  /**
   * Whether a section can be scrolled to. A highlight whose section fails this is drawn as plain
   * text, so it doesn't look like a link that leads nowhere.
   */
  bisaKe: (key: KunciBagian) => boolean;
}

/** What stands out, and the key figures. */
export function SeksiRingkasan({ buku, sorotan, onKe, bisaKe }: SeksiRingkasanProps) {
  // The bold words double as the React key, so two highlights in one list must not share them. The
  // numbers follow the order of the list, which isn't sorted here.
  return (
    <>
      <KartuDasbor>
        <JudulKartu judul="Yang menonjol" keterangan="dihitung dari angka buku ini" />
        {sorotan.length === 0 && <Text variant="keterangan">Belum ada data yang bisa diringkas pada periode ini.</Text>}
        {sorotan.map(({ ke, ...satu }, urutan) => (
          <Butir
            key={satu.tebal}
            nomor={urutan + 1}
            {...satu}
            onPress={ke && bisaKe(ke) ? () => onKe(ke) : undefined}
          />
        ))}
      </KartuDasbor>
      <KisiUbin buku={buku} />
    </>
  );
}

/**
 * Whether onPress is there decides the role, the colour of the bold words and the height of the
 * row.
 */
interface ButirProps extends Pick<Sorotan, 'tebal' | 'sisa'> {
  nomor: number;
  onPress?: () => void;
}

/** The bold words look like the link, but a gloved finger may hit any part of the sentence. */
function Butir({ nomor, tebal, sisa, onPress }: ButirProps) {
  // Built once, because the plain row and the link wrap the same content.
  const isi = (
    <>
      <Text variant="keterangan" style={gaya.nomor}>
        {nomor}.
      </Text>
      <Text variant="label" warna="sekunder" style={gaya.kalimat}>
        <Text warna={onPress ? 'aksen' : 'teks'} style={gaya.tebal}>
          {tebal}
        </Text>{' '}
        {sisa}
      </Text>
    </>
  );
  // The link style comes second in its array and so wins: it raises the minimum height from 19 to
  // 44 to make room for a finger.
  if (!onPress) return <View style={gaya.butir}>{isi}</View>;
  return (
    <Sentuh role="link" onPress={onPress} style={[gaya.butir, gaya.tautan]}>
      {isi}
    </Sentuh>
  );
}

/**
 * The label is the key of a tile, so susunUbin must not give two tiles the same one.
 */
function KisiUbin({ buku }: Pick<SeksiRingkasanProps, 'buku'>) {
  return (
    <View style={gaya.kisi}>
      {susunUbin(buku).map((ubin) => (
        <UbinBuku key={ubin.label} {...ubin} />
      ))}
    </View>
  );
}

/**
 * A tile that asks for attention changes only the colour of its figure. Long texts are cut, the
 * label and the figure after one line and the explanation after two, so the tiles stay close in
 * height.
 */
function UbinBuku({ label, nilai, sub, waspada = false }: Ubin) {
  const { kuning, teks } = useWarna();
  return (
    <KartuDasbor style={gaya.ubin}>
      <Text variant="keterangan" numberOfLines={1}>
        {label}
      </Text>
      <Text numberOfLines={1} style={[gaya.nilai, { color: waspada ? kuning[600] : teks }]}>
        {nilai}
      </Text>
      <Text variant="keterangan" warna="sekunder" numberOfLines={2}>
        {sub}
      </Text>
    </KartuDasbor>
  );
}

/**
 * A tile starts at 45% of the width: two fit in a row with the gap between them, a third doesn't.
 * Growing fills the rest, so a last tile without a neighbour takes the full width. The number and
 * the sentence share a line height of 19, which keeps the number level with the first line.
 */
const gaya = StyleSheet.create({
  butir: { flexDirection: 'row', gap: spacing.sm, minHeight: 19, paddingHorizontal: spacing.xs },
  tautan: { minHeight: 44, paddingVertical: spacing.sm },
  nomor: { width: 18, lineHeight: 19 },
  kalimat: { flex: 1, lineHeight: 19, fontWeight: '400' },
  tebal: { fontWeight: '700' },
  kisi: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
  ubin: { flexBasis: '45%', flexGrow: 1, gap: 0 },
  nilai: { fontSize: fontSize.xl, lineHeight: 28, fontWeight: '800', fontVariant: ['tabular-nums'] },
});
