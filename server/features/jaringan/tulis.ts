import { randomUUID } from 'node:crypto';

import * as v from 'valibot';

import { type Account } from '../../accounts/accounts';
import { alasanTakBolehSebut, dalamLingkup, kunciUnit, ulpMilik } from '../../accounts/lingkup';
import { found } from '../../core/checks';
import { type Context } from '../../core/context';
import { Refusal } from '../../core/reply';
import { iso } from '../../demo/waktu';
import { entriTiang } from './baca';
import { formatNomor, idSaluran, type Jaringan, type Saluran, type Tiang, type TiangSaluran } from './jaringan';
import { topologi } from './topologi';

type Panggilan<Body> = Context & { user: Account; body: Body };

const TIANG_LUAR = 'Tiang ini bukan di wilayah yang Anda kelola';

const nama = v.pipe(v.string(), v.trim(), v.nonEmpty());
const teks = v.nullable(v.string());
const wilayah = { up3Key: v.string(), ulpKey: v.string() };

export const kunciSchema = v.object({ penyulangKey: v.string(), zona: v.string(), segmen: v.string() });

export const segmenSchema = v.strictObject({
  /** The key under which the line is stored; null for a new one. */
  asal: v.nullable(kunciSchema),
  ...wilayah,
  penyulang: nama,
  penyulangKey: v.pipe(nama, v.excludes('|')),
  zona: v.pipe(v.string(), v.excludes('|')),
  segmen: nama,
  statusOperasi: nama,
  jenisJalur: v.picklist(['MAINLINE', 'PERCABANGAN']),
  urutanAwal: v.picklist([0, 1]),
  tiang: v.pipe(
    v.array(
      v.strictObject({
        tiangId: v.string(),
        kategoriKonstruksi: v.nullable(v.picklist(['SUTM', 'SKUTM', 'SKTM'])),
        konstruksi: teks,
        jenisKonduktor: teks,
        luasPenampang: v.nullable(v.number()),
        keterangan: teks,
      }),
    ),
    v.minLength(2),
  ),
});

type IsiSegmen = v.InferOutput<typeof segmenSchema>;

export const tiangSchema = v.strictObject({
  ...wilayah,
  latitude: v.pipe(v.number(), v.minValue(-90), v.maxValue(90)),
  longitude: v.pipe(v.number(), v.minValue(-180), v.maxValue(180)),
  nomorTiang: v.optional(v.pipe(v.string(), v.regex(/^\d{1,5}$/))),
  jenis: v.optional(v.picklist(['BETON', 'BESI', 'KAYU'])),
  ukuranTiang: v.optional(nama),
  jumlahSirkuit: v.nullable(v.picklist([1, 2, 3, 4])),
});

export const masterSchema = v.strictObject({ ...wilayah, penyulang: nama, zona: v.string(), segmen: nama });

export function wilayahTulis(user: Account) {
  return ulpMilik(user).map(({ up3, ulp }) => ({
    up3Key: kunciUnit(up3),
    ulpKey: kunciUnit(ulp),
    up3,
    ulp,
  }));
}

function wajibWilayah(user: Account, { up3Key, ulpKey }: { up3Key: string; ulpKey: string }) {
  const unit = wilayahTulis(user).find((satu) => satu.up3Key === up3Key && satu.ulpKey === ulpKey);
  if (!unit) throw new Refusal(403, 'ULP ini bukan wilayah yang Anda kelola');
  return unit;
}

const perTiang = (baca: (tiang: TiangSaluran) => unknown) => (saluran: Saluran) =>
  JSON.stringify(saluran.tiang.map(baca));

/** What the history tells apart. Of the first three it also keeps the values. */
const BERNILAI = {
  nama: idSaluran,
  statusOperasi: ({ statusOperasi }: Saluran) => statusOperasi,
  jenisJalur: ({ jenisJalur }: Saluran) => jenisJalur,
};
const BIDANG: Record<string, (saluran: Saluran) => string> = {
  ...BERNILAI,
  jalur: (saluran) => saluran.urutanAwal + perTiang(({ tiangId }) => tiangId)(saluran),
  konduktor: perTiang(({ jenisKonduktor, luasPenampang }) => [jenisKonduktor, luasPenampang]),
  konstruksi: perTiang(({ kategoriKonstruksi, konstruksi }) => [kategoriKonstruksi, konstruksi]),
};

function perubahan(lama: Saluran, baru: Saluran) {
  const berubah = Object.entries(BIDANG).filter(([, baca]) => baca(lama) !== baca(baru));
  const changes = berubah
    .filter(([bidang]) => bidang in BERNILAI)
    .map(([bidang, baca]) => [bidang, { before: baca(lama), after: baca(baru) }] as const);
  return { kind: 'edit', fields: berubah.map(([bidang]) => bidang), changes: Object.fromEntries(changes) };
}

/** The poles of a line are medium-voltage ones, each once. Those that it didn't have are of the user's units. */
function periksaTiang({ state, user, body }: Panggilan<IsiSegmen>, lama: Saluran | undefined): void {
  const ids = new Set(body.tiang.map(({ tiangId }) => tiangId));
  if (ids.size < body.tiang.length) throw new Refusal(400, 'Satu tiang dipakai dua kali');
  for (const id of ids) {
    const tiang = found(state.jaringan.tiang.get(id), 'Tiang');
    if (tiang.kategori !== 'JTM') throw new Refusal(400, 'Tiang ini bukan tiang JTM');
    const sudahAda = lama?.tiang.some(({ tiangId }) => tiangId === id);
    if (!sudahAda && alasanTakBolehSebut(user, tiang)) throw new Refusal(403, TIANG_LUAR);
  }
}

