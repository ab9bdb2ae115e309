import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import { useBukaFoto } from '@/components/detail/LayarDetail';
import { LATAR_ANTRE, LATAR_LABEL_FOTO } from '@/components/detail/warna';
import { CachedImage } from '@/components/foto/CachedImage';
import { JENIS_FOTO } from '@/features/gardu/foto';
import { fotoKecil } from '@/shared/foto/foto-kecil';
import { Lencana } from '@/shared/ui/Chip';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { PUTIH } from '@/shared/ui/warna';

import { alamatFotoPengajuan } from '../api';
import type { ModePengajuan } from '../aturan/model';
import { useFotoBelumSampai } from '../data';
import type { AsetGarduRequest } from '../rekaman';

const LEBAR_UBIN = 140;

/** The photos of a request, kind by kind. A tap opens them all in the lightbox of the screen. */
export function EvidenGrid({ mode, pengajuan }: { mode: ModePengajuan; pengajuan: AsetGarduRequest }) {
  const { garis } = useWarna();
  const buka = useBukaFoto();
  const belumSampai = useFotoBelumSampai(mode, pengajuan);
  const foto = useMemo(() => {
    const alamat = alamatFotoPengajuan(mode, pengajuan.id, pengajuan.updatedAt);
    return JENIS_FOTO.flatMap((jenis) => {
      const urls = pengajuan.eviden.find((satu) => satu.jenis === jenis)?.fotoUrls ?? [];
      return [
        ...urls.map((url, ke) => ({ jenis, url: alamat(url, jenis, ke), label: jenis, antre: false })),
        ...(belumSampai?.[jenis] ?? []).map(({ uri }) => {
          return { jenis, url: uri, label: `${jenis} · belum terunggah`, antre: true };
        }),
      ];
    });
  }, [mode, pengajuan, belumSampai]);

  if (foto.length === 0) {
    return (
      <View style={[gaya.kosong, { borderColor: garis }]}>
        <Text variant="keterangan">Belum ada foto eviden</Text>
      </View>
    );
  }
  return (
    <View style={gaya.kisi}>
      {foto.map(({ jenis, url, label, antre }, ke) => (
        <Sentuh key={url} aria-label={`Foto ${label}, lihat`} onPress={() => buka(foto, ke)} style={gaya.ubin}>
          <CachedImage uri={fotoKecil(url, LEBAR_UBIN)} style={gaya.gambar} />
          <View style={gaya.label}>
            <Text variant="keterangan" numberOfLines={1} mengecil style={gaya.teks}>
              {jenis}
            </Text>
          </View>
          {antre && (
            <Lencana label={pengajuan.status === 'CLOSED' ? 'Tidak ikut' : 'Antre'} warna={PUTIH} style={gaya.antre} />
          )}
        </Sentuh>
      ))}
    </View>
  );
}

const gaya = StyleSheet.create({
  kosong: {
    alignItems: 'center',
    padding: spacing.xl,
    borderWidth: 1,
    borderStyle: 'dashed',
    borderRadius: radius.md,
  },
  kisi: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
  // Stretched by a row that wraps, it would lose its aspect ratio on a phone.
  ubin: { alignSelf: 'flex-start', width: '32%', aspectRatio: 3 / 4, overflow: 'hidden', borderRadius: radius.md },
  gambar: { width: '100%', height: '100%' },
  label: {
    position: 'absolute',
    top: 4,
    left: 4,
    maxWidth: '90%',
    paddingHorizontal: 6,
    paddingVertical: 1,
    borderRadius: radius.sm,
    backgroundColor: LATAR_LABEL_FOTO,
  },
  teks: { color: PUTIH },
  antre: { position: 'absolute', bottom: 4, left: 4, backgroundColor: LATAR_ANTRE },
});
