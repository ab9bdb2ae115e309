import { useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Image } from '@/platform/image';
import { isTrustedApiUrl } from '@/shared/api/trusted-host';
import { log } from '@/shared/monitoring/log';
import { TANPA_MENUNGGU } from '@/shared/network/net';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { PUTIH } from '@/shared/ui/warna';

import { fotoLokal } from './foto';
import { LEBAR_KARTU } from './KartuPopup';
import { SentuhPopup } from './SentuhPopup';
import { LATAR_LABEL_FOTO, warnaKartu } from './warna';

const TINGGI_MAKS = 160;
/** A lower photo would show nothing, and leaves its room to the buttons. */
const TINGGI_MIN = 60;

interface Props {
  url: string;
  /** Headers with the session, which only go to the company's own servers. */
  headers?: Readonly<Record<string, string>>;
  badge?: string | null;
  /** How much lower than usual the photo must be. */
  kurangi?: number;
  onTap: () => void;
}

function namaHost(url: string): string {
  try {
    return new URL(url).host;
  } catch {
    return '(bukan url)';
  }
}

/** A photo above the title. It shows once it has loaded, and goes when it can't be. For another address, mount it anew. */
export function FotoPopup({ url, headers, badge, kurangi = 0, onTap }: Props) {
  const warna = warnaKartu(useWarna());
  const [tinggiPenuh, setTinggiPenuh] = useState<number | null>(null);
  const [hilang, setHilang] = useState(false);
  const dipercaya = isTrustedApiUrl(url);
  useEffect(() => {
    if (!dipercaya) log.warn('[OSMMap] foto ke host tak dikenal ditolak', { host: namaHost(url) });
  }, [dipercaya, url]);
  const { data: salinan } = useQuery({
    ...TANPA_MENUNGGU,
    queryKey: ['foto-lokal', url],
    queryFn: () => fotoLokal(url),
    enabled: dipercaya,
    gcTime: 0,
  });

  // For good: without the photo there is room for a part of it, which would bring it back, and so on.
  if (!hilang && tinggiPenuh !== null && tinggiPenuh - kurangi < Math.min(tinggiPenuh, TINGGI_MIN)) setHilang(true);
  if (salinan === undefined || hilang) return null;
  const sumber = salinan ? { uri: salinan } : { uri: url, headers };
  const dimuat = tinggiPenuh !== null;
  const tinggi = dimuat ? tinggiPenuh - kurangi : undefined;
  return (
    <SentuhPopup
      accessibilityRole="imagebutton"
      aria-label="Buka foto"
      onPress={onTap}
      style={[gaya.foto, dimuat && { height: tinggi, backgroundColor: warna.fotoLatar }]}
    >
      <Image
        {...sumber}
        contentFit="contain"
        // Has its room from the beginning, since a phone loads no more pixels than it can show.
        style={[gaya.gambar, dimuat ? { height: tinggi } : gaya.tersembunyi]}
        onLoad={({ source: { width, height } }) => {
          const rasio = width > 0 && height > 0 ? width / height : 4 / 3;
          setTinggiPenuh(Math.min(TINGGI_MAKS, LEBAR_KARTU / rasio));
        }}
        onError={() => setHilang(true)}
      />
      {!!badge && dimuat && (
        <View style={gaya.badge}>
          <Text style={gaya.teksBadge}>{badge}</Text>
        </View>
      )}
    </SentuhPopup>
  );
}

const gaya = StyleSheet.create({
  foto: { height: 1, overflow: 'hidden' },
  gambar: { width: '100%', height: TINGGI_MAKS },
  tersembunyi: { opacity: 0 },
  badge: {
    position: 'absolute',
    left: 4,
    top: 4,
    paddingHorizontal: 5,
    paddingVertical: 2,
    borderRadius: 4,
    backgroundColor: LATAR_LABEL_FOTO,
  },
  teksBadge: { fontSize: 8, lineHeight: 11, fontWeight: '700', textTransform: 'uppercase', color: PUTIH },
});
