import * as v from 'valibot';

import { type Account } from '../../accounts/accounts';
import { dalamLingkup, kunciUnit } from '../../accounts/lingkup';
import { type Role } from '../../accounts/roles';
import { type Feature } from '../../core/feature';
import { json } from '../../core/reply';
import { route } from '../../core/router';
import { records, type State } from '../../core/state';
import { jenisCari } from '../cari/jenis';
import { entriLine, entriTiang, kodeTiang, namaLine, rincianSegmen, tiangRingkas } from './baca';
import { buatJaringan } from './demo';
import { idSaluran, type Jaringan } from './jaringan';
import { buatSegmen, segmenBelumDigambar, type Segmen, type SegmenMaster } from './segmen';
import { topologi } from './topologi';
import {
  hapusTiang,
  kunciSchema,
  masterSchema,
  segmenSchema,
  simpanSegmen,
  tambahSegmenMaster,
  tambahTiang,
  tiangSchema,
  wilayahTulis,
} from './tulis';

declare module '../../core/state' {
  interface State {
    /** The demo's segments. Other features make their demo rows from them, so they never change. */
    segmen: Segmen[];
    /** The rows that users have added to the feeder master. */
    segmenTambahan: SegmenMaster[];
    jaringan: Jaringan;
  }
}

const roles: readonly Role[] = ['ADMIN', 'TL_UP3', 'TL_ULP'];

/** A frame with more poles is answered only in part. */
const MAKS_TIANG_BINGKAI = 1500;

const linesQuery = v.object({
  kategori: v.literal('JTM'),
  /** Asks for the names of the lines without their coordinates. */
  ringkas: v.optional(v.literal('1')),
  /** Adds the lengths to that short answer. */
  panjang: v.optional(v.literal('1')),
});

const bingkaiQuery = v.object({
  /** South, west, north, east. */
  bbox: v.pipe(
    v.string(),
    v.transform((teks) => teks.split(',').map(Number)),
    v.strictTuple([v.number(), v.number(), v.number(), v.number()]),
  ),
});

function ruasMilik({ state, user }: { state: State; user: Account }, id: string) {
  const ruas = topologi(state.jaringan).ruas.get(id);
  return ruas && dalamLingkup(user, ruas.saluran) ? ruas : undefined;
}

/** The feeders of the master data. The same name may stand for different feeders in two ULPs. */
function semuaPenyulang({ segmen, segmenTambahan }: State) {
  const perKunci = [...segmen, ...segmenTambahan].map(({ up3, ulp, ulpKey, penyulang, penyulangKey }) => {
    const id = `${ulpKey}|${penyulangKey}`;
    return [id, { id, up3, ulp, penyulang }] as const;
  });
  return new Map(perKunci).values();
}

export const jaringan: Feature = [
  records('segmen', ({ demo }) => (demo ? buatSegmen() : [])),
  records('segmenTambahan', ({ demo, state }) => (demo ? segmenBelumDigambar(state.segmen) : [])),
  records('jaringan', ({ state, demo, startedAt }) =>
    demo
      ? buatJaringan(state.segmen, [...state.gardu.values()], startedAt)
      : { tiang: new Map(), saluran: [], saluranJtr: [] },
  ),

  jenisCari.add({
    jenis: 'penyulang',
    label: 'Penyulang',
    rekaman: semuaPenyulang,
    medan: ['penyulang', 'ulp'],
    kirim: ['ulp', 'penyulang'],
  }),
  jenisCari.add({
    jenis: 'tiang',
    label: 'Tiang',
    rekaman: ({ jaringan }) => [...jaringan.tiang.values()].map((satu) => ({ ...satu, kode: kodeTiang(satu) })),
    medan: ['kode', 'ulp'],
  }),

  // The app also downloads this into a file, with few headers, and expects "kategori" first and "lines" last.
  route('GET /api/aset-jaringan/lines', { headers: ['x-app-source'], query: linesQuery }, ({ state, user, query }) => {
    const lines = [...topologi(state.jaringan).ruas.values()]
      .filter(({ saluran }) => dalamLingkup(user, saluran))
      .map((ruas) => {
        if (!query.ringkas) return entriLine(ruas);
        return query.panjang ? { ...namaLine(ruas), panjangMeter: ruas.panjangMeter } : namaLine(ruas);
      });
    return { kategori: query.kategori, lines };
  }),

  route('GET /api/aset-jaringan/jtm/segmen', { query: kunciSchema }, (call) => {
    const ruas = ruasMilik(call, idSaluran(call.query));
    return json(200, ruas ? rincianSegmen(call.state.jaringan, ruas) : null);
  }),

  route('GET /api/aset-jaringan/jtm/segmen/riwayat', { query: v.object({ id: v.string() }) }, (call) => ({
    riwayat: ruasMilik(call, call.query.id)?.saluran.riwayat ?? [],
  })),

  route('GET /api/aset-jaringan/jtm/tiang-ringkas', { query: v.object({ ulp: v.optional(v.string()) }) }, (call) => {
    const { state, user, query } = call;
    const milik = [...topologi(state.jaringan).ruas.values()].filter(
      ({ saluran }) => dalamLingkup(user, saluran) && (!query.ulp || kunciUnit(saluran.ulp) === kunciUnit(query.ulp)),
    );
    return { segmen: Object.fromEntries(milik.map((ruas) => [ruas.id, tiangRingkas(state.jaringan, ruas)])) };
  }),

  route('GET /api/aset-jaringan/jtm/wilayah-tulis', {}, ({ user }) => ({
    wilayah: roles.includes(user.role) ? wilayahTulis(user) : [],
  })),

  route('GET /api/aset-jaringan/jtm/tiang', { query: bingkaiQuery }, ({ state, user, query }) => {
    const [selatan, barat, utara, timur] = query.bbox;
    const antara = (nilai: number | null, dari: number, sampai: number) =>
      nilai !== null && nilai >= dari && nilai <= sampai;
    const semua = [...state.jaringan.tiang.values()].filter(
      (satu) =>
        satu.kategori === 'JTM' &&
        antara(satu.latitude, selatan, utara) &&
        antara(satu.longitude, barat, timur) &&
        dalamLingkup(user, satu),
    );
    const tiang = semua.slice(0, MAKS_TIANG_BINGKAI).map((satu) => entriTiang(state.jaringan, satu));
    return { total: semua.length, count: tiang.length, tiang };
  }),

  route('PUT /api/aset-jaringan/jtm/segmen', { roles, body: segmenSchema, guess: 'the whole body' }, simpanSegmen),
  route('POST /api/aset-jaringan/jtm/tiang', { roles, body: tiangSchema }, tambahTiang),
  route('DELETE /api/aset-jaringan/jtm/tiang/:id', { roles }, (call) => hapusTiang(call, call.params.id)),
  route('POST /api/master-penyulang', { roles, body: masterSchema, guess: 'the whole body' }, tambahSegmenMaster),
];
