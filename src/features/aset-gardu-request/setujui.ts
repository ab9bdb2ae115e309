import { fmtVal } from '@/features/gardu/aturan/riwayat';
import { bacaEviden, FIELD_LABEL } from '@/features/gardu/rekaman';
import { apiClient } from '@/shared/api/client';
import { runLaporanAction, type LaporanActionResult } from '@/shared/laporan/aksi';
import { beritahuSekali } from '@/shared/laporan/beritahu-sekali';
import { editLaporan } from '@/shared/laporan/edit';
import { BUTUH_KONEKSI, harusOnline, OnlineRequiredError } from '@/shared/laporan/online';
import { MutationRejectedError } from '@/shared/mutation-queue/settle';
import { photoIdentity } from '@/shared/offline/record-photos';
import { detailEndpoint } from '@/shared/offline/server-record';
import type { PlainObject } from '@/shared/util/json';
import { objekAtauKosong, sebagaiTeks } from '@/shared/util/nilai';
import { gabungTeks } from '@/shared/util/teks';
import { toInstant } from '@/shared/util/wita';
import { same } from '@/shared/versi/bentrok';

import { bacaKolom } from './aturan/banding';
import { KOLOM, type ModePengajuan } from './aturan/model';
import { pengajuanUbahKini } from './di-server';
import { MODUL_BY_MODE } from './ragam';
import type { AsetGarduRequest } from './rekaman';

/**
 * The photos of the register that the request lacks, counted by kind. Where nobody has changed the substation since the request was
 * made, its author has taken them out himself.
 */
function fotoTerhapus(gardu: PlainObject, { eviden, createdAt }: AsetGarduRequest): string[] {
  if (!(toInstant(sebagaiTeks(gardu.updatedAt)) > toInstant(createdAt ?? ''))) return [];
  const tetap = new Set(eviden.flatMap(({ fotoUrls }) => fotoUrls.map(photoIdentity)));
  return bacaEviden(gardu.eviden).flatMap(({ jenis, fotoUrls }) => {
    const hilang = fotoUrls.filter((url) => !tetap.has(photoIdentity(url))).length;
    return hilang > 0 ? `${hilang} foto ${jenis}` : [];
  });
}

/** The substation that a request changes, as the register has it. Empty when the server doesn't give it. */
async function bacaGardu(id: string): Promise<PlainObject> {
  const jawaban = await harusOnline(apiClient.get(detailEndpoint('aset_gardu', id))).catch((failure: unknown) => {
    if (failure instanceof OnlineRequiredError) throw failure;
    return null;
  });
  return objekAtauKosong(jawaban?.data);
}

/**
 * Takes what others have changed of the substation since into a request whose author has left that alone. Returns the request as it is
 * then: unchanged when the server doesn't let its approver do so.
 */
async function mutakhirkan(pengajuan: AsetGarduRequest, gardu: PlainObject): Promise<AsetGarduRequest> {
  const { id: laporanId, payload: semula, baseSnapshot } = pengajuan;
  const { payload, up3, ulp } = pengajuanUbahKini({ payload: semula }, { payload: baseSnapshot }, gardu);
  if (same(payload, semula)) return pengajuan;
  const edit = { modul: MODUL_BY_MODE.update, laporanId, asli: pengajuan, changes: { payload, up3, ulp } };
  try {
    const { outcome } = await editLaporan(edit);
    if (outcome === 'queued') throw new OnlineRequiredError(BUTUH_KONEKSI);
  } catch (failure) {
    if (failure instanceof MutationRejectedError) return pengajuan;
    throw failure;
  }
  return { ...pengajuan, payload: objekAtauKosong(payload) };
}

/**
 * What others have changed of the substation since the request was made, and its approval would undo, in words that go on
 * "Persetujuan akan".
 */
function yangDikembalikan(pengajuan: AsetGarduRequest, gardu: PlainObject): string {
  const { payload, baseSnapshot } = pengajuan;
  const kolomLama = KOLOM.flatMap((kolom) => {
    const [kini, diajukan] = [gardu[kolom], bacaKolom(payload, kolom)];
    const tetap = !(kolom in gardu) || [diajukan, bacaKolom(baseSnapshot, kolom)].some((lain) => same(lain, kini));
    return tetap ? [] : `${FIELD_LABEL[kolom]} ${fmtVal(kini)} menjadi ${fmtVal(diajukan)}`;
  });
  const foto = fotoTerhapus(gardu, pengajuan);
  return gabungTeks(' dan ', [
    kolomLama.length > 0 && `mengganti ${kolomLama.join(', ')}`,
    foto.length > 0 && `menghapus ${foto.join(', ')}`,
  ]);
}

/** The request with which the register loses no change of others, unless the approver has been told of that. */
async function tanpaMengembalikan(pengajuan: AsetGarduRequest): Promise<AsetGarduRequest> {
  const { id, baseSnapshot, targetAsetGarduId } = pengajuan;
  if (!baseSnapshot || !targetAsetGarduId) return pengajuan;
  const gardu = await bacaGardu(targetAsetGarduId);
  const kini = await mutakhirkan(pengajuan, gardu);
  const dikembalikan = yangDikembalikan(kini, gardu);
  if (dikembalikan) {
    const pesan = `Data gardu ini sudah diubah setelah pengajuannya dibuat. Persetujuan akan ${dikembalikan}. Setujui sekali lagi bila itu benar, atau tolak supaya pengaju memperbaruinya.`;
    beritahuSekali(`pengajuan ${id}`, { keadaan: dikembalikan, pesan });
  }
  return kini;
}

/**
 * Approves a request as the approver saw it. One that changes a substation writes all of its data into the register: also what
 * its author has left alone, as it was then. That is brought up to date first.
 */
export async function setujuiPengajuan(mode: ModePengajuan, pengajuan: AsetGarduRequest): Promise<LaporanActionResult> {
  const { id, status, updatedAt, payload } = await tanpaMengembalikan(pengajuan);
  const sasaran = { modul: MODUL_BY_MODE[mode], laporanId: id };
  return runLaporanAction({ ...sasaran, action: 'approve', from: status, versi: updatedAt, isi: payload });
}
