import { StyleSheet, View } from 'react-native';

import { CachedImage } from '@/components/foto/CachedImage';
import { fotoKecil } from '@/shared/foto/foto-kecil';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { gabungTeks } from '@/shared/util/teks';

import {
  angkaUkur,
  LABEL_ALAT,
  LABEL_FOTO_ALAT,
  LABEL_TINGKAT,
  type AlatTier2,
  type PengukuranTier2,
} from '../aturan/ukur';
import { warnaTingkat } from '../warna';

interface FotoUkur {
  url: string;
  alat: AlatTier2;
}

interface PengukuranDetailProps {
  /** At least one. */
  list: readonly PengukuranTier2[];
  /** The photos of all instruments. */
  foto: readonly FotoUkur[];
  /** Is given the photo's place in `foto`. */
  onLihat: (ke: number) => void;
}

const SISI_FOTO = 56;

/** What the instruments read at one point, with their levels and photos. */
export function PengukuranDetail({ list, foto, onLihat }: PengukuranDetailProps) {
  const { garis, garisHalus } = useWarna();
  return (
    <View style={gaya.bagian}>
      <Text variant="keterangan">{gabungTeks(' · ', ['Pengukuran', list[0]?.titikUkur])}</Text>
      <View style={[gaya.kotak, { borderColor: garis }]}>
        {list.map((entri, ke) => (
          <View key={ke} style={[gaya.entri, ke > 0 && { borderTopWidth: 1, borderTopColor: garisHalus }]}>
            <Bacaan entri={entri} />
            <FotoAlat alat={entri.alat} foto={foto} onLihat={onLihat} />
          </View>
        ))}
      </View>
    </View>
  );
}

function Bacaan({ entri }: { entri: PengukuranTier2 }) {
  const { gelap } = useWarna();
  const { alat, tingkat, tingkatManual, tingkatOtomatis, alasanKoreksi } = entri;
  return (
    <>
      <View style={gaya.baris}>
        <Text variant="label" style={gaya.alat}>
          {LABEL_ALAT[alat]}
        </Text>
        <Text variant="label" style={gaya.angka}>
          {angkaUkur(entri)}
        </Text>
        <Text variant="label" style={[gaya.tebal, { color: warnaTingkat(tingkat, gelap) }]}>
          {LABEL_TINGKAT[tingkat]}
        </Text>
      </View>
      {tingkatManual && tingkatManual !== tingkatOtomatis && (
        <Text variant="keterangan" numberOfLines={2}>
          {gabungTeks(' — ', [`Dikoreksi dari ${LABEL_TINGKAT[tingkatOtomatis]}`, alasanKoreksi])}
        </Text>
      )}
    </>
  );
}

function FotoAlat({ alat, foto, onLihat }: Pick<PengukuranDetailProps, 'foto' | 'onLihat'> & { alat: AlatTier2 }) {
  const milikAlat = foto.flatMap((satu, ke) => (satu.alat === alat ? [{ url: satu.url, ke }] : []));
  if (milikAlat.length === 0) return null;
  return (
    <View style={gaya.foto}>
      {milikAlat.map(({ url, ke }, nomor) => (
        <Sentuh
          key={ke}
          aria-label={`${LABEL_FOTO_ALAT[alat]} ${nomor + 1}`}
          onPress={() => onLihat(ke)}
          style={gaya.ubin}
        >
          <CachedImage uri={fotoKecil(url, SISI_FOTO)} style={StyleSheet.absoluteFill} />
        </Sentuh>
      ))}
    </View>
  );
}

const gaya = StyleSheet.create({
  bagian: { gap: spacing.sm },
  kotak: { overflow: 'hidden', borderWidth: 1, borderRadius: radius.lg },
  entri: { gap: spacing.xs, padding: spacing.lg },
  baris: { flexDirection: 'row', alignItems: 'baseline', gap: spacing.md },
  alat: { flex: 1, fontWeight: '600' },
  angka: { fontWeight: '700', fontVariant: ['tabular-nums'] },
  tebal: { fontWeight: '700' },
  foto: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm, marginTop: spacing.xs },
  ubin: { width: SISI_FOTO, height: SISI_FOTO, overflow: 'hidden', borderRadius: radius.md },
});
