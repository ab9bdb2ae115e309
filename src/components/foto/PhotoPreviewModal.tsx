import type { HeaderHttp } from '@/shared/auth/header-sesi';
import { bacaHeader } from '@/shared/media/berkas-foto';

import type { LightboxImage } from './lightbox/jenis';
import { PhotoLightbox } from './lightbox/PhotoLightbox';

interface Props {
  visible: boolean;
  /** Shown when `photos` is empty. */
  uri?: string | null;
  photos?: readonly string[];
  initialIndex?: number;
  title?: string;
  /** Only the token is taken from them. */
  headers?: HeaderHttp;
  onClose: () => void;
}

function beriLabel(urls: readonly string[], title: string | undefined): LightboxImage[] {
  if (urls.length === 1) return urls.map((url) => ({ url, label: title || 'Foto' }));
  return urls.map((url, index) => ({ url, label: title ? `${title} · ${index + 1}` : `Foto ${index + 1}` }));
}

/** The lightbox for a form's photo, or its list of photos, under one title. */
export function PhotoPreviewModal({ visible, uri, photos = [], initialIndex = 0, title, headers, onClose }: Props) {
  const urls = photos.length === 0 && uri ? [uri] : photos;
  const authToken = /^Bearer\s+(.+)$/i.exec(bacaHeader(headers, 'authorization') ?? '')?.[1];
  return (
    <PhotoLightbox
      images={beriLabel(urls, title)}
      visible={visible}
      initialIndex={initialIndex}
      authToken={authToken}
      onClose={onClose}
    />
  );
}
