import { apiClient } from '@/shared/api/client';
import { HttpError } from '@/shared/api/http';
import { useAuth } from '@/shared/auth/store';
import { log } from '@/shared/monitoring/log';
import { parseJson } from '@/shared/util/json';

import { emitVerdicts } from '../acara';
import { classifyRequestFailure } from '../galat';
import { failureColumns } from '../jenjang';
import {
  cascadeDropAfterPermanentFailure,
  tandaiInFlight,
  terapkanHasilBatch,
  type DeliveryResult,
} from '../queue/kiriman';
import { type MutationQueueRow } from '../row';
import { catatPenolakan, lupakanPenolakan } from './batas';
import { outboxFollowers } from './followers';
import { judgeBatch, ulang, type MutationBatchResult, type Putusan } from './jawaban';

const BATAS_WAKTU_MS = 45_000;

/** Delivers rows of one user. Answers whether more can follow at once. */
export async function processBatch(terpilih: readonly MutationQueueRow[]): Promise<boolean> {
  const rows = await tandaiInFlight(terpilih.map(({ id }) => id));
  if (rows.length === 0) return true;
  if (!pemilikMasuk(rows)) {
    await tulisHasil(rows.map((row) => ({ row, status: 'pending' })));
    return false;
  }

  let jawaban: Map<string, MutationBatchResult>;
  try {
    // Nothing may be awaited since the question who is signed in: the request takes the token of this moment.
    jawaban = await postBatch(rows);
  } catch (failure) {
    await tulisHasil(batchGagal(rows, failure));
    return false;
  }
  lupakanPenolakan(rows);

  const putusan: Putusan[] = [];
  for (const satu of judgeBatch(rows, jawaban)) putusan.push(await simpanIdAnak(satu));
  await tulisHasil(putusan);
  await lepaskanFoto(putusan);
  for (const { row, batalkanLanjutan } of putusan) if (batalkanLanjutan) await batalkanSetelah(row);
  emitVerdicts(putusan);
  return !putusan.some(langsungLagi);
}

function pemilikMasuk(rows: readonly MutationQueueRow[]): boolean {
  const { user, sesiServer } = useAuth.getState();
  return sesiServer && rows.every((row) => row.user_id === user?.id);
}

async function postBatch(rows: readonly MutationQueueRow[]): Promise<Map<string, MutationBatchResult>> {
  const mutations = rows.map((row) => ({
    id: row.id,
    type: row.type,
    resourceType: row.resource_type,
    resourceId: row.resource_id,
    payload: parseJson(row.payload) ?? null,
    clientActionAt: row.client_action_at,
    attempts: row.attempts,
  }));
  const { data } = await apiClient.post('/api/mutations/batch', { mutations }, { timeoutMs: BATAS_WAKTU_MS });
  const { results } = (data ?? {}) as { results?: MutationBatchResult[] };
  return new Map((results ?? []).map((result) => [result.id, result]));
}

/** No row is to blame yet, so none is given up. */
function batchGagal(rows: readonly MutationQueueRow[], failure: unknown): Putusan[] {
  const { category } = classifyRequestFailure(failure);
  log.warn('mutation batch failed', { count: rows.length, category });
  const message = failure instanceof Error ? failure.message : 'batch request failed';
  // What passes by itself is no refusal. But with status 500 the server may have stumbled over one of the rows.
  const ditolak = category !== 'transient' || (failure instanceof HttpError && failure.status === 500);
  const retryAfterMs = ditolak ? catatPenolakan(rows) : undefined;
  const error = { category, message, retryAfterMs, seluruhBatch: true };
  // Whatever such a server calls it, it may have applied some of them before it stumbled.
  const tersandung = failure instanceof HttpError && (failure.status ?? 0) >= 500;
  return rows.map((row) => ulang(tersandung ? { ...row, error_category: 'transient' } : row, error));
}

/**
 * Before the row counts as delivered: if this is missed, the row goes once more, and the server repeats its answer.
 * Otherwise the photos of the record's parts would wait for ever.
 */
async function simpanIdAnak(putusan: Putusan): Promise<Putusan> {
  const { row, idAnak } = putusan;
  if (!idAnak) return putusan;
  try {
    await outboxFollowers()?.resolveChildIds(row.resource_id, idAnak);
    return putusan;
  } catch (err) {
    log.warn('resolve parent child id gagal', { resourceId: row.resource_id, err });
    return ulang(row, { category: 'transient', message: 'resolve parent child id gagal' });
  }
}

/** Never fails: a row whose result can't be written stays in flight, and goes again later. */
async function tulisHasil(hasil: readonly DeliveryResult[]): Promise<void> {
  try {
    await terapkanHasilBatch(hasil);
  } catch (err) {
    log.warn('tulis hasil batch gagal, ulang per baris', { err });
    for (const satu of hasil) {
      await terapkanHasilBatch([satu]).catch((err: unknown) =>
        log.warn('tulis hasil mutasi gagal', { id: satu.row.id, err }),
      );
    }
  }
}

/** Without this they would go at their next look at the report, which in the background may be a quarter of an hour away. */
async function lepaskanFoto(putusan: readonly Putusan[]): Promise<void> {
  const diterima = putusan.filter(({ status }) => status === 'sync_scheduled').map(({ row }) => row.resource_id);
  await outboxFollowers()
    ?.release(diterima)
    .catch((err: unknown) => log.warn('foto laporan tidak bisa dilepas', { err }));
}

async function batalkanSetelah(row: MutationQueueRow): Promise<void> {
  const ids = await cascadeDropAfterPermanentFailure(row, `dibatalkan: ${row.type} gagal permanen`);
  if (ids.length === 0) return;
  log.warn('mutation lanjutan ikut dibatalkan', { failed: row.id, resourceId: row.resource_id, dropped: ids.length });
}

function langsungLagi({ row, status, error }: Putusan): boolean {
  if (status !== 'pending') return false;
  const { next_retry_at } = failureColumns(row, error ?? {});
  return next_retry_at === null || next_retry_at <= Date.now();
}
