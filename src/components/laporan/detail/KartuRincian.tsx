import { StyleSheet, View } from 'react-native';

import { KartuDetail } from '@/components/detail/KartuDetail';
import { namaPekerjaan, perTindakan, type Pekerjaan } from '@/shared/laporan/rincian';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { gabungTeks } from '@/shared/util/teks';

/** From the edge to the text of a `CompactLine`. */
export const LEKUK_BARIS = 28;

interface Berjumlah {
  item?: string | null;
  jumlah?: number | null;
  satuan?: string | null;
}

export const teksJumlah = ({ jumlah, satuan }: Berjumlah) =>
  typeof jumlah === 'number' ? gabungTeks(' ', [String(jumlah), satuan]) : undefined;

/** "3 foto", for the right end of a card's title. Nothing for none. */
export const teksHitungan = (banyak: number, benda: string) => (banyak > 0 ? `${banyak} ${benda}` : undefined);

/** One numbered line of a card, with its amount at the end. */
export function CompactLine({ no, text, qty }: { no: number; text: string; qty?: string }) {
  return (
    <View style={gaya.baris}>
      <Text variant="keterangan" style={gaya.nomor}>{`${no}.`}</Text>
      <Text variant="isi" style={gaya.teks}>
        {text}
      </Text>
      {qty ? (
        <Text variant="isi" style={gaya.jumlah}>
          {qty}
        </Text>
      ) : null}
    </View>
  );
}

export function EmptyRow({ text }: { text: string }) {
  return (
    <Text variant="keterangan" style={gaya.kosong}>
      {text}
    </Text>
  );
}

/** The work items by action, numbered straight through the groups. */
export function RincianPekerjaan({ items = [] }: { items?: readonly (Pekerjaan & Berjumlah)[] }) {
  const kelompok = perTindakan(items);
  const urut = kelompok.flatMap(({ baris }) => baris);
  return (
    <KartuDetail judul="Items pekerjaan" keterangan={teksHitungan(items.length, 'pekerjaan')}>
      {items.length === 0 && <EmptyRow text="Belum ada items pekerjaan" />}
      {kelompok.map(({ label, baris }, ke) => (
        <View key={ke} style={gaya.daftar}>
          <Text variant="label" warna="sekunder">{`${label} · ${baris.length}`}</Text>
          {baris.map((satu, nomor) => (
            <CompactLine key={nomor} no={urut.indexOf(satu) + 1} text={namaPekerjaan(satu)} qty={teksJumlah(satu)} />
          ))}
        </View>
      ))}
    </KartuDetail>
  );
}

export function RincianMaterial({ materials = [] }: { materials?: readonly Berjumlah[] }) {
  return (
    <KartuDetail judul="Material" keterangan={teksHitungan(materials.length, 'material')}>
      <View style={gaya.daftar}>
        {materials.length === 0 && <EmptyRow text="Belum ada material" />}
        {materials.map((satu, ke) => (
          <CompactLine key={ke} no={ke + 1} text={satu.item?.trim() || '—'} qty={teksJumlah(satu)} />
        ))}
      </View>
    </KartuDetail>
  );
}

const gaya = StyleSheet.create({
  daftar: { gap: spacing.sm },
  baris: { flexDirection: 'row', alignItems: 'baseline', gap: spacing.md },
  nomor: { width: LEKUK_BARIS - spacing.md, textAlign: 'right', fontVariant: ['tabular-nums'] },
  teks: { flex: 1 },
  jumlah: { fontWeight: '700', fontVariant: ['tabular-nums'] },
  kosong: { alignSelf: 'stretch', paddingVertical: spacing.xs, textAlign: 'center' },
});
