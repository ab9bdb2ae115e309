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
import { isian } from './isian';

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

export const garduListQuerySchema = isian({
  ulp: v.optional(v.string()),
  up3: v.optional(v.string()),
  search: v.optional(v.string()),
  limit: v.optional(v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(5000))),
  offset: v.optional(v.pipe(v.number(), v.integer(), v.minValue(0))),
});
export type GarduListQuery = v.InferOutput<typeof garduListQuerySchema>;

/**
 * Whether two substations share an SSOT number. Two without one (null) count as duplicates too.
 * @public The app itself doesn't call it.
 */
export function isDuplicateSsot(
  ssotNumber: number | null,
  gardu: readonly { ssotNumber?: number | null | undefined }[],
): boolean {
  return gardu.some((satu) => satu.ssotNumber === ssotNumber);
}
