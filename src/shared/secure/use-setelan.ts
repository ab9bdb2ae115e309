import { useQuery, useQueryClient } from '@tanstack/react-query';

import { keyValueStore } from '@/platform/key-value';

import { TANPA_MENUNGGU } from '../network/net';
import { useFungsiStabil } from '../util/use-fungsi-stabil';
import { secureStore } from './storage';

interface Setelan<Nilai> {
  /** Undefined until the phone has answered. */
  nilai: Nilai | undefined;
  /** Takes it as it is stored. It holds at once, and if it can't be stored, until the app ends. */
  simpan: (teks: string) => void;
}

interface OpsiSetelan {
  /** Where it is kept, if not in the secure store. */
  di?: Pick<typeof secureStore, 'get' | 'set'>;
  /** Reads the stored text in another way than by its key. */
  baca?: (kunci: string) => Promise<string | null>;
}

/**
 * One setting of the phone, by its key. Every screen that shows it follows a change. `urai` makes the value of the stored
 * text, or of null when there is none or it can't be read, and must be a constant.
 */
export function useSetelan<Nilai>(
  kunci: string,
  urai: (teks: string | null) => Nilai,
  { di = secureStore, baca = (satu) => di.get(satu) }: OpsiSetelan = {},
): Setelan<Nilai> {
  const client = useQueryClient();
  const queryKey = ['setelan', kunci];
  const { data: nilai } = useQuery({
    ...TANPA_MENUNGGU,
    queryKey,
    queryFn: () => baca(kunci).catch(() => null),
    select: urai,
    staleTime: Infinity,
  });

  const simpan = useFungsiStabil((baru: string) => {
    // A read that is still under way must not undo the choice.
    void client.cancelQueries({ queryKey });
    client.setQueryData(queryKey, baru);
    di.set(kunci, baru).catch(() => {});
  });
  return { nilai, simpan };
}

const isNyala = (teks: string | null) => teks === '1';

/** A setting that is on or off, in the plain store. It is undefined until the phone has answered. */
export function useSaklar(kunci: string): [nyala: boolean | undefined, ubah: (nyala: boolean) => void] {
  const { nilai, simpan } = useSetelan(kunci, isNyala, { di: keyValueStore });
  return [nilai, (nyala) => simpan(nyala ? '1' : '0')];
}
