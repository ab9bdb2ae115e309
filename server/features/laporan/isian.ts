/*
 * Defines what a phone may send for each family of reports, as valibot entries. Small groups such
 * as `unit`, `jaringan` and `posisi` are spread into one `Isian` per family, so a change to a
 * group reaches every family that uses it. These groups are plain objects and validate nothing
 * until they are wrapped in an object schema. Rows of work, material and evidence have a schema of
 * their own, `anakSchema`.
 */
import * as v from 'valibot';

/**
 * Null, a missing member and an empty string all pass; only the length is limited.
 */
const teks = (panjang = 120) => v.nullish(v.pipe(v.string(), v.maxLength(panjang)));
const teksWajib = (panjang = 120) => v.pipe(v.string(), v.minLength(1, 'wajib diisi'), v.maxLength(panjang));
/**
 * Both bounds are allowed. A number written as a string is refused.
 */
const antara = (min: number, max: number) => v.pipe(v.number(), v.minValue(min), v.maxValue(max));
const angka = v.nullish(v.number());

export const idSchema = teksWajib();
export const tanggalSchema = v.pipe(v.string(), v.isoDate('format tanggal YYYY-MM-DD'));
export const catatanSchema = teks(2000);
/**
 * The choice is optional because a new report can derive it from its author's role.
 */
export const EKSEKUTOR = { eksekutor: v.optional(v.picklist(['YANTEK', 'NON-YANTEK'])), pelaksana: teks(200) };

const unit = { up3: teksWajib(), ulp: teksWajib() };
const jaringan = { penyulang: teks(), zona: teks(), segmen: teks() };
const posisi = { latitude: v.nullish(antara(-90, 90)), longitude: v.nullish(antara(-180, 180)) };
/**
 * A loose object keeps the snapshot's further members instead of dropping them.
 */
const gardu = { kodeGardu: teks(), garduSnapshot: v.nullish(v.looseObject({ id: v.nullish(v.string()) })) };
const workOrder = { workOrderId: teks() };

const pekerjaan = {
  kategoriPkr: teks(),
  jenisPkr: teks(),
  item: teks(200),
  tindakan: teks(),
  jumlah: angka,
  satuan: teks(),
};
const material = {
  kategori: teks(),
  item: teks(200),
  jumlah: angka,
  satuan: teks(),
  materialId: teks(),
  pemilik: teks(),
};
const baris = { urutan: v.optional(v.number()), tempClientId: v.optional(idSchema) };

/** Only what the server has stored: the address of a file on a phone would be a photo that nobody else can see. */
const fotoTersimpan = v.optional(v.array(v.pipe(v.string(), v.regex(/^https?:/, 'bukan alamat foto di server'))), []);

/**
 * The rows are strict: an unknown member is an error, where a plain object would drop it silently.
 * An evidence row sent without `fotoSementaraUrls` comes out with an empty list there.
 */
export const anakSchema = v.object({
  items: v.optional(v.array(v.strictObject({ ...baris, ...pekerjaan }))),
  material: v.optional(v.array(v.strictObject({ ...baris, ...material }))),
  eviden: v.optional(
    v.array(
      v.strictObject({
        ...baris,
        jenis: teksWajib(),
        keterangan: catatanSchema,
        ...v.entriesFromList(['fotoSebelumUrls', 'fotoSementaraUrls', 'fotoSesudahUrls'], fotoTersimpan),
      }),
    ),
  ),
});
export type Anak = v.InferOutput<typeof anakSchema>;

/** Currents of the phases and the neutral, then the voltages between phases and from a phase to the neutral. */
export const TITIK_UKUR = ['r', 's', 't', 'n', 'ff', 'fn'] as const;

/**
 * Uses the same columns for the report as a whole and for each direction: with `TITIK_UKUR` both
 * get r, s, t, n, ff and fn. `tiapJurusan` adds entries to the directions alone. `jurusan` may be
 * left out, but if sent it holds 2 to 20 rows, so a single direction is refused.
 */
function pengukuran(kolom: readonly string[], tiapJurusan: v.ObjectEntries = {}) {
  const bacaan = v.entriesFromList(kolom, angka);
  const jurusan = v.strictObject({ id: idSchema, nomor: v.pipe(v.number(), v.integer()), ...tiapJurusan, ...bacaan });
  return {
    tanggal: tanggalSchema,
    ...posisi,
    keterangan: catatanSchema,
    ...bacaan,
    mode: v.optional(v.picklist(['INDUK', 'JURUSAN'])),
    jurusan: v.optional(v.pipe(v.array(jurusan), v.minLength(2), v.maxLength(20))),
  };
}

