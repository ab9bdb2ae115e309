/*
 * Checks and applies the writes to outages: recording, changing and cancelling. The schemas check
 * the shape, then periksaSebutan and periksaIsi check what depends on the user, the category and
 * the other fields. The state is touched only after those checks, so a refused call leaves the
 * outage as it was. Changing and cancelling both go through bukaAktif, which makes a cancellation
 * final here.
 */
import * as v from 'valibot';

import { type Feature } from '../../core/feature';
import { mutation } from '../../core/mutation';
import { iso } from '../../demo/waktu';
import { alamatTersimpan, hashSchema } from '../foto/alamat';
import { periksaSebutan, tolak } from '../laporan/hak';
import { nomorLaporan } from '../laporan/tulis';
import { bukaGangguan, type Gangguan, type IsiGangguan, KATEGORI, PENCATAT as roles } from './gangguan';

const teks = v.nullable(v.string());
/**
 * Trimming comes before the length check, so a text of blanks is refused.
 */
const wajib = v.pipe(v.string(), v.trim(), v.minLength(1));
const saat = v.pipe(v.string(), v.isoTimestamp());
const derajat = v.nullable(v.number());
/**
 * Null passes the shape check; periksaIsi decides whether a current may be missing.
 */
const arus = v.nullable(v.pipe(v.number(), v.minValue(0), v.maxValue(100_000)));
const rincian = v.nullable(v.pipe(v.string(), v.maxLength(1000)));

/**
 * Shared by recording and changing. Nullable is not optional: a new outage must name every field,
 * with null for what is unknown, while a change may leave fields out.
 */
const isi = {
  waktuKejadian: saat,
  up3: wajib,
  ulp: wajib,
  penyulang: wajib,
  zona: teks,
  segmen: teks,
  latitude: derajat,
  longitude: derajat,
  kategoriId: wajib,
  rincianSebab: rincian,
  deskripsi: v.nullable(v.pipe(v.string(), v.maxLength(2000))),
  indikasi: v.pipe(v.array(wajib), v.minLength(1)),
  arusR: arus,
  arusS: arus,
  arusT: arus,
  arusN: arus,
};

/**
 * The list may be absent, but not empty.
 */
const fotoRefs = v.optional(
  v.pipe(
    v.array(
      v.strictObject({
        group: v.picklist(['eviden', 'tindak_lanjut']),
        index: v.pipe(v.number(), v.integer(), v.minValue(0), v.maxValue(50)),
        hash: hashSchema,
      }),
    ),
    v.minLength(1),
  ),
);

const catatSchema = v.strictObject({
  gangguan: v.strictObject({ id: v.pipe(v.string(), v.uuid()), ...isi, sumber: v.literal('HP') }),
  fotoRefs,
});
/**
 * The strict object limits a change to the content fields. Without it, Object.assign below would
 * also take a status or an author from the payload.
 */
const ubahSchema = v.strictObject({
  gangguanId: wajib,
  perubahan: v.partial(v.strictObject(isi)),
  evidenUrls: v.optional(v.array(v.string())),
  tindakLanjutUrls: v.optional(v.array(v.string())),
  fotoRefs,
  ubahAt: saat,
});
const batalSchema = v.strictObject({
  gangguanId: wajib,
  alasan: v.pipe(v.string(), v.trim(), v.minLength(3), v.maxLength(1000)),
  batalAt: saat,
});

/** What the spreadsheet lacks. All else of its outages is corrected there. */
const PELENGKAP: readonly string[] = ['segmen', 'latitude', 'longitude', 'deskripsi'];

/**
 * The old category is passed on a change so that an outage may keep one that has since become
 * inactive. An outage under Layang-layang can get a new description, but no other outage can move
 * to that category.
 */
function periksaIsi(baru: IsiGangguan, kategoriLama?: string) {
  const kategori = KATEGORI.find(({ id }) => id === baru.kategoriId);
  if (!kategori) throw tolak('Kategori gangguan tidak dikenal');
  if (!kategori.aktif && kategori.id !== kategoriLama) throw tolak(`Kategori "${kategori.nama}" sudah tidak aktif`);
  // Blanks count as missing, since the schema does not trim this field.
  if (kategori.wajibRincian && !baru.rincianSebab?.trim()) throw tolak('Rincian sebab wajib diisi');
  // One missing current is enough: 120, 80, null and 5 are refused unless the indications include
  // TANPA INDIKASI. Zero is a value and passes.
  const arusKosong = [baru.arusR, baru.arusS, baru.arusT, baru.arusN].includes(null);
  if (!baru.indikasi.includes('TANPA INDIKASI') && arusKosong) throw tolak('Arus gangguan wajib diisi');
}

