import { isServersVerdict, UNKNOWN_ANSWER } from '@/shared/api/http';
import { useAuth } from '@/shared/auth/store';
import { getQueueStats } from '@/shared/foto-queue/queue/hitung';
import { failureText, log } from '@/shared/monitoring/log';
import { typeDroppedAfter } from '@/shared/mutation-queue/queue/hasil';
import { getGivenUpChanges, getShownChanges, type ShownChange } from '@/shared/mutation-queue/queue/rekaman';
import { isStatusMove, REFUSED } from '@/shared/mutation-queue/row';
import { mergeSnapshotChain, unwrapSnapshot, VERSION_MARK } from '@/shared/offline/merge-pending';
import { cacheDetail } from '@/shared/offline/offline-cache';
import type { OfflineDownload } from '@/shared/offline/row';
import { getOfflineData, updateLastAccessed } from '@/shared/offline/service';
import { listKind } from '@/shared/offline/write-cache';
import { buatAcara } from '@/shared/util/acara';
import { changedAt } from '@/shared/versi/seen-version';

import { dariPerubahan, denganPerubahanMenunggu, isCreate, masihMenunggu, perluDilapis } from './lapisan';

export type Sumber =
  | 'none'
  /** The offline copy. */
  | 'local'
  | 'http'
  /** The offline copy, since the server couldn't be read. */
  | 'stale-http'
  /** The snapshots of its changes in the outbox. */
  | 'pending';

export interface HasilBaca<Rekaman> {
  data: Rekaman | undefined;
  source: Sumber;
  /** When the server was asked for `data`, by the phone's clock. It holds all that had been accepted until then. */
  dibaca: number | null;
  /** Why there is nothing to show. */
  error: unknown;
  /** Why the offline copy is shown instead of the server's record. */
  httpError: unknown;
  /** Its create still waits, or was given up. The source doesn't tell that: a create writes an offline copy too. */
  belumDiServer: boolean;
  /** The server has refused to create it, and its form can be opened again as a draft. */
  bisaJadiDraf: boolean;
  /** The server doesn't know the record any more: somebody has deleted it, or it lies outside the user's area. */
  sudahTiada: boolean;
  /** A change of the user's is shown that the server hasn't accepted. */
  adaYangMenunggu: boolean;
  /** The server has refused a change, for now or for good. One that was given up isn't in what is shown, unless it is a create. */
  adaYangDitolak: boolean;
  /** The refused change that the others were dropped for, with the server's reason. One to the content counts first. */
  penolakan: Pick<ShownChange, 'last_error' | 'error_category'> | null;
  /** Why the server doesn't take a waiting change although it answers. */
  alasanMacet: string | null;
  /** Only moves of the status were refused. What the user wrote has arrived, or still may. */
  hanyaStatusDitolak: boolean;
}

export const BELUM_TERBACA = {
  data: undefined,
  source: 'none',
  dibaca: null,
  error: null,
  httpError: null,
  belumDiServer: false,
  bisaJadiDraf: false,
  sudahTiada: false,
  adaYangMenunggu: false,
  adaYangDitolak: false,
  penolakan: null,
  alasanMacet: null,
  hanyaStatusDitolak: false,
} as const satisfies HasilBaca<never>;

/** What the server has just told of a record. */
export interface RekamanDibaca {
  kind: string;
  resourceId: string;
  status: unknown;
}

/** Tells how the server has a record that somebody looks at. A colleague may have moved it since its lists were read. */
export const { dengarkan: onRekamanDibaca, umumkan: umumkanDibaca } = buatAcara<RekamanDibaca>();

/** There is no network, and the phone has no trace of the record. */
export class TidakTersediaError extends Error {
  override readonly name = 'TidakTersediaError';

  constructor() {
    super('not_available');
  }
}

/** The ids of records that were asked for by their code, which is all that some links know. */
const idDariKode = new Map<string, string>();

