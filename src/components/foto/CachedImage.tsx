import { useRef } from 'react';

import { Image } from '@/platform/image';
import type { ImageProps } from '@/platform/image/types';
import { isTrustedApiUrl } from '@/shared/api/trusted-host';
import { headerDariToken } from '@/shared/auth/header-sesi';
import { resolveOfflineFoto } from '@/shared/foto-queue/kunci-slot';
import { useFotoMetaBlurhash } from '@/shared/foto/FotoMetaProvider';
import { useOfflineFotoIndex } from '@/shared/foto/offline-index-store';
import { useTokenTerbaca } from '@/shared/foto/use-auth-token';
import { useKameraAktif } from '@/shared/lokasi/kamera-aktif';
import { alamatWeb } from '@/shared/media/berkas-foto';
import { canonicalizeUrl } from '@/shared/offline/foto-offline';
import { useModeRingan } from '@/shared/ui/mode-ringan';
import { useWarna } from '@/shared/ui/tema';

const PENGISIAN = { cover: 'cover', contain: 'contain', stretch: 'fill', center: 'scale-down' } as const;
const PUDAR_MS = 200;

type Diteruskan =
  | 'headers'
  | 'fallback'
  | 'style'
  | 'accessibilityLabel'
  | 'onLoad'
  | 'onLoadStart'
  | 'onLoadEnd'
  | 'onError';

export interface CachedImageProps extends Pick<ImageProps, Diteruskan> {
  /** An address on the server, or a file on the phone. */
  uri: string | null | undefined;
  resizeMode?: keyof typeof PENGISIAN;
  /** A blurhash. Without one, the nearest `FotoMetaProvider` is asked. */
  placeholder?: string | null;
}

/**
 * Shows a photo, from the photo host or, while offline, from the copy on this phone. It adds the session's token by
 * itself, and sends headers only to the app's own servers.
 */
export function CachedImage({
  uri,
  headers,
  fallback,
  resizeMode = 'cover',
  placeholder,
  style,
  onLoad,
  ...lainnya
}: CachedImageProps) {
  const alamat = uri ? canonicalizeUrl(uri) : null;
  const token = useTokenTerbaca();
  const lokal = useOfflineFotoIndex(({ entries }) => resolveOfflineFoto(entries, alamat));
  const blurhash = useFotoMetaBlurhash(uri);

  const dariServerKita = !lokal && alamat !== null && isTrustedApiUrl(alamat);
  // A request before the token is read would be refused, and the photo reported as failed.
  const menungguToken = dariServerKita && !headers && token === undefined;

  // Android reads all pictures on four threads, and waits on them for the network. What still loads under the open camera would keep
  // the new photo waiting.
  const tampil = lokal ?? alamat;
  const termuat = useRef<string | null>(null);
  const menepi = useKameraAktif(({ jumlah }) => jumlah > 0 && alamatWeb(tampil ?? '') && termuat.current !== tampil);
  return (
    <Image
      {...lainnya}
      uri={menungguToken || menepi ? null : tampil}
      onLoad={(kejadian) => {
        termuat.current = tampil;
        onLoad?.(kejadian);
      }}
      headers={dariServerKita ? (headers ?? headerDariToken(token)) : undefined}
      fallback={alamat ? undefined : fallback}
      blurhash={placeholder ?? blurhash}
      contentFit={PENGISIAN[resizeMode]}
      cachePolicy="memory-disk"
      transition={useModeRingan() ? 0 : PUDAR_MS}
      recyclingKey={lokal ?? uri}
      style={[{ backgroundColor: useWarna().abu[100] }, style]}
    />
  );
}
