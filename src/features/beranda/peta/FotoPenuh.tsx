import type { ComponentProps } from 'react';

import { PhotoLightbox } from '@/components/foto/lightbox/PhotoLightbox';

type FotoPenuhProps = Pick<ComponentProps<typeof PhotoLightbox>, 'images' | 'authToken' | 'onClose'>;

/** One photo full screen. It has a file of its own, so that the viewer loads with the first photo. */
export function FotoPenuh(props: FotoPenuhProps) {
  return <PhotoLightbox visible initialIndex={0} {...props} />;
}