/** The id under which the phone keeps a record, once an answer has told it. Until then it is what was asked for. */
export const idRekaman = (kind: string, diminta: string) => idDariKode.get(`${kind}:${diminta}`) ?? diminta;

interface Permintaan<Rekaman> {
  kind: string;
  /** Its id, or its code where the server takes that too. */
  resourceId: string;
  httpFetch: () => Promise<Rekaman>;
  online: boolean;
  /** Once it is aborted, the read neither tells nor stores anything more. */
  signal: AbortSignal;
  /** The rows of its list are whole records: one of them stands in for a record that was never opened. */
  barisUtuh?: boolean;
  /** When the server was asked, if `httpFetch` only hands over its answer. */
  ditanya?: number;
}

/** Reads go on without what can't be read from the phone, but somebody must hear of it. */
const tanpa =
  <Hasil>(bagian: string, hasil: Hasil) =>
  (failure: unknown): Hasil => {
    log.warn(`[baca-rekaman] ${bagian} gagal`, { err: failureText(failure) });
    return hasil;
  };

/** Marks a record that is exactly as the server has it. */
const denganTanda = <Rekaman>(rekaman: Rekaman) =>
  (mergeSnapshotChain([rekaman, { [VERSION_MARK]: true }]) as Rekaman | null) ?? rekaman;

type Dicari = Pick<Permintaan<unknown>, 'kind' | 'resourceId' | 'barisUtuh'>;

/** What the phone knows of a record. */
interface DiHp<Rekaman> {
  /** The changes that wait or were accepted in the last minutes, whoever made them, and the user's own among them. */
  perubahan: readonly ShownChange[];
  milikSendiri: readonly ShownChange[];
  /** The user's changes that were given up. */
  gagal: readonly ShownChange[];
  /** Nothing of it waits here, so that the server's record is whole. */
  semuaSampai: boolean;
  /** What is told of the record beside its data. */
  keadaan: HasilBaca<never>;
  /** The offline copy with the user's waiting changes laid over it. */
  salinan: HasilBaca<Rekaman> | null;
}

/**
 * The copy of a record with the status that its newer row in the list tells. Lists are read more often, and who opens a report that was
 * sent back must not find it still waiting. Its version stays that of the copy, because the rest of it is as old.
 */
function denganStatusDaftar<Rekaman>(salinan: Rekaman, baris: unknown): Rekaman {
  const { status, workflowHistory } = unwrapSnapshot(baris)!;
  const terbaru = {
    ...(status !== undefined && { status }),
    ...(workflowHistory !== undefined && { workflowHistory }),
  };
  return (mergeSnapshotChain([salinan, terbaru]) as Rekaman | null) ?? salinan;
}

/** What is told of the refused changes of a record: those that were given up, and those in conflict. */
function yangDitolak(gagal: readonly ShownChange[], lain: readonly ShownChange[]) {
  const ditolak = [...gagal, ...lain.filter(({ status }) => REFUSED.includes(status))];
  const beralasan = ditolak.filter(({ last_error }) => last_error && !typeDroppedAfter(last_error));
  const penolakan = beralasan.find(({ type }) => !isStatusMove(type)) ?? beralasan[0] ?? null;
  const adaYangDitolak = ditolak.length > 0;
  const hanyaStatusDitolak = adaYangDitolak && ditolak.every(({ type }) => isStatusMove(type));
  return { adaYangDitolak, hanyaStatusDitolak, penolakan };
}

