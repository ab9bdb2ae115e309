import { StyleSheet, View } from 'react-native';

import { useBukaFoto } from '@/components/detail/LayarDetail';
import { CachedImage } from '@/components/foto/CachedImage';
import { fotoKecil } from '@/shared/foto/foto-kecil';
import { buatGaya } from '@/shared/ui/gaya';
import { useLebarAplikasi } from '@/shared/ui/KolomAplikasi';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, radius, spacing } from '@/shared/ui/token';

import type { UraianEntri } from '../../aturan/riwayat';

/** What the screen's edges, the card and the timeline's rail take of the width. */
const BUKAN_FOTO = 78;
const SEBARIS = 4;

/** The photos of the kinds that an entry changed: kept, new and removed ones. */
export function FotoEntri({ foto, baru, dihapus, tandaiBaru }: UraianEntri) {
  const gaya = gayaFoto(useWarna());
  const bukaFoto = useBukaFoto();
  const lebar = Math.floor((useLebarAplikasi() - BUKAN_FOTO - (SEBARIS - 1) * spacing.md) / SEBARIS);
  const images = foto.map(({ url, jenis, status }) => ({
    url,
    label: `Foto ${jenis}${status === 'dihapus' ? ' (dihapus)' : ''}`,
  }));
  return (
    <View style={gaya.bagian}>
      <View style={gaya.deret}>
        <Text variant="keterangan" warna="sekunderLembut" style={gaya.judul}>
          Foto
        </Text>
        {baru > 0 && <Text variant="keterangan" warna="okTeks" style={gaya.jumlah}>{`${baru} baru`}</Text>}
        {dihapus > 0 && <Text variant="keterangan" warna="bahayaTeks" style={gaya.jumlah}>{`${dihapus} dihapus`}</Text>}
      </View>
      <View style={gaya.deret}>
        {foto.map(({ url, jenis, status }, urutan) => {
          const hilang = status === 'dihapus';
          return (
            <Sentuh
              key={urutan}
              aria-label={`Foto ${jenis}${hilang ? ', dihapus' : ''}`}
              onPress={() => bukaFoto(images, urutan)}
              style={{ width: lebar }}
            >
              <View style={[gaya.ubin, hilang && gaya.pudar]}>
                <CachedImage uri={fotoKecil(url, lebar)} style={StyleSheet.absoluteFill} />
                {tandaiBaru && status === 'baru' && <Text style={gaya.baru}>Baru</Text>}
              </View>
              <Text
                warna={hilang ? 'bahayaTeks' : 'redup'}
                numberOfLines={1}
                style={[gaya.jenis, hilang && gaya.dicoret]}
              >
                {jenis}
              </Text>
            </Sentuh>
          );
        })}
      </View>
    </View>
  );
}

const gayaFoto = buatGaya((palet) =>
  StyleSheet.create({
    bagian: { gap: spacing.sm },
    deret: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
    judul: { fontWeight: '700' },
    jumlah: { fontWeight: '600' },
    ubin: { aspectRatio: 1, overflow: 'hidden', borderRadius: radius.md, backgroundColor: palet.garisHalus },
    pudar: { opacity: 0.4 },
    baru: {
      position: 'absolute',
      left: spacing.xs,
      bottom: spacing.xs,
      paddingHorizontal: spacing.xs,
      borderRadius: radius.sm,
      fontSize: fontSize.badge,
      fontWeight: '800',
      color: palet.teksDiAksen,
      backgroundColor: palet.okIsi,
    },
    jenis: { marginTop: 2, fontSize: fontSize.tiny, fontWeight: '600' },
    dicoret: { textDecorationLine: 'line-through' },
  }),
);
