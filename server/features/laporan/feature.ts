import * as v from 'valibot';

import { type Account } from '../../accounts/accounts';
import { dalamLingkup, kunciUnit } from '../../accounts/lingkup';
import { checkRole, found } from '../../core/checks';
import { type Context } from '../../core/context';
import { type Feature } from '../../core/feature';
import { page, pageQuery } from '../../core/page';
import { Refusal } from '../../core/reply';
import { route } from '../../core/router';
import { byId, lazyRecord, records } from '../../core/state';
import { buatLaporan } from './demo/buat';
import { KELUARGA_LAPORAN, type KeluargaLaporan, NAMA_KELUARGA, type NamaKeluarga } from './keluarga';
import { type BarisLaporan, type Laporan } from './laporan';

declare module '../../core/state' {
  interface State {
    /** By family, then by id. */
    laporan: Record<NamaKeluarga, Map<string, Laporan>>;
  }
}

const listQuery = v.object({
  ulp: v.optional(v.string(), ''),
  status: v.optional(v.string(), ''),
  /** Days of the work, both included. */
  from: v.optional(v.string(), ''),
  to: v.optional(v.string(), '9999'),
  ...pageQuery(10_000),
});

/** Reads of all families of reports. */
export const laporan: Feature = [
  records('laporan', (seed) => lazyRecord(NAMA_KELUARGA, (nama) => byId(seed.demo ? buatLaporan(nama, seed) : []))),

  route('GET /api/laporan-:keluarga', { query: listQuery }, ({ params, query, ...call }) => {
    const { ulp, status, from, to } = query;
    const cocok = [...bukaKeluarga(call, params.keluarga).semua.values()].filter(
      (satu) =>
        dalamLingkup(call.user, satu) &&
        (!ulp || kunciUnit(satu.ulp ?? '') === kunciUnit(ulp)) &&
        (!status || satu.status === status) &&
        from <= satu.tanggal &&
        satu.tanggal <= to,
    );
    cocok.sort((a, b) => b.createdAt.localeCompare(a.createdAt));
    return page('laporan', cocok.map(ringkas), query);
  }),

  // Screens ask for "/detail" where there is one; a download for offline use always asks for the report's own path.
  route('GET /api/laporan-:keluarga/:id', {}, ({ params, ...call }) => lengkap(bukaLaporan(call, params))),
  route('GET /api/laporan-:keluarga/:id/detail', {}, ({ params, ...call }) => {
    const terbuka = bukaLaporan(call, params);
    found(terbuka.keluarga.rincian, 'Rincian');
    return lengkap(terbuka);
  }),
];

export type Pemanggil = Pick<Context, 'state'> & { user: Account };

function bukaKeluarga({ state, user }: Pemanggil, nama: string) {
  const dikenal = found(
    NAMA_KELUARGA.find((satu) => satu === nama),
    'Jenis laporan',
  );
  const keluarga: KeluargaLaporan = KELUARGA_LAPORAN[dikenal];
  checkRole(user, keluarga.pembaca);
  return { keluarga, semua: state.laporan[dikenal] };
}

export function bukaLaporan(call: Pemanggil, { keluarga: nama, id }: { keluarga: string; id: string }) {
  const { keluarga, semua } = bukaKeluarga(call, nama);
  const laporan = found(semua.get(id), 'Laporan');
  if (!dalamLingkup(call.user, laporan)) throw new Refusal(403, 'Laporan ini milik unit lain');
  return { keluarga, laporan };
}

/** As the answer for one report. */
function lengkap({ keluarga: { rincian }, laporan }: ReturnType<typeof bukaLaporan>) {
  if (!rincian) return laporan;
  const inti = Object.entries(laporan).filter(([nama]) => !(nama in rincian));
  const terpisah = Object.entries(rincian).map(([nama, kosong]) => [nama, laporan[nama] ?? kosong] as const);
  return { laporan: Object.fromEntries(inti), ...Object.fromEntries<unknown>(terpisah) };
}

/** As a row of a list: work and material in short, with their numbers, and no evidence. */
function ringkas({ items, materials, eviden: _, wajibEviden: __, ...laporan }: Laporan) {
  const pendek = (baris?: BarisLaporan[]) => baris?.map(({ id: _id, laporanId: _induk, urutan: _ke, ...isi }) => isi);
  return {
    ...laporan,
    ...{ items: pendek(items), itemCount: items?.length },
    ...{ materials: pendek(materials), materialCount: materials?.length },
  };
}
