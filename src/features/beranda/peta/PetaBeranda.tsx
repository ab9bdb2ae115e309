import { lazy, memo, Suspense, useImperativeHandle, useState, type ComponentType, type Ref } from 'react';
import { StyleSheet, View } from 'react-native';

import type { OSMMapHandle, OSMMapProps } from '@/components/map/props';
import { usePetaTerpasang } from '@/shared/map/offline/bundel-hooks';
import { useSesudahTenang } from '@/shared/util/use-sesudah-tenang';

/** The map loads after the bars and menus, which work without it. */
const IsiPeta = lazy<ComponentType<OSMMapProps>>(() =>
  import('./IsiPeta').then(
    (modul) => ({ default: modul.IsiPeta }),
    () => ({ default: () => null }),
  ),
);

/** Moves the map. What is asked before there is one waits for it. */
export type PetaBerandaHandle = Pick<OSMMapHandle, 'flyTo' | 'zoomKe' | 'resetView' | 'zoomIn' | 'zoomOut'>;

export interface PetaBerandaProps extends Omit<
  OSMMapProps,
  'ref' | 'interactive' | 'cluster' | 'style' | 'onPusatChange'
> {
  ref?: Ref<PetaBerandaHandle>;
}

/**
 * The map that fills a home behind its bars. It is mounted once, when the bars can be used and it is known whether this
 * phone has an offline map. Until then the owner's background shows.
 */
export const PetaBeranda = memo(function PetaBeranda({ ref, ...props }: PetaBerandaProps) {
  const petaOffline = usePetaTerpasang();
  const isTenang = useSesudahTenang();
  const [{ pasang, perintah }] = useState(buatPerintahTertunda);
  useImperativeHandle(ref, () => perintah, [perintah]);
  return (
    <View style={StyleSheet.absoluteFill}>
      {isTenang && petaOffline !== undefined && (
        <Suspense>
          <IsiPeta {...props} ref={pasang} />
        </Suspense>
      )}
    </View>
  );
});

/** Keeps the last flight, and the zoom that was asked for after it, until the map is there to take them. */
function buatPerintahTertunda() {
  let peta: OSMMapHandle | null = null;
  let tertunda: ((peta: OSMMapHandle) => void)[] = [];
  const perintah: PetaBerandaHandle = {
    flyTo: (...penerbangan) => {
      if (peta) peta.flyTo(...penerbangan);
      else tertunda = [(nanti) => nanti.flyTo(...penerbangan)];
    },
    zoomKe: (zoom) => {
      if (peta) peta.zoomKe(zoom);
      else tertunda.push((nanti) => nanti.zoomKe(zoom));
    },
    resetView: () => peta?.resetView(),
    zoomIn: (langkah) => peta?.zoomIn(langkah),
    zoomOut: (langkah) => peta?.zoomOut(langkah),
  };
  const pasang = (baru: OSMMapHandle | null): void => {
    peta = baru;
    if (baru) tertunda.splice(0).forEach((lakukan) => lakukan(baru));
  };
  return { pasang, perintah };
}
