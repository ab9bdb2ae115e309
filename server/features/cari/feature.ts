import * as v from 'valibot';

import { dalamLingkup, type Unit } from '../../accounts/lingkup';
import { type Feature } from '../../core/feature';
import { route } from '../../core/router';
import { type Pemanggil } from '../laporan/hak';
import { type JenisCari, jenisCari } from './jenis';

/** More hits of one kind are only announced. */
const MAKS_HASIL = 5;
const MAKS_KETERANGAN = 3;

type Rekaman = Unit & { id: string; createdBy?: unknown; [medan: string]: unknown };

const teks = (rekaman: Rekaman, medan: readonly string[]) =>
  medan.flatMap((nama) => (typeof rekaman[nama] === 'string' && rekaman[nama] !== '' ? [rekaman[nama]] : []));

/** How well a record fits, 0 being best: by its whole title, its beginning, or anything else. Null when it doesn't. */
function jarakCocok(isi: readonly string[], kata: string): number | null {
  const [judul = '', ...lain] = isi.map((satu) => satu.toLowerCase());
  if (judul === kata) return 0;
  if (judul.startsWith(kata)) return 1;
  return judul.includes(kata) || lain.some((satu) => satu.includes(kata)) ? 2 : null;
}

function cariSatuJenis({ state, user }: Pemanggil, satu: JenisCari, kata: string) {
  const cocok = [...(satu.rekaman(state) as Iterable<Rekaman>)]
    .filter((rekaman) => rekaman.createdBy === user.id || dalamLingkup(user, rekaman))
    .flatMap((rekaman) => {
      const jarak = jarakCocok(teks(rekaman, satu.medan), kata);
      return jarak === null ? [] : [{ rekaman, jarak }];
    })
    .sort((a, b) => a.jarak - b.jarak);
  const hasil = cocok.slice(0, MAKS_HASIL).map(({ rekaman }) => {
    const [label = rekaman.id, ...lain] = teks(rekaman, satu.medan);
    const hint = lain.slice(0, MAKS_KETERANGAN).join(' · ');
    const kirim = Object.fromEntries((satu.kirim ?? []).map((nama) => [nama, rekaman[nama]]));
    return { jenis: satu.jenis, id: rekaman.id, label, ...(hint && { hint }), ...kirim };
  });
  return { kunci: satu.jenis, label: satu.label, lebih: cocok.length > MAKS_HASIL, hasil, jarak: cocok[0]?.jarak ?? 9 };
}

/** Finds records of every kind that the caller's role may read, within the caller's units. */
export const cari: Feature = [
  route(
    'GET /api/cari',
    { query: v.object({ q: v.pipe(v.string(), v.trim(), v.minLength(2, 'minimal 2 huruf')) }) },
    ({ query, ...call }) => ({
      kelompok: jenisCari
        .all(call)
        .filter(({ pembaca }) => !pembaca || pembaca.includes(call.user.role))
        .map((satu) => cariSatuJenis(call, satu, query.q.toLowerCase()))
        .filter(({ hasil }) => hasil.length > 0)
        .sort((a, b) => a.jarak - b.jarak)
        .map(({ jarak: _, ...kelompok }) => kelompok),
      sebagian: false,
    }),
  ),
];
