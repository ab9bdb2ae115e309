import { StyleSheet, View } from 'react-native';

import { KartuDetail } from '@/components/detail/KartuDetail';
import { useBukaFoto } from '@/components/detail/LayarDetail';
import { LATAR_LABEL_FOTO } from '@/components/detail/warna';
import { CachedImage } from '@/components/foto/CachedImage';
import { EmptyRow } from '@/components/laporan/detail/KartuRincian';
import { FotoQueueBadge } from '@/components/sync/FotoQueueBadge';
import { usePendingFotoMap } from '@/shared/foto-queue/hooks';
import { fotoKecil } from '@/shared/foto/foto-kecil';
import { fotoTampil } from '@/shared/laporan/foto-grup';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, radius, spacing } from '@/shared/ui/token';
import { PUTIH } from '@/shared/ui/warna';

import { alamatFotoTemuan, grupFotoTemuan } from '../../foto';
import type { TemuanRecord } from '../../rekaman';

const LEBAR_UBIN = 200;

/** The photos of the condition and the evidence, two in a row. Those that still wait to be sent are among them. */
export function KartuFotoTemuan({ temuan }: { temuan: TemuanRecord }) {
  const { permukaanMuda } = useWarna();
  const bukaFoto = useBukaFoto();
  const antre = usePendingFotoMap('temuan', temuan.id);
  const grup = grupFotoTemuan(temuan).map(({ label, ...satu }) => {
    const foto = fotoTampil({ label, ...satu }, { id: temuan.id, alamat: alamatFotoTemuan, antre });
    return foto.map(({ penuh }, ke) => ({
      url: penuh,
      label: `${label} #${ke + 1}`,
      ubin: foto.length > 1 ? `${label} ${ke + 1}` : label,
    }));
  });
  const semua = grup.flat();
  return (
    <KartuDetail judul="Foto" keterangan={`${grup[0]!.length} kondisi awal · ${grup[1]!.length} eviden lain`}>
      {semua.length === 0 && <EmptyRow text="Belum ada foto" />}
      <View style={gaya.kisi}>
        {semua.map(({ url, ubin }, ke) => (
          <Sentuh
            key={`${ubin} ${url}`}
            role="img"
            aria-label={`Foto ${ubin}`}
            onPress={() => bukaFoto(semua, ke)}
            style={[gaya.ubin, { backgroundColor: permukaanMuda }]}
          >
            <CachedImage uri={fotoKecil(url, LEBAR_UBIN)} style={StyleSheet.absoluteFill} />
            <Text style={gaya.label}>{ubin}</Text>
          </Sentuh>
        ))}
      </View>
      <FotoQueueBadge laporanId={temuan.id} />
    </KartuDetail>
  );
}

const gaya = StyleSheet.create({
  kisi: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', rowGap: spacing.sm },
  // Stretched by a row that wraps, it would lose its aspect ratio on a phone.
  ubin: { alignSelf: 'flex-start', width: '48.5%', aspectRatio: 0.75, overflow: 'hidden', borderRadius: radius.md },
  label: {
    position: 'absolute',
    top: spacing.sm,
    left: spacing.sm,
    paddingHorizontal: spacing.sm,
    paddingVertical: 1,
    borderRadius: radius.sm,
    fontSize: fontSize.rubric,
    fontWeight: '600',
    color: PUTIH,
    backgroundColor: LATAR_LABEL_FOTO,
  },
});
