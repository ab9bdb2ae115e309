import { kodeKomponenSah } from '@/shared/master/komponen';
import type { PlainObject } from '@/shared/util/json';
import { daftarDari, daftarTeks, teksAtauNull } from '@/shared/util/nilai';
import { gabungTeks } from '@/shared/util/teks';

import { LABEL_KOMPONEN, LABEL_KONDISI_KOMPONEN, type KondisiKomponen } from '../komponen';

/** "Trafo: Temuan, Bocor": what a correction makes of the components that its author hasn't left alone (`seen.komponen`). */
export function teksKomponenKoreksi(koreksi: PlainObject, seen: PlainObject): string[] {
  const tetap = daftarTeks(seen.komponen);
  return daftarDari(koreksi.komponen, ({ komponen, kondisi }) => {
    if (!kodeKomponenSah(komponen) || tetap.includes(komponen)) return null;
    const temuan = daftarDari(koreksi.items, (item) =>
      item.komponen === komponen ? (teksAtauNull(item.jenis) ?? teksAtauNull(item.kategori)) : null,
    );
    const isi = gabungTeks(', ', [LABEL_KONDISI_KOMPONEN[kondisi as KondisiKomponen], ...temuan]);
    return `${LABEL_KOMPONEN[komponen]}: ${isi}`;
  });
}