function bukaAktif(call: Parameters<typeof bukaGangguan>[0], id: string): Gangguan {
  const gangguan = bukaGangguan(call, id);
  if (gangguan.status === 'DIBATALKAN') throw tolak('Kejadian ini sudah dibatalkan');
  return gangguan;
}

/**
 * Without a list all photos stay; an empty list removes all. The result is filtered from the
 * stored addresses, so a client can drop photos this way but not add any.
 */
const dipertahankan = (urls: string[], tetap: string[] | undefined) =>
  tetap ? urls.filter((url) => tetap.map(alamatTersimpan).includes(url)) : urls;

export const tulisGangguan: Feature = [
  mutation('gangguan.catat', { payload: catatSchema, roles }, ({ payload, ...call }) => {
    const { state, user, resourceId } = call;
    const { id, sumber, ...baru } = payload.gangguan;
    // The id in the content must be the one the call itself is about.
    if (id !== resourceId) throw tolak('Id gangguan tidak cocok');
    // Without this, a second recording with the same id would replace the first.
    if (state.gangguan.has(id)) throw tolak('Kejadian ini sudah ada');
    periksaSebutan(user, baru);
    periksaIsi(baru);
    // The number is raised only here, after the checks above, so an outage they refuse uses none
    // up. createdAt follows the client's time of action and updatedAt the server's clock, so the
    // two can differ.
    state.gangguan.set(id, {
      id,
      idLaporan: nomorLaporan({ kode: 'GGN' }, baru.ulp, ++state.nomorGangguan),
      status: 'AKTIF',
      sumber,
      ...baru,
      idSumber: null,
      waktuNyala: null,
      cuaca: null,
      sheetHilangAt: null,
      fotoEvidenUrls: [],
      fotoTindakLanjutUrls: [],
      evidenPertamaAt: null,
      alasanBatal: null,
      dibatalkanAt: null,
      createdBy: user.id,
      createdByName: user.name,
      createdAt: iso(call.clientActionAt),
      updatedAt: iso(call.now()),
    });
  }),

  mutation('gangguan.ubah', { payload: ubahSchema, roles }, ({ payload, ...call }) => {
    const { gangguanId, perubahan, evidenUrls, tindakLanjutUrls } = payload;
    const gangguan = bukaAktif(call, gangguanId);
    // A merged copy for the checks: rules across fields need the unchanged values too, and the
    // stored outage must not change yet.
    const baru = { ...gangguan, ...perubahan };
    periksaSebutan(call.user, { up3: perubahan.up3, ulp: perubahan.ulp }, gangguan);
    // Outages from the spreadsheet skip the content rules, but one field outside PELENGKAP refuses
    // the whole change: segmen alone passes, segmen with zona does not. Their photo lists can
    // still be shortened.
    if (gangguan.sumber !== 'SPREADSHEET') periksaIsi(baru, gangguan.kategoriId);
    else if (Object.keys(perubahan).some((medan) => !PELENGKAP.includes(medan))) {
      throw tolak('Data kejadian ini dikoreksi di spreadsheet');
    }
    Object.assign(gangguan, perubahan, {
      fotoEvidenUrls: dipertahankan(gangguan.fotoEvidenUrls, evidenUrls),
      fotoTindakLanjutUrls: dipertahankan(gangguan.fotoTindakLanjutUrls, tindakLanjutUrls),
      updatedAt: iso(call.now()),
    });
  }),

  mutation('gangguan.batal', { payload: batalSchema, roles }, ({ payload, ...call }) => {
    const { gangguanId, alasan, batalAt } = payload;
    const updatedAt = iso(call.now());
    // bukaAktif runs before anything is assigned, so a second cancellation throws and the first
    // reason and time remain. Content and photos are kept.
    Object.assign(bukaAktif(call, gangguanId), {
      status: 'DIBATALKAN',
      alasanBatal: alasan,
      dibatalkanAt: batalAt,
      updatedAt,
    });
  }),
];
