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
  const gaya = gayaMaterial(useWarna());
  return (
    <KartuDetail judul="Material" keterangan={teksHitungan(materials.length, 'baris')}>
      <View style={gaya.daftar}>
        {materials.length === 0 && <EmptyRow text="Tidak ada material yang digunakan." />}
        {materials.map((satu, ke) => {
          const jumlah = teksJumlah(satu);
          return (
            <View key={ke} style={gaya.baris}>
              <Lencana label={String(ke + 1)} nada="aksen" style={gaya.nomor} />
              <View style={gaya.nama}>
                <Text variant="label" numberOfLines={1}>
                  {satu.item ?? '—'}
                </Text>
                {satu.kategori ? (
                  <Text variant="keterangan" numberOfLines={1}>
                    {satu.kategori}
                  </Text>
                ) : null}
              </View>
              {jumlah ? <Lencana label={jumlah} nada="aksen" /> : null}
            </View>
          );
        })}
      </View>
    </KartuDetail>
  );
}

const gayaMaterial = buatGaya((palet) =>
  StyleSheet.create({
    daftar: { gap: spacing.sm },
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
