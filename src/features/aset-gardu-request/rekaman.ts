import { objectAnswer } from '@/shared/api/http';
import { riwayatLaporan } from '@/shared/laporan/rekaman';
import { isPlainObject, type PlainObject } from '@/shared/util/json';
import { angkaAtauNull, daftarDari, daftarTeks, objekAtauKosong, sebagaiTeks, teksAtauNull } from '@/shared/util/nilai';

import { normalizeRequestStatus, type AsetGarduRequest, type AsetGarduRequestRow } from './aturan/model';

const bacaBaris = (isi: PlainObject): AsetGarduRequestRow => ({
  id: sebagaiTeks(isi.id),
  idRequest: sebagaiTeks(isi.idRequest),
  status: normalizeRequestStatus(isi.status),
  up3: teksAtauNull(isi.up3),
  ulp: teksAtauNull(isi.ulp),
  kodeGardu: teksAtauNull(isi.kodeGardu),
  payload: objekAtauKosong(isi.payload),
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
export const bacaPengajuan = (isi: PlainObject): AsetGarduRequest => ({
  ...bacaBaris(isi),
  eviden: daftarDari(isi.eviden, ({ jenis, fotoUrls }) => ({
    jenis: sebagaiTeks(jenis),
    fotoUrls: daftarTeks(fotoUrls),
  })),
  workflowHistory: riwayatLaporan(isi),
});

export interface AsetGarduRequestList {
  request: AsetGarduRequestRow[];
  total: number;
}

export function bacaDaftarPengajuan(jawaban: unknown): AsetGarduRequestList {
  const isi = objectAnswer(jawaban);
  const request = daftarDari(isi.request, (satu) => (sebagaiTeks(satu.id) ? bacaBaris(satu) : null));
  return { request, total: angkaAtauNull(isi.total) ?? 0 };
}