async function bacaYangDiHp<Rekaman>(
  { kind, resourceId, barisUtuh }: Dicari,
  userId: string | undefined,
): Promise<DiHp<Rekaman>> {
  const [antrean, menyerah, foto, sendiri, baris] = await Promise.all([
    getShownChanges({ resourceType: kind, resourceId }).catch(tanpa('baca outbox', null)),
    getGivenUpChanges({ resourceType: kind, resourceId, userId }).catch(tanpa('baca outbox', [])),
    getQueueStats(resourceId).catch(tanpa('baca antrean foto', null)),
    getOfflineData(kind, resourceId).catch(tanpa('baca salinan', null)),
    getOfflineData(listKind(kind), resourceId).catch(tanpa('baca salinan', null)),
  ]);
  const tersimpan = sendiri ?? (barisUtuh ? baris : null);
  const semuaSampai =
    antrean?.some(masihMenunggu) === false && foto !== null && foto.pending + foto.held + foto.inProgress === 0;
  // A copy that was written after a create was given up came from the server, which has the record after all.
  const gagal = menyerah.filter((satu) => !isCreate(satu) || satu.updated_at >= (tersimpan?.pinnedAt ?? 0));
  const perubahan = antrean ?? [];
  const milikSendiri = perubahan.filter(({ user_id }) => user_id === userId);
  const keadaan = {
    ...BELUM_TERBACA,
    adaYangMenunggu: milikSendiri.some(masihMenunggu),
    alasanMacet: milikSendiri.find(({ is_stuck }) => is_stuck)?.last_error ?? null,
    ...yangDitolak(gagal, milikSendiri),
    belumDiServer: [...milikSendiri.filter(masihMenunggu), ...gagal].some(isCreate),
    bisaJadiDraf: gagal.some(({ can_become_draft }) => can_become_draft),
  };
  const kini = ({ data, pinnedAt }: OfflineDownload) => denganPerubahanMenunggu(data, milikSendiri, pinnedAt);
  // The copies are compared as they were read: a waiting edit gives both of them its own version.
  const denganStatus = (data: Rekaman) =>
    baris && changedAt(baris.data) > changedAt(tersimpan?.data) ? denganStatusDaftar(data, kini(baris)) : data;
  const salinan = tersimpan?.data
    ? {
        ...keadaan,
        data: denganStatus(kini(tersimpan) as Rekaman),
        dibaca: tersimpan.pinnedAt,
        source: 'local' as const,
      }
    : null;
  return { perubahan, milikSendiri, gagal, semuaSampai, keadaan, salinan };
}

/** What is told of a record that the server doesn't give. */
function tanpaServer<Rekaman>(
  { perubahan, milikSendiri, gagal, keadaan, salinan }: DiHp<Rekaman>,
  failure: unknown,
): HasilBaca<Rekaman> {
  if (salinan) {
    // A record whose create was accepted a moment ago may not be readable there yet.
    const sudahTiada = isServersVerdict(failure, 404) && !keadaan.belumDiServer && !perubahan.some(isCreate);
    return { ...salinan, sudahTiada, source: 'stale-http', httpError: failure };
  }
  // A create that is given up loses its copy, so its row in the outbox is all that is left of the report. Its form may have been open
  // then, and saved since. What another user of the phone hasn't sent yet stays his.
  const data = (dariPerubahan(milikSendiri) ?? dariPerubahan([...gagal, ...milikSendiri])) as Rekaman | null;
  return data ? { ...keadaan, data, source: 'pending' } : { ...keadaan, error: failure };
}

/** The server may tell the day of a report with a time behind it, but takes none back from a form. */
function denganHari<Rekaman>(rekaman: Rekaman): Rekaman {
  const tanggal = unwrapSnapshot(rekaman)?.tanggal;
  if (typeof tanggal !== 'string' || tanggal.length <= 10) return rekaman;
  return mergeSnapshotChain([rekaman, { tanggal: tanggal.slice(0, 10) }]) as Rekaman;
}

/**
 * Reads one record: from its offline copy, then from the server, and from the outbox when neither has it. Tells each
 * result as soon as it is there, with the user's waiting changes laid over it. Never fails. Returns the server's record as the
 * phone keeps it, without those changes.
 */