export function simpanSegmen(call: Panggilan<IsiSegmen>) {
  const { user, now, body } = call;
  const { jaringan } = call.state;
  const { asal, up3Key: _, ulpKey, ...isi } = body;
  const { ruas } = topologi(jaringan);
  const lama = asal ? found(ruas.get(idSaluran(asal)), 'Line JTM').saluran : undefined;
  if (lama && !dalamLingkup(user, lama)) throw new Refusal(403, 'Line ini bukan di wilayah yang Anda kelola');
  const { up3, ulp } = lama && ulpKey === '' ? lama : wajibWilayah(user, body);

  const id = idSaluran(isi);
  if (ruas.has(id) && ruas.get(id)?.saluran !== lama) throw new Refusal(409, 'Segmen ini sudah punya line JTM');
  periksaTiang(call, lama);

  const waktu = iso(now());
  const subUlp = lama?.ulp === ulp ? lama.subUlp : null;
  const baru: Saluran = { ...isi, up3, ulp, subUlp, dibuat: lama?.dibuat ?? waktu, diperbarui: waktu, riwayat: [] };
  const catatan = {
    id: randomUUID(),
    timestamp: waktu,
    userName: user.name,
    byRole: user.role,
    action: lama ? 'UPDATE' : 'CREATE',
    meta: lama ? perubahan(lama, baru) : { kind: 'create', kode: id.replaceAll('|', ' / ') },
  };
  baru.riwayat = [catatan, ...(lama?.riwayat ?? [])];
  jaringan.saluran = lama ? jaringan.saluran.map((satu) => (satu === lama ? baru : satu)) : [...jaringan.saluran, baru];
  return { id };
}

/** The number of a pole in its unit: the asked one if no other pole has it, or else the next that is free. */
export function nomorBebas({ tiang }: Jaringan, ulp: string, diminta?: string): string {
  const terpakai = [...tiang.values()].filter((lain) => lain.ulp === ulp).map(({ nomorTiang }) => Number(nomorTiang));
  if (diminta === undefined) return formatNomor(Math.max(0, ...terpakai) + 1);
  if (terpakai.includes(Number(diminta))) throw new Refusal(409, `Nomor tiang ${diminta} sudah dipakai`);
  return formatNomor(Number(diminta));
}

type IsiTiang = Omit<Tiang, 'id' | 'up3' | 'ulp' | 'nomorTiang' | 'dibuat' | 'diperbarui'>;

/** Registers a pole in one of the user's units. */
export function daftarkanTiang(
  { state: { jaringan }, user, now, body }: Panggilan<{ up3Key: string; ulpKey: string; nomorTiang?: string }>,
  isi: IsiTiang,
): Tiang {
  const { up3, ulp } = wajibWilayah(user, body);
  const waktu = iso(now());
  const nomorTiang = nomorBebas(jaringan, ulp, body.nomorTiang);
  const tiang = { id: randomUUID(), up3, ulp, nomorTiang, ...isi, dibuat: waktu, diperbarui: waktu };
  jaringan.tiang.set(tiang.id, tiang);
  return tiang;
}

export function tambahTiang(call: Panggilan<v.InferOutput<typeof tiangSchema>>) {
  const { latitude, longitude, jenis = null, ukuranTiang = null, jumlahSirkuit } = call.body;
  const lainnya = { ssotNumberEam: null, assetNumberEam: null, keterangan: null };
  const bahan = { kategori: 'JTM' as const, jenis, ukuranTiang, jumlahSirkuit, jumlahTiang: 1 };
  return entriTiang(call.state.jaringan, daftarkanTiang(call, { latitude, longitude, ...bahan, ...lainnya }));
}

/** Refuses to delete a pole that a line uses. */
export function hapusTiang({ state: { jaringan }, user }: Panggilan<unknown>, id: string) {
  if (!dalamLingkup(user, found(jaringan.tiang.get(id), 'Tiang'))) {
    throw new Refusal(403, TIANG_LUAR);
  }
  const dipakaiJtr = jaringan.saluranJtr.some(({ tiang }) => tiang.some(({ tiangId }) => tiangId === id));
  if (dipakaiJtr || topologi(jaringan).pemakai.has(id)) throw new Refusal(409, 'Tiang ini masih dipakai sebuah line');
  jaringan.tiang.delete(id);
}

export function tambahSegmenMaster({ state, user, body }: Panggilan<v.InferOutput<typeof masterSchema>>) {
  const unit = wajibWilayah(user, body);
  const { penyulang, zona } = body;
  const baris = { ...unit, penyulang, penyulangKey: penyulang.toUpperCase(), zona, segmen: body.segmen.toUpperCase() };
  const sama = [...state.segmen, ...state.segmenTambahan].find(
    (lain) => lain.ulpKey === unit.ulpKey && idSaluran(lain).toUpperCase() === idSaluran(baris).toUpperCase(),
  );
  // A request that is sent again after a lost answer gets the row that it made.
  if (!sama) state.segmenTambahan.push({ id: randomUUID(), ...baris, subUlp: null, status: 'AKTIF' });
  return { segmen: (sama ?? baris).segmen };
}
