/*
 * Provides the compact lists of the book: a row, a titled card of rows, and the heading over a
 * card. DaftarPadat builds on the other two, and hands its records on to BarisPadat without their
 * key. A row can also stand alone in another list.
 */
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { StyleSheet, View } from 'react-native';

import { KartuDasbor } from '@/components/dasbor/KartuDashboard';
import { buatGaya } from '@/shared/ui/gaya';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing, TARGET_SENTUH } from '@/shared/ui/token';

/** A row of a compact list. What is empty takes no room. */
export interface IsiBarisPadat {
  /**
   * Serves as the React key, so it must be unique within a list.
   */
  key: string;
  judul: string;
  keterangan?: string;
  kanan?: string;
  kananBawah?: string;
  /**
   * Makes the row pressable and gives it the chevron.
   */
  onPress?: () => void;
}

export function BarisPadat({ judul, keterangan, kanan, kananBawah, onPress }: Omit<IsiBarisPadat, 'key'>) {
  const { kontrol } = useWarna();
  // Built once and put into either wrapper below, so rows with and without a handler share one
  // layout.
  const isi = (
    <>
      <View style={gaya.isi}>
        <Text variant="label" numberOfLines={1} style={gaya.judul}>
          {judul}
        </Text>
        {keterangan ? (
          <Text variant="keterangan" warna="sekunderLembut" numberOfLines={2}>
            {keterangan}
          </Text>
        ) : null}
      </View>
      <View style={gaya.kanan}>
        {kanan ? (
          <Text variant="label" style={gaya.judul}>
            {kanan}
          </Text>
        ) : null}
        {kananBawah ? (
          <Text variant="keterangan" style={gaya.angka}>
            {kananBawah}
          </Text>
        ) : null}
      </View>
      {onPress && <ChevronRight size={16} color={kontrol} />}
    </>
  );
  if (!onPress) return <View style={gaya.baris}>{isi}</View>;
  // The handler is called without the press event, so a function with optional parameters can't
  // take the event for one of them.
  return (
    <Sentuh onPress={() => onPress()} style={gaya.baris}>
      {isi}
    </Sentuh>
  );
}

interface DaftarPadatProps {
  judul: string;
  keterangan: string;
  baris: readonly IsiBarisPadat[];
  /** Stands in for the rows when there are none. */
  kosong: string;
}

/** A titled box of rows, one for each record. */
export function DaftarPadat({ judul, keterangan, baris, kosong }: DaftarPadatProps) {
  // Goes on the wrapper of every row but the last: of three rows, the first two get a line. The
  // row itself needn't know its place.
  const garis = gayaGaris(useWarna());
  return (
    <View style={gaya.daftar}>
      <JudulKartu judul={judul} keterangan={keterangan} />
      <KartuDasbor style={gaya.kotak}>
        {baris.length === 0 ? (
          <Text variant="keterangan" style={gaya.kosong}>
            {kosong}
          </Text>
        ) : (
          baris.map(({ key, ...satu }, ke) => (
            <View key={key} style={ke < baris.length - 1 && garis}>
              <BarisPadat {...satu} />
            </View>
          ))
        )}
      </KartuDasbor>
    </View>
  );
}

/** The heading over a card, with a note at the right. */
export function JudulKartu({ judul, keterangan }: { judul: string; keterangan?: string }) {
  // The title keeps its own width, and the note fills the rest and is cut to one line.
  return (
    <View style={gaya.kepala}>
      <Text variant="label" role="heading" warna="sekunderLembut" style={gaya.judul}>
        {judul}
      </Text>
      <Text variant="keterangan" numberOfLines={1} style={gaya.catatan}>
        {keterangan}
      </Text>
    </View>
  );
}

/**
 * The card's gap and padding are set to 0 so that the lines between rows run from edge to edge;
 * the rows bring their own padding. Tabular figures have equal widths, so the digits of rows below
 * each other line up.
 */
const gaya = StyleSheet.create({
  baris: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    minHeight: TARGET_SENTUH,
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.sm,
  },
  isi: { flex: 1 },
  judul: { fontWeight: '700', fontVariant: ['tabular-nums'] },
  kanan: { alignItems: 'flex-end' },
  angka: { fontVariant: ['tabular-nums'] },
  daftar: { gap: spacing.sm },
  kotak: { gap: 0, padding: 0 },
  kosong: { padding: spacing.lg },
  kepala: { flexDirection: 'row', alignItems: 'baseline', gap: spacing.md, paddingHorizontal: spacing.xs },
  catatan: { flex: 1, textAlign: 'right' },
});

const gayaGaris = buatGaya((palet) => ({ borderBottomWidth: 1, borderBottomColor: palet.garisHalus }));
