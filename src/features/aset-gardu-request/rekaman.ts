import { bacaEviden } from '@/features/gardu/rekaman';
import { objectAnswer } from '@/shared/api/http';
import { riwayatLaporan } from '@/shared/laporan/rekaman';
import { isPlainObject, type PlainObject } from '@/shared/util/json';
import { angkaAtauNull, daftarDari, objekAtauKosong, sebagaiTeks, teksAtauNull } from '@/shared/util/nilai';

import { normalizeRequestStatus } from './aturan/model';

/** A request as lists have it: its photos and its history would take as long to read as all the rest of it. */
export type AsetGarduRequestRow = ReturnType<typeof bacaBaris>;
const bacaBaris = (isi: PlainObject) => ({
  id: sebagaiTeks(isi.id),
  /** The server's number of the request. */
  idRequest: sebagaiTeks(isi.idRequest),
  status: normalizeRequestStatus(isi.status),
  up3: teksAtauNull(isi.up3),
  ulp: teksAtauNull(isi.ulp),
  kodeGardu: teksAtauNull(isi.kodeGardu),
  payload: objekAtauKosong(isi.payload),
  /** The substation that a request changes, and its data when the request was made. */
  targetAsetGarduId: teksAtauNull(isi.targetAsetGarduId),
  baseSnapshot: isPlainObject(isi.baseSnapshot) ? isi.baseSnapshot : null,
  submittedBy: teksAtauNull(isi.submittedBy),
  submittedByName: teksAtauNull(isi.submittedByName),
  submittedByEmail: teksAtauNull(isi.submittedByEmail),
  verifiedByName: teksAtauNull(isi.verifiedByName),
  rejectReason: teksAtauNull(isi.rejectReason),
  createdAt: teksAtauNull(isi.createdAt),
  updatedAt: teksAtauNull(isi.updatedAt),
});

/** A request from the server, from a copy on the phone or from the outbox. */
export type AsetGarduRequest = ReturnType<typeof bacaPengajuan>;
export const bacaPengajuan = (isi: PlainObject) => ({
  ...bacaBaris(isi),
  eviden: bacaEviden(isi.eviden),
  workflowHistory: riwayatLaporan(isi),
});

export type AsetGarduRequestList = ReturnType<typeof bacaDaftarPengajuan>;
export function bacaDaftarPengajuan(jawaban: unknown) {
  const isi = objectAnswer(jawaban);
  const request = daftarDari(isi.request, (satu) => (sebagaiTeks(satu.id) ? bacaBaris(satu) : null));
  return { request, total: angkaAtauNull(isi.total) ?? 0 };
}
