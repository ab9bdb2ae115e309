import { JENIS_FOTO, type JenisFoto } from '@/features/gardu/foto';
import type { GarduEviden } from '@/features/gardu/rekaman';
import { hasilTakPasti } from '@/shared/api/client';
import { useAuth } from '@/shared/auth/store';
import { getDb } from '@/shared/db/sqlite';
import type { NewPhoto } from '@/shared/form/photos';
import { mutasiAjukan, runLaporanAction, tungguLangkah, type LaporanActionResult } from '@/shared/laporan/aksi';
import { editLaporan, mutasiEdit } from '@/shared/laporan/edit';
import { failureText, log } from '@/shared/monitoring/log';
import { emitRecordChanged } from '@/shared/mutation-queue/acara';
import { MutationRejectedError } from '@/shared/mutation-queue/settle';
import { mergeSnapshotChain } from '@/shared/offline/merge-pending';
import { ubahSalinan } from '@/shared/offline/offline-cache';
import { simpanBersama } from '@/shared/sync/simpan-bersama';
import {
  buangTandaTerima,
  sisipkanTandaTerima,
  SudahTerkirimError,
  type TandaTerima,
} from '@/shared/sync/tanda-terima';
import { SECOND_MS } from '@/shared/util/durasi';
import { elapsed } from '@/shared/util/elapsed';
import { objekAtauKosong } from '@/shared/util/nilai';
import { nowIsoUtc } from '@/shared/util/wita';

import { pengajuanApi, pesanUnggahGagal } from './api';
import {
  formToPayload,
  fotoStateFromEviden,
  perJenis,
  type AsetForm,
  type AsetGarduRequestMutationPayload,
  type AsetGarduRequestPayload,
  type ModePengajuan,
  type RequestStatus,
} from './aturan/model';
import { rencanaSimpan, type FotoGagal, type SaveAsetGarduRequestResult } from './aturan/simpan';
import type { GarduDilihat } from './di-server';
import type { FotoBerangkat } from './form/foto-tertinggal';
import { MODUL_BY_MODE } from './ragam';
import { bacaPengajuan } from './rekaman';

export interface SaveAsetGarduRequestInput {
  mode: ModePengajuan;
  /** Made when the form opens, so that a second try goes on with the same request. */
  requestId: string;
  /** Null while the request doesn't exist. */
  status: RequestStatus | null;
  /** The record that the form was filled from, as it was read. */
  asli?: object;
  /** What is kept of an existing request's form while it is saved. */
  draftId?: string | null;
  /** Of a new request's form. As long as the outbox has its save, what is kept of the form isn't offered again. */
  tandaTerima?: TandaTerima;
  /** Sends the request to the approver. */
  publish: boolean;
  /** The entries, with the units under which the request is stored. */
  form: AsetForm;
  newFoto: Readonly<Record<JenisFoto, readonly NewPhoto[]>>;
  targetAsetGarduId?: string;
  keptExistingFoto?: AsetGarduRequestMutationPayload['keptExistingFoto'];
  /** Of a new change, what the register has: the data, its photos, and those that are kept with the addresses that show them. */
  terdaftar?: { isi: AsetForm; foto: GarduDilihat['foto']; eviden: GarduEviden[] };
  /** Is told where the request stands now, also when a later step fails. */
  onStatus: (status: RequestStatus) => void;
  /** Is given the `asli` of the next save once a change is stored, also when a later step fails. */
  onDiubah: (asli: object | undefined) => void;
  /** Is awaited before a photo is sent: the app may end before the answer. Says whether it has arrived earlier. */
  onFotoBerangkat?: (foto: NewPhoto, keberangkatan: FotoBerangkat) => Promise<boolean>;
  /** Is told of the photo of this kind that was sent last, once it is known that the server doesn't have it. */
  onFotoTakSampai?: (jenis: JenisFoto) => void;
  onFotoSampai: (foto: NewPhoto) => void;
  onFotoProgress: (progress: { jenis: JenisFoto; doneCount: number; totalCount: number }) => void;
}

interface Data {
  payload: AsetGarduRequestPayload;
  up3: string | null;
  ulp: string | null;
}

