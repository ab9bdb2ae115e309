import { useEffect, useRef, useState } from 'react';

import { keyValueStore } from '@/platform/key-value';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import type { GantiJenis } from './bagian/kerangka/props';
import type { JenisFokus } from './peran';

const kunciTampilan = (userId: string) => `dorirur.fokus.tampilan.${userId}`;

const isJenis = (nilai: string | null): nilai is JenisFokus => nilai === 'eksekutor' || nilai === 'inspeksi';

/** The view that a team lead looks at. The choice is kept for each user, also over a sign-out. */
export function useTampilanFokus(userId: string, ganda: boolean): GantiJenis {
  const [nilai, setNilai] = useState<JenisFokus>('eksekutor');
  // A choice made before the stored one was read holds.
  const dipilihOleh = useRef<string | null>(null);

  useEffect(() => {
    if (!ganda || !userId) return;
    let berlaku = true;
    keyValueStore.get(kunciTampilan(userId)).then(
      (tersimpan) => {
        if (berlaku && isJenis(tersimpan) && dipilihOleh.current !== userId) setNilai(tersimpan);
      },
      () => {},
    );
    return () => {
      berlaku = false;
    };
  }, [ganda, userId]);

  const onUbah = useFungsiStabil((jenis: JenisFokus) => {
    dipilihOleh.current = userId;
    setNilai(jenis);
    if (userId) keyValueStore.set(kunciTampilan(userId), jenis).catch(() => {});
  });
  return { nilai, onUbah };
}
