import { StyleSheet, View } from 'react-native';

import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { toProperCase } from '@/shared/util/teks';

import type { KelompokSegmen } from '../../aturan/kelompok';
import { teksKms, type PanjangSegmen } from '../../aturan/panjang';
import { tempatHasil } from '../../aturan/teks-hasil';

interface KepalaSegmenProps {
  k: KelompokSegmen;
  pertama: boolean;
  panjang?: PanjangSegmen | null;
}

/** The band above the results of one segment. */
export function KepalaSegmen({ k, pertama, panjang }: KepalaSegmenProps) {
  const { slate, garisKartu, bahaya, ok } = useWarna();
  const tempat = tempatHasil(toProperCase(k.penyulang), k.zona);
  return (
    <View
      style={[
        gaya.kepala,
        { backgroundColor: slate[50] },
        !pertama && { borderTopWidth: 1, borderTopColor: garisKartu },
      ]}
    >
      <View style={[gaya.titik, { backgroundColor: k.adaTemuan ? bahaya : ok }]} />
      <Text variant="label" numberOfLines={1} style={gaya.nama}>
        {k.segmen || '(tanpa segmen)'}
        {tempat ? <Text variant="keterangan" style={gaya.biasa}>{`  ${tempat}`}</Text> : null}
      </Text>
      {!k.segmenTerdaftar && <Text variant="keterangan">belum digambar</Text>}
      {panjang ? (
        <Text variant="keterangan" style={gaya.angka}>
          {`${teksKms(panjang.disusuri)}/${teksKms(panjang.penuh)} kms`}
        </Text>
      ) : null}
    </View>
  );
}

const gaya = StyleSheet.create({
  kepala: {
    minHeight: 36,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingVertical: spacing.sm,
    paddingHorizontal: spacing.lg,
  },
  titik: { width: 6, height: 6, borderRadius: radius.full },
  nama: { flex: 1, fontWeight: '700' },
  biasa: { fontWeight: '400' },
  angka: { fontVariant: ['tabular-nums'] },
});
