import * as v from 'valibot';

import { FOTO_GROUPS, LAPORAN_TYPES } from './jenis';

const MAKS_BYTE = 50 * 1024 * 1024;

const koordinat = (batas: number) => v.nullish(v.pipe(v.number(), v.minValue(-batas), v.maxValue(batas)));
const bebas = v.nullish(v.string());

const fotoEnqueueSchema = v.object({
  laporanType: v.picklist(LAPORAN_TYPES),
  laporanId: v.pipe(v.string(), v.minLength(1, 'laporanId tidak boleh kosong')),
  group: v.picklist(FOTO_GROUPS),
  index: v.pipe(v.number(), v.integer(), v.minValue(0), v.maxValue(50)),
  sourceUri: v.pipe(
    v.string(),
    v.minLength(1, 'sourceUri tidak boleh kosong'),
    v.regex(/^(file:\/\/|\/)/, 'Path foto harus file:// atau absolute path'),
  ),
  /** The photo's address in its form, where `sourceUri` is a smaller copy of it. */
  formUri: v.optional(v.string()),
  latitude: koordinat(90),
  longitude: koordinat(180),
  /** Bytes. */
  fileSize: v.optional(v.pipe(v.number(), v.integer(), v.minValue(0), v.maxValue(MAKS_BYTE, 'File maksimal 50MB'))),
  subPath: bebas,
  /** "v2": the photo goes to the server with its hash. Without it, to the address of its report. */
  endpoint: bebas,
  fotoHash: bebas,
  phasa: bebas,
  whenSlot: bebas,
  /** The part of the report that it belongs to: its id from this phone, and the server's as soon as it's known. */
  parentChildTempId: bebas,
  parentChildId: bebas,
  /**
   * The addresses that its list had when it was added, for a list to which several people add photos. It then takes the
   * place of none but those that it replaces.
   */
  knownUrls: v.nullish(v.custom<readonly string[]>(Array.isArray)),
  /** These, as `photoIdentity` names them. Only one of them is there: each has taken the place of the one before. */
  replaces: v.nullish(v.custom<readonly string[]>(Array.isArray)),
  /**
   * It gets a row of its own even when the same photo waits for the same place already. An edit whose lists replace the
   * server's needs that: the waiting photo would go before it, and be wiped.
   */
  barisSendiri: v.optional(v.boolean()),
});
export type FotoEnqueueInput = v.InferInput<typeof fotoEnqueueSchema>;

export class ValidationError extends Error {
  override name = 'ValidationError';

  constructor(
    readonly field: string,
    readonly detail: string,
  ) {
    super(`${field}: ${detail}`);
  }
}

/** Throws the first thing that is wrong. */
function periksa(schema: v.GenericSchema, nilai: unknown, cadangan: { field: string; detail: string }): void {
  const hasil = v.safeParse(schema, nilai, { abortEarly: true });
  if (hasil.success) return;
  const [masalah] = hasil.issues;
  throw new ValidationError(v.getDotPath(masalah) ?? cadangan.field, masalah.message || cadangan.detail);
}

export function validateFotoEnqueue(input: FotoEnqueueInput): void {
  periksa(fotoEnqueueSchema, input, { field: 'unknown', detail: 'Validasi foto gagal' });
}

const posisiGps = (nama: string, batas: number) => {
  const diLuar = `${nama} harus -${batas} s/d ${batas}`;
  return v.pipe(
    v.number(),
    v.notValue(0, `${nama} 0 tidak valid (belum ambil GPS?)`),
    v.minValue(-batas, diLuar),
    v.maxValue(batas, diLuar),
  );
};

const koordinatGpsSchema = v.object({ latitude: posisiGps('Latitude', 90), longitude: posisiGps('Longitude', 180) });

/**
 * For positions that must come from the GPS, which answers 0 as long as it has none.
 * @public The app itself doesn't call it.
 */
export function validateKoordinat(latitude: number, longitude: number): void {
  periksa(koordinatGpsSchema, { latitude, longitude }, { field: 'koordinat', detail: 'Koordinat invalid' });
}

/** Whether a photo lies on this phone, and not on the server. */
export function isLocalUri(uri: string | null | undefined): boolean {
  return /^(file:\/\/|content:\/\/|ph:\/\/|assets-library:\/\/|\/)/.test(uri ?? '');
}
