/*
 * Moves reports between statuses and deletes them. Submitting and withdrawing arrive as mutations,
 * one per family, which may have waited in an outbox; approvers' decisions and deletions are
 * routes. Both kinds of move open the report, check rights, look up the target in `TUJUAN` and end
 * in `catat`, which writes the history and tells the listeners.
 */
import * as v from 'valibot';

import { type Feature } from '../../core/feature';
import { mutation } from '../../core/mutation';
import { Refusal } from '../../core/reply';
import { route } from '../../core/router';
import { bukaLaporan, periksaBisaDiubah, periksaPengelola, periksaPenyetuju, tolak } from './hak';
import { catatanSchema, idSchema } from './isian';
import { modulDari, NAMA_KELUARGA, type NamaKeluarga } from './keluarga';
import { type StatusLaporan } from './laporan';
import { catat, kabarkan } from './riwayat';

/** For each action, where it leads from each status in which it is possible. */
export const TUJUAN: Record<string, Partial<Record<StatusLaporan, StatusLaporan>>> = {
  submit_new: { DRAFT: 'PENDING' },
  submit_revision: { REJECT: 'REVISION' },
  withdraw: { PENDING: 'DRAFT', REVISION: 'REJECT' },
  approve: { PENDING: 'CLOSED', REVISION: 'CLOSED' },
  reject: { PENDING: 'REJECT', REVISION: 'REJECT' },
  reopen: { CLOSED: 'REJECT' },
};

const transisiSchema = v.object({
  laporanId: idSchema,
  targetStatus: v.string(),
  action: v.picklist(['submit_new', 'submit_revision', 'withdraw']),
  note: catatanSchema,
  expectedFrom: v.nullish(v.string()),
});

/** The moves that may wait in a phone's outbox. */
function transisi(nama: NamaKeluarga) {
  return mutation(`${modulDari(nama)}.workflow_transition`, { payload: transisiSchema }, ({ payload, ...call }) => {
    const { action, targetStatus, expectedFrom, note } = payload;
    const terbuka = bukaLaporan(call, { keluarga: nama, id: payload.laporanId });
    const { status, createdBy } = terbuka.laporan;
    periksaPengelola(call.user, terbuka);
    // Colleagues with rights over the report may submit it, but only its author may take it back.
    if (action === 'withdraw' && createdBy !== call.user.id) throw new Refusal(403, 'not owner');
    // Tested before the move itself, so that a report changed meanwhile, say expected PENDING but
    // now CLOSED, gives a conflict (409) and not a final refusal (422).
    if (expectedFrom && expectedFrom.toUpperCase() !== status) {
      throw new Refusal(409, `Status laporan sudah ${status}, bukan lagi ${expectedFrom}`);
    }
    // The schema admits only actions that `TUJUAN` has. A status without a move gives undefined,
    // which equals no `targetStatus`.
    const to = TUJUAN[action]![status];
    if (to !== targetStatus) {
      throw tolak(`Laporan ${status} tidak bisa menjadi ${targetStatus}`);
    }
    catat(call, terbuka, { action, to, note, via: 'mobile-offline' });
  });
}

const keputusanSchema = v.object({ action: v.picklist(['approve', 'reject', 'reopen']), note: catatanSchema });

export const statusLaporan: Feature = [
  ...NAMA_KELUARGA.map(transisi),

  route('PATCH /api/laporan-:keluarga/:id/status', { body: keputusanSchema }, ({ params, body, ...call }) => {
    const terbuka = bukaLaporan(call, params);
    const { id, status } = terbuka.laporan;
    periksaPenyetuju(call.user, terbuka);
    const to = TUJUAN[body.action]![status];
    // A second approval ends here: the report is CLOSED, from which approve leads nowhere.
    if (!to) throw new Refusal(409, `Status laporan sudah ${status}`);
    const note = body.note?.trim() || null;
    // Applies to reject and reopen alike, as both lead to REJECT.
    if (to === 'REJECT' && !note) throw new Refusal(400, 'Alasan wajib diisi');
    catat(call, terbuka, { action: body.action, to, note, via: 'mobile' });
    return { id, status: to };
  }),

  route('DELETE /api/laporan-:keluarga/:id', {}, ({ params, ...call }) => {
    const terbuka = bukaLaporan(call, params);
    periksaBisaDiubah(call.user, terbuka);
    // The path may write the family with underscores, so the key is the name that `bukaLaporan`
    // resolved. The report is removed first, and listeners no longer find it in the state.
    call.state.laporan[terbuka.nama].delete(params.id);
    // Calls `kabarkan` directly, because a deleted report needs no history entry.
    kabarkan(call, { ...terbuka, action: 'delete', from: terbuka.laporan.status, to: null, note: null });
  }),
];
