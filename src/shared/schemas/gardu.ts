import * as v from 'valibot';

import {
  amplop,
  angkaOpsional,
  daftarTeks,
  hitungan,
  jaringan,
  kunciUnit,
  pembuat,
  posisi,
  rekaman,
  teksOpsional,
  unit,
  waktuCatat,
} from './dasar';

export const garduEvidenSchema = amplop({ jenis: v.string(), fotoUrls: daftarTeks });
export type GarduEviden = v.InferOutput<typeof garduEvidenSchema>;

/** The register holds them in any case and with blanks around; they are compared with the known ones. */
const status = v.nullish(v.pipe(v.string(), v.trim(), v.toLowerCase()));

export const garduSchema = rekaman({
  id: v.string(),
  legacyId: teksOpsional,
  kodeGardu: v.string(),
  ssotNumber: angkaOpsional,
  ...unit,
  subUlp: teksOpsional,
  ...kunciUnit,
  ...jaringan,
  alamat: teksOpsional,
  ...posisi,
  jenis: teksOpsional,
  merk: teksOpsional,
  /** In kVA. */
  kapasitas: angkaOpsional,
  fasa: angkaOpsional,
  tap: teksOpsional,
  tahun: teksOpsional,
  noSeriTrafo: teksOpsional,
  arahSequence: teksOpsional,
  owner: teksOpsional,
  statusOperasi: status,
  statusGardu: status,
  ...pembuat,
  updatedBy: teksOpsional,
  updatedByName: teksOpsional,
  ...waktuCatat,
  eviden: v.optional(v.array(garduEvidenSchema), []),
});
export type Gardu = v.InferOutput<typeof garduSchema>;
export const garduListResponseSchema = amplop({ ...hitungan, gardu: v.array(garduSchema) });
