import { useEffect, useState, type ComponentType } from 'react';

import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { showDialog } from './dialog/dialog';

/**
 * A sheet or dialog whose script is fetched when it is first drawn. Unlike `lazy()`, it shows as soon as that script is
 * there, and after a failure the next opening tries again.
 */
export function muatNanti<Props extends { onClose: () => void }>(
  ambil: () => Promise<ComponentType<Props>>,
): ComponentType<Props> {
  let termuat: ComponentType<Props> | null = null;
  return function Nanti(props: Props) {
    const [Bagian, setBagian] = useState(() => termuat);
    const gagal = useFungsiStabil(() => {
      props.onClose();
      showDialog('Belum bisa dibuka', 'Bagian aplikasi ini belum termuat. Coba lagi saat ada sinyal.');
    });
    useEffect(() => {
      if (Bagian) return;
      let dipakai = true;
      ambil().then(
        (bagian) => {
          termuat = bagian;
          if (dipakai) setBagian(() => bagian);
        },
        () => dipakai && gagal(),
      );
      return () => {
        dipakai = false;
      };
    }, [Bagian, gagal]);
    return Bagian && <Bagian {...props} />;
  };
}
