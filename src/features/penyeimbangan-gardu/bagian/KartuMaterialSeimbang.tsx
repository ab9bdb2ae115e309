import { StyleSheet, View } from 'react-native';

import { KartuDetail } from '@/components/detail/KartuDetail';
import { EmptyRow, teksHitungan, teksJumlah } from '@/components/laporan/detail/KartuRincian';
import type { PenyeimbanganGarduMaterial } from '@/shared/schemas/penyeimbangan-gardu';
import { Lencana } from '@/shared/ui/Chip';
import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';

/** The materials that were used, each with its category and its amount. */
export function KartuMaterialSeimbang({ materials = [] }: { materials?: readonly PenyeimbanganGarduMaterial[] }) {
  return (
    <KartuDetail judul="Material" keterangan={teksHitungan(materials.length, 'baris')}>
      <View style={gaya.daftar}>
        {materials.length === 0 && <EmptyRow text="Tidak ada material yang digunakan." />}
        {materials.map((satu, ke) => (
          <ReadOnlySummaryRow
            key={ke}
            index={ke + 1}
            primary={satu.item ?? '—'}
            secondary={satu.kategori}
            qty={teksJumlah(satu)}
          />
        ))}
      </View>
    </KartuDetail>
  );
}

interface ReadOnlySummaryRowProps {
  index: number;
  primary: string;
  secondary?: string | null;
  qty?: string;
}

function ReadOnlySummaryRow({ index, primary, secondary, qty }: ReadOnlySummaryRowProps) {
  const gayaBaris = gayaMaterial(useWarna());
  return (
    <View style={gayaBaris.baris}>
      <Lencana label={String(index)} nada="aksen" style={gayaBaris.nomor} />
      <View style={gayaBaris.nama}>
        <Text variant="label" numberOfLines={1}>
          {primary}
        </Text>
        {secondary ? (
          <Text variant="keterangan" numberOfLines={1}>
            {secondary}
          </Text>
        ) : null}
      </View>
      {qty ? <Lencana label={qty} nada="aksen" /> : null}
    </View>
  );
}

const gaya = StyleSheet.create({ daftar: { gap: spacing.sm } });

const gayaMaterial = buatGaya((palet) =>
  StyleSheet.create({
    baris: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      padding: spacing.md,
      borderWidth: 1,
      borderColor: palet.garisHalus,
      borderRadius: radius.lg,
      backgroundColor: palet.permukaanMuda,
    },
    nomor: { borderRadius: radius.md },
    nama: { flex: 1 },
  }),
);