/** The fields of one family of reports, by when a phone may send them. */
export interface Isian {
  selalu: v.ObjectEntries;
  hanyaBaru?: v.ObjectEntries;
  hanyaUbah?: v.ObjectEntries;
}

const vegetasi = {
  tanggal: tanggalSchema,
  statusPadam: v.picklist(['PADAM', 'TANPA PADAM']),
  ...unit,
  ...jaringan,
  ...posisi,
  jenisPohon: teksWajib(),
  kondisiPekerjaan: v.optional(v.array(v.string())),
};
/**
 * `jumlah` takes whole numbers from 0 to 9999: 0 passes, 2.5 does not.
 */
const eksekusi = {
  ...vegetasi,
  eksekusi: v.picklist(['PANGKAS', 'TEBANG']),
  jumlah: v.pipe(antara(0, 9999), v.integer()),
  catatan: catatanSchema,
};
const asalEksekusi = {
  temuanId: teks(),
  koordinatSource: v.nullish(v.picklist(['GPS', 'EXIF', 'OCR', 'MANUAL', 'MAP'])),
};

export const ISIAN_ROW: Isian = { selalu: eksekusi, hanyaBaru: asalEksekusi };
export const ISIAN_P0: Isian = { selalu: eksekusi, hanyaBaru: { ...asalEksekusi, subUlp: teks() } };

export const ISIAN_PENEBANGAN: Isian = {
  selalu: { ...vegetasi, diameter: teksWajib(60), jumlahPohon: antara(0, 9999), keterangan: catatanSchema },
  hanyaBaru: { subUlp: teks(), ...EKSEKUTOR },
};

/**
 * Picklists compare exact text, so 'Tanpa Padam' here and 'TANPA PADAM' in `vegetasi` are not
 * interchangeable.
 */
export const ISIAN_KMS: Isian = {
  selalu: {
    tanggal: tanggalSchema,
    tahap: v.picklist(['Rencana', 'Realisasi']),
    statusPadam: v.picklist(['Tanpa Padam', 'Padam']),
    ...unit,
    ...jaringan,
    rencanaKms: antara(0, 99_999),
    realisasiKms: v.nullish(antara(0, 99_999)),
    catatan: catatanSchema,
    ruas: v.optional(
      v.pipe(v.array(v.strictObject({ penyulang: teksWajib(), zona: teks(), segmen: teksWajib() })), v.maxLength(30)),
    ),
  },
};

const pemeliharaan = { tanggal: tanggalSchema, ...unit, ...posisi, keterangan: catatanSchema };

export const ISIAN_JTMR: Isian = {
  selalu: { ...pemeliharaan, ...jaringan, temuanId: teks() },
  hanyaBaru: EKSEKUTOR,
};

export const ISIAN_PEMELIHARAAN_GARDU: Isian = {
  selalu: { ...pemeliharaan, ...gardu, namaGardu: teks(300), asetGarduId: teks() },
  hanyaBaru: { ...EKSEKUTOR, ...workOrder },
};

export const ISIAN_PENGUKURAN: Isian = {
  selalu: { ...pengukuran(TITIK_UKUR), data: v.object({ waktu: v.picklist(['Siang', 'Malam']) }) },
  hanyaBaru: { ...unit, ...gardu, ...workOrder },
  hanyaUbah: { kvaTotal: angka },
};

/**
 * Six points give twelve columns, in pairs: rSebelum, rSesudah, sSebelum and so on.
 */
const keduaSisi = TITIK_UKUR.flatMap((titik) => [`${titik}Sebelum`, `${titik}Sesudah`]);

/**
 * Materials are among the report's own fields here. Their rows refuse `urutan` and `tempClientId`,
 * since `baris` is not spread in.
 */
export const ISIAN_PENYEIMBANGAN: Isian = {
  selalu: {
    ...pengukuran(keduaSisi, { diseimbangkan: v.optional(v.boolean()) }),
    materials: v.optional(v.array(v.strictObject(material))),
  },
  hanyaBaru: { ...unit, ...gardu, ...EKSEKUTOR, ...workOrder },
  hanyaUbah: { fotoEvidenGarduHapus: v.array(v.string()), fotoEvidenPekerjaanHapus: v.array(v.string()) },
};