/** A new request as screens show it until the server has it. */
function snapshotBaru(
  { requestId: id, targetAsetGarduId, terdaftar }: SaveAsetGarduRequestInput,
  { payload, up3, ulp }: Data,
) {
  const { user } = useAuth.getState();
  const createdAt = nowIsoUtc();
  const [by, byName, byEmail, byRole] = [user?.id ?? null, user?.name ?? null, user?.email ?? null, user?.role ?? null];
  return {
    id,
    idRequest: '(menunggu sinyal)',
    status: 'DRAFT',
    up3,
    ulp,
    kodeGardu: payload.kodeGardu,
    payload,
    ...(targetAsetGarduId && { targetAsetGarduId }),
    ...(terdaftar && { baseSnapshot: formToPayload(terdaftar.isi) }),
    eviden: terdaftar?.eviden ?? [],
    submittedBy: by,
    submittedByName: byName,
    submittedByEmail: byEmail,
    verifiedBy: null,
    verifiedByName: null,
    verifiedAt: null,
    rejectReason: null,
    appliedHistoryId: null,
    createdAt,
    updatedAt: createdAt,
    workflowHistory: [
      {
        seq: 1,
        action: 'create',
        via: 'mobile',
        at: createdAt,
        by,
        byName,
        byEmail,
        byRole,
        from: '',
        to: 'DRAFT',
        note: null,
      },
    ],
  };
}

/** Waits for the second of two changes, if the first one has reached the server. */
async function lanjutkan(
  pertama: LaporanActionResult,
  berikutId: string | undefined,
  sesudah: () => void,
): Promise<LaporanActionResult> {
  if (pertama.outcome !== 'applied' || !berikutId) return pertama;
  const hasil = await tungguLangkah(berikutId);
  sesudah();
  return hasil;
}

async function createAsetGarduRequest(
  input: SaveAsetGarduRequestInput,
  data: Data,
  ajukan: boolean,
): Promise<LaporanActionResult> {
  const { mode, requestId, targetAsetGarduId, keptExistingFoto, terdaftar, tandaTerima, onStatus } = input;
  if (mode === 'update' && !targetAsetGarduId) throw new Error('targetAsetGarduId wajib untuk mode update');
  const modul = MODUL_BY_MODE[mode];
  const payload: AsetGarduRequestMutationPayload = {
    id: requestId,
    ...data,
    ...(targetAsetGarduId && { targetAsetGarduId }),
    ...(keptExistingFoto && { keptExistingFoto }),
  };
  const seen: GarduDilihat | undefined = terdaftar && { payload: formToPayload(terdaftar.isi), foto: terdaftar.foto };
  const { id, lanjutanId } = await simpanBersama({
    mutation: {
      type: `${modul}.create`,
      resourceType: modul,
      resourceId: requestId,
      payload,
      seen,
      optimisticSnapshot: snapshotBaru(input, data),
    },
    lanjutan: ajukan ? mutasiAjukan(modul, requestId, 'DRAFT') : undefined,
    tandaTerima,
  });
  log.info('pengajuan aset gardu masuk outbox', { modul, requestId, queueId: id });
  // A refused create is taken back with all that hangs on it, so that the form can send it again.
  const dibuat = await tungguLangkah(id, { berikutnya: lanjutanId ? [lanjutanId] : [] });
  onStatus('DRAFT');
  return lanjutkan(dibuat, lanjutanId, () => onStatus('PENDING'));
}

const suntingan = ({ mode, requestId: laporanId, asli }: SaveAsetGarduRequestInput, data: Data) => ({
  modul: MODUL_BY_MODE[mode],
  laporanId,
  asli,
  changes: data,
  optimisticSnapshot: { ...data, kodeGardu: data.payload.kodeGardu },
});

/**
 * The server takes no changes of a request that the approver has refused since its form was opened. The next save then sends it
 * back first, once its author has read why.
 */
async function jelaskanDitolak(
  { mode, requestId, onStatus }: SaveAsetGarduRequestInput,
  failure: unknown,
): Promise<never> {
  if (!(failure instanceof MutationRejectedError) || failure.category !== 'rbac') throw failure;
  const kini = await pengajuanApi.get(mode, requestId).then(bacaPengajuan, () => null);
  if (kini?.status !== 'REJECT') throw failure;
  onStatus('REJECT');
  const alasan = kini.rejectReason ? ` dengan alasan "${kini.rejectReason}"` : '';
  throw new Error(`Pengajuan ini baru saja ditolak${alasan}. Simpan sekali lagi untuk mengirimnya sebagai revisi.`);
}

async function ubah(input: SaveAsetGarduRequestInput, data: Data, ajukan: boolean): Promise<LaporanActionResult> {
  const ajukanDari = ajukan ? 'DRAFT' : undefined;
  const edit = suntingan(input, data);
  const { draftId } = input;
  const { ajukanId, ...diubah } = await editLaporan({ ...edit, ajukanDari, draftId }).catch((failure: unknown) =>
    jelaskanDitolak(input, failure),
  );
  input.onDiubah(mergeSnapshotChain([edit.asli, edit.optimisticSnapshot]) ?? edit.asli);
  return lanjutkan(diubah, ajukanId, () => input.onStatus('PENDING'));
}

