import * as v from 'valibot';

import {
  amplop,
  angkaOpsional,
  daftarLaporan,
  objekBebas,
  pembuat,
  rekaman,
  sampaiKodeGardu,
  sesudahKodeGardu,
  teksOpsional,
  waktuCatat,
} from './dasar';

/** Where the load is measured: at the busbar, or at each outgoing direction. */
export const MODE_PENGUKURAN = ['INDUK', 'JURUSAN'] as const;
export type ModePengukuran = (typeof MODE_PENGUKURAN)[number];

export const MIN_JURUSAN = 2;
export const MAX_JURUSAN = 20;

/** Currents of the phases and the neutral in A, voltages between phases and to the neutral in V. */
const bacaan = {
  ...v.entriesFromList(['r', 's', 't', 'n', 'ff', 'fn'], angkaOpsional),
  ...v.entriesFromList(['fotoRUrl', 'fotoSUrl', 'fotoTUrl', 'fotoNUrl', 'fotoFfUrl', 'fotoFnUrl'], teksOpsional),
};

export const pengukuranJurusanSchema = rekaman({
  id: v.string(),
  nomor: v.pipe(v.number(), v.integer()),
  ...bacaan,
});
export type PengukuranJurusan = v.InferOutput<typeof pengukuranJurusanSchema>;

export const pengukuranGarduSchema = rekaman({
  ...sampaiKodeGardu,
  ...sesudahKodeGardu,
  ...bacaan,
  waktu: teksOpsional,
  mode: v.optional(v.picklist(MODE_PENGUKURAN)),
  kvaTotal: angkaOpsional,
  jurusan: v.optional(v.array(pengukuranJurusanSchema)),
  ...pembuat,
  data: v.optional(objekBebas),
  ...waktuCatat,
});
export type PengukuranGardu = v.InferOutput<typeof pengukuranGarduSchema>;
export const pengukuranGarduListResponseSchema = daftarLaporan(pengukuranGarduSchema);
export const pengukuranGarduDetailResponseSchema = amplop({ laporan: pengukuranGarduSchema });