export async function bacaRekaman<Rekaman>(
  permintaan: Permintaan<Rekaman>,
  dengar: (hasil: HasilBaca<Rekaman>) => void,
): Promise<Rekaman | undefined> {
  const kabarkan = (hasil: HasilBaca<Rekaman>) => dengar({ ...hasil, data: denganHari(hasil.data) });
  const { kind, httpFetch, online, signal, barisUtuh, ditanya } = permintaan;
  const resourceId = idRekaman(kind, permintaan.resourceId);
  const userId = useAuth.getState().user?.id;
  const dibaca = ditanya ?? Date.now();
  // The outbox is read before the server: a change that is accepted in between is then in at least one of the two.
  const diHp = await bacaYangDiHp<Rekaman>({ kind, resourceId, barisUtuh }, userId);
  if (signal.aborted) return;
  if (diHp.salinan) {
    kabarkan(diHp.salinan);
    updateLastAccessed(kind, resourceId).catch(() => {});
  }
  if (!online) {
    if (!diHp.salinan) kabarkan(tanpaServer(diHp, new TidakTersediaError()));
    return;
  }

  let jawaban: Rekaman;
  try {
    jawaban = await httpFetch();
    // A server under maintenance may answer with a mere message, which would take the place of the offline copy.
    if (!unwrapSnapshot(jawaban)?.id) throw new Error(UNKNOWN_ANSWER);
  } catch (failure) {
    if (!signal.aborted) kabarkan(tanpaServer(diHp, failure));
    return;
  }
  if (signal.aborted || useAuth.getState().user?.id !== userId) return;
  const id = unwrapSnapshot(jawaban)?.id;
  if (typeof id === 'string' && id !== '' && id !== resourceId) {
    // Its changes and copies are kept under its id. Under the code there would be a second copy, without the changes.
    idDariKode.set(`${kind}:${permintaan.resourceId}`, id);
    const terjawab = { resourceId: id, httpFetch: () => Promise.resolve(jawaban), ditanya: dibaca };
    return bacaRekaman({ ...permintaan, ...terjawab }, kabarkan);
  }
  umumkanDibaca({ kind, resourceId, status: unwrapSnapshot(jawaban)?.status });

  const { perubahan, milikSendiri, gagal, semuaSampai, keadaan } = diHp;
  const diterimaSejakItu = ditanya !== undefined && perubahan.some((satu) => perluDilapis(satu, ditanya));
  const utuh = semuaSampai && !diterimaSejakItu;
  const data = utuh ? denganTanda(jawaban) : denganPerubahanMenunggu(jawaban, milikSendiri, dibaca);
  const { adaYangMenunggu, alasanMacet } = keadaan;
  // The server has the record, whatever has become of its create.
  const ditolak = yangDitolak(
    gagal.filter((satu) => !isCreate(satu)),
    milikSendiri,
  );
  kabarkan({ ...BELUM_TERBACA, ...ditolak, adaYangMenunggu, alasanMacet, data, dibaca, source: 'http' });
  // What was accepted since the server was asked isn't in its answer, nor in a copy that wasn't there yet.
  const kini = utuh
    ? []
    : await getShownChanges({ resourceType: kind, resourceId, userId }).catch(tanpa('baca outbox', []));
  const diterima = kini.filter((satu) => !masihMenunggu(satu));
  const disimpan = utuh ? data : denganPerubahanMenunggu(jawaban, diterima, dibaca);
  await cacheDetail(kind, resourceId, disimpan, { dibaca }).catch(tanpa('simpan salinan', undefined));
  return disimpan;
}

/** A record as the phone has it, with the user's waiting changes laid over its copy. Undefined without a copy. */
export async function bacaDariHp<Rekaman>(
  kind: string,
  resourceId: string,
  { barisUtuh }: Pick<Dicari, 'barisUtuh'> = {},
): Promise<Rekaman | undefined> {
  const dicari = { kind, resourceId, barisUtuh };
  const { salinan } = await bacaYangDiHp<Rekaman>(dicari, useAuth.getState().user?.id);
  return salinan?.data;
}