const sudahPindah = (failure: unknown) =>
  failure instanceof MutationRejectedError && failure.message.toLowerCase().includes('tidak valid untuk status');

/** The note of a revision. It stays true once all has arrived, since nothing tells the approver's phone of that. */
const DATA_MENYUSUL = 'Ada data atau foto baru. Bila belum terlihat, datanya belum sampai.';

/** The request goes back to the approver first: the server takes no changes of a refused one. */
async function revisi(input: SaveAsetGarduRequestInput, data: Data): Promise<LaporanActionResult> {
  const { mode, requestId, draftId, onStatus } = input;
  const { id, lanjutanId } = await simpanBersama({
    draftId,
    mutation: mutasiAjukan(MODUL_BY_MODE[mode], requestId, 'REJECT', { note: DATA_MENYUSUL }),
    lanjutan: mutasiEdit(suntingan(input, data)),
  });
  try {
    const diajukan = await tungguLangkah(id, { berikutnya: lanjutanId ? [lanjutanId] : [] });
    onStatus('REVISION');
    return await lanjutkan(diajukan, lanjutanId, () => {});
  } catch (failure) {
    // Somebody has decided on the request meanwhile. The server's answer to the change itself says whether that is too late.
    if (!sudahPindah(failure)) throw failure;
    onStatus('REVISION');
    // The first try has named the draft already.
    return ubah({ ...input, draftId: null }, data, false);
  }
}

const jumlahFoto = (foto: SaveAsetGarduRequestInput['newFoto']) => Object.values(foto).flat().length;

/** How many photos of each kind the server has of a request. Null when it doesn't say. */
async function hitungFotoDiServer({ mode, requestId, signal }: Pick<Unggahan, 'mode' | 'requestId' | 'signal'>) {
  try {
    const foto = fotoStateFromEviden(bacaPengajuan(await pengajuanApi.get(mode, requestId, signal)).eviden);
    return perJenis((jenis) => foto[jenis].existing.length);
  } catch {
    return null;
  }
}

/**
 * Notes in the request's offline copy that the server has so many photos of a kind. Without a signal the form would ask for them again.
 * Their addresses come with the next read: until then their place in the record is enough to show them.
 */
async function salinJumlahFoto(
  { mode, requestId }: Pick<SaveAsetGarduRequestInput, 'mode' | 'requestId'>,
  jenis: JenisFoto,
  jumlah: number,
): Promise<void> {
  const lengkapi = (salinan: unknown) => {
    const { eviden } = bacaPengajuan(objekAtauKosong(salinan));
    const fotoUrls = eviden.find((satu) => satu.jenis === jenis)?.fotoUrls ?? [];
    if (fotoUrls.length >= jumlah) return null;
    const baru = Array.from({ length: jumlah - fotoUrls.length }, (_, ke) => `${jenis} ${fotoUrls.length + ke + 1}`);
    return { eviden: [...eviden.filter((satu) => satu.jenis !== jenis), { jenis, fotoUrls: [...fotoUrls, ...baru] }] };
  };
  await ubahSalinan(Date.now(), [[MODUL_BY_MODE[mode], requestId, lengkapi]]).catch((failure: unknown) =>
    log.warn('pengajuan: foto yang sampai gagal dicatat di salinan', { requestId, err: failureText(failure) }),
  );
}

type Unggahan = Pick<SaveAsetGarduRequestInput, 'mode' | 'requestId' | 'newFoto' | 'onFotoSampai'> &
  Partial<Pick<SaveAsetGarduRequestInput, 'onFotoBerangkat' | 'onFotoTakSampai' | 'onFotoProgress'>> & {
    /** Ends the upload that is running. Whether that photo has arrived is then as open as if the app had ended. */
    signal?: AbortSignal;
    /** So long each photo may take. */
    timeoutMs?: number;
  };

/** On a weak signal each photo can take a minute to fail, while the form is waiting. */
const SABAR_MS = 45 * SECOND_MS;

/**
 * Uploads the new photos one after the other. One that fails doesn't keep the others, unless no photo has got through for a while:
 * what is left then follows by itself.
 *
 * The server adds each upload as a further photo, and an upload carries nothing by which it could know one again. So when
 * an answer is lost, the number of photos tells whether that photo has arrived: called missing, it would be taken twice.
 */
export async function unggahFoto(input: Unggahan): Promise<FotoGagal[]> {
  const { mode, requestId, newFoto, signal, timeoutMs, onFotoSampai, onFotoProgress } = input;
  const totalCount = jumlahFoto(newFoto);
  const gagal: FotoGagal[] = [];
  if (totalCount === 0) return gagal;
  let diServer = await hitungFotoDiServer(input);
  let terakhirSampai = elapsed();
  async function unggah(jenis: JenisFoto, uri: string): Promise<void> {
    try {
      await pengajuanApi.unggahFoto(mode, requestId, { jenis, uri, signal, timeoutMs });
      if (diServer) diServer[jenis]++;
    } catch (failure) {
      if (!diServer || signal?.aborted || !hasilTakPasti(failure)) throw failure;
      const sebelum = diServer[jenis];
      // If they can't be counted now, this photo may have arrived all the same. The next one must not be taken for it.
      diServer = await hitungFotoDiServer(input);
      if (!diServer || diServer[jenis] <= sebelum) throw failure;
    }
  }
  let doneCount = 0;
  for (const jenis of JENIS_FOTO) {
    for (const [index, foto] of newFoto[jenis].entries()) {
      const gagalTerakhir = gagal.at(-1);
      if (gagalTerakhir && elapsed() - terakhirSampai > SABAR_MS) {
        gagal.push({ jenis, index, message: gagalTerakhir.message });
        continue;
      }
      const sudahSampai = await input.onFotoBerangkat?.(foto, { jenis, diServer: diServer?.[jenis] ?? null });
      try {
        if (!sudahSampai) await unggah(jenis, foto.uri);
        onFotoSampai(foto);
        terakhirSampai = elapsed();
        if (diServer) await salinJumlahFoto(input, jenis, diServer[jenis]);
      } catch (failure) {
        if (diServer && !signal?.aborted) input.onFotoTakSampai?.(jenis);
        gagal.push({ jenis, index, message: pesanUnggahGagal(failure) });
      }
      onFotoProgress?.({ jenis, doneCount: ++doneCount, totalCount });
    }
  }
  if (gagal.length < totalCount) {
    emitRecordChanged({ resourceType: MODUL_BY_MODE[mode], resourceId: requestId, where: 'server' });
  }
  return gagal;
}

async function simpan(input: SaveAsetGarduRequestInput): Promise<SaveAsetGarduRequestResult> {
  const { mode, requestId, status, publish, form, newFoto, tandaTerima, onStatus } = input;
  const fotoBaru = jumlahFoto(newFoto);
  const rencana = rencanaSimpan({ status, publish, fotoBaru });
  const data = { payload: formToPayload(form), up3: form.up3.trim() || null, ulp: form.ulp.trim() || null };
  const bersama = rencana.ajukan === 'bersama';
  const disimpan =
    rencana.data === 'revisi'
      ? await revisi(input, data)
      : await (rencana.data === 'buat' ? createAsetGarduRequest : ubah)(input, data, bersama);
  // The receipt of a new request's create went with the failure of a later step.
  if (tandaTerima && rencana.data !== 'buat') await sisipkanTandaTerima(getDb(), tandaTerima).catch(() => {});

  const diServer = disimpan.outcome === 'applied';
  const fotoErrors = diServer ? await unggahFoto(input) : [];
  const fotoDeferred = diServer ? 0 : fotoBaru;
  const menungguFoto = rencana.ajukan === 'setelah-foto';
  const tertahanDraf = menungguFoto && fotoErrors.length + fotoDeferred > 0;
  let { outcome } = disimpan;
  if (menungguFoto && !tertahanDraf) {
    const modul = MODUL_BY_MODE[mode];
    ({ outcome } = await runLaporanAction({ modul, laporanId: requestId, action: 'submit_new', from: 'DRAFT' }));
    onStatus('PENDING');
  }
  return { requestId, fotoErrors, fotoDeferred, tertahanDraf, outcome };
}

/** The requests whose receipt has to go, since their save has failed. A full phone keeps it for a while. */
const gagalDisimpan = new Set<string>();

async function lepasTandaTerima(requestId: string): Promise<void> {
  gagalDisimpan.add(requestId);
  await buangTandaTerima(getDb(), requestId).then(
    () => gagalDisimpan.delete(requestId),
    () => {},
  );
}

/**
 * Saves a request. Its data goes through the outbox; the photos follow at once if the server has the data by then. Otherwise the
 * result says how many are missing, and they follow later (`form/foto-menyusul.ts`). A new request that lacks them isn't sent to the
 * approver.
 */
export async function saveAsetGarduRequest(input: SaveAsetGarduRequestInput): Promise<SaveAsetGarduRequestResult> {
  const { tandaTerima, requestId } = input;
  if (gagalDisimpan.has(requestId)) await lepasTandaTerima(requestId);
  try {
    return await simpan(input);
  } catch (failure) {
    // The form goes on. What is kept of it is offered again if the app ends now.
    const adaDiAntrean = failure instanceof SudahTerkirimError;
    if (tandaTerima && !adaDiAntrean) await lepasTandaTerima(requestId);
    throw failure;
  }
}
