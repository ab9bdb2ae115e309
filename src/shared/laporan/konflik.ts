import { photosOfAuthor } from '@/shared/foto-queue/queue/hitung';
import { itemOtomatisTier } from '@/shared/master/alat-ukur';
import type { Ruling } from '@/shared/mutation-queue/change-rules';
import { changedBy, seenBy, withFields } from '@/shared/mutation-queue/isian';
import { compareQueueOrder } from '@/shared/mutation-queue/lanes';
import { getMutationsOfRecord } from '@/shared/mutation-queue/queue/baca';
import { NO_REST } from '@/shared/mutation-queue/queue/isi-baru';
import { ACCEPTED, isEditType, isStatusMove, type MutationQueueRow } from '@/shared/mutation-queue/row';
import { unwrapSnapshot } from '@/shared/offline/merge-pending';
import { isLaporanModul, type LaporanModul } from '@/shared/schemas/modul';
import { parseJson, type PlainObject } from '@/shared/util/json';
import { daftarDari, objekAtauKosong, sebagaiTeks, teksAtauNull } from '@/shared/util/nilai';
import { toInstant } from '@/shared/util/wita';
import { pesanBentrok, putuskanBentrok } from '@/shared/versi/bentrok';
import { gabungIsian, tampilkanGabungan } from '@/shared/versi/gabung-isian';
import { alwaysChanged, only } from '@/shared/versi/medan';

import { mutasiAjukan } from './aksi';
import { adaJurusanBaru, idJurusan, isianRekaman, SEHIMPUN } from './isian-rekaman';
import { menurutRekaman } from './menurut-rekaman';

const waktu = (versi: unknown) => toInstant(sebagaiTeks(versi)).getTime();

/** The user's edits of a record that the server has accepted, as far as the outbox still knows them. */
async function editDiterima(row: MutationQueueRow): Promise<MutationQueueRow[]> {
  const semua = await getMutationsOfRecord(row.resource_type, row.resource_id);
  return semua.filter((satu) => satu.user_id === row.user_id && satu.status === ACCEPTED && isEditType(satu.type));
}

/**
 * Whether all edits of a record since its author saw it are his own, by the record's history. One that is later than this edit, and
 * that the outbox doesn't know, comes from his other phone: there he may have changed his mind.
 */
function hanyaPenulis(row: MutationQueueRow, rekaman: unknown, diterima: readonly MutationQueueRow[]): boolean {
  const dilihat = waktu(objekAtauKosong(parseJson(row.payload)).updatedAt);
  const riwayat = daftarDari(unwrapSnapshot(rekaman)?.workflowHistory, ({ action, at, by }) =>
    action === 'edit' && !(waktu(at) <= dilihat) ? { saat: waktu(at), by } : null,
  );
  const sesudahnya = riwayat.filter(({ saat }) => saat > row.client_action_at);
  return (
    riwayat.length > 0 &&
    riwayat.every(({ saat, by }) => saat > dilihat && by === row.user_id) &&
    sesudahnya.length <= diterima.length
  );
}

/** What the author of an edit saw, as his earlier ones have made it since. */
function buatanSendiri(seen: PlainObject, sebelumnya: readonly MutationQueueRow[]): PlainObject {
  return sebelumnya.reduce((now, edit) => {
    const mine = changedBy(edit);
    return { ...now, ...mine, ...gabungIsian({ seen: seenBy(edit) ?? {}, mine, now }).joined };
  }, seen);
}

/** The server's fields without what it has filled in by itself since the author saw the record. That is nobody's change. */
function tanpaIsianServer(theirs: PlainObject, seen: PlainObject | null): PlainObject {
  const hasil = { ...theirs };
  // The mode of a measurement.
  if (seen?.mode === null) hasil.mode = null;
  // The items of a new finding's measurements. Who saw the finding as his phone had it saw none.
  if (Array.isArray(seen?.items) && seen.items.length === 0)
    hasil.items = daftarDari(theirs.items, (item) => (itemOtomatisTier(teksAtauNull(item.kategori)) ? null : item));
  return hasil;
}

async function putuskanEdit(row: MutationQueueRow, rekaman: unknown): Promise<Ruling> {
  const payload = objekAtauKosong(parseJson(row.payload));
  const versi = unwrapSnapshot(rekaman)?.updatedAt;
  // Only another version than the edit has named is an answer to the conflict.
  if (!payload.updatedAt || !versi || waktu(versi) === waktu(payload.updatedAt)) return { decision: 'none' };

  const seen = seenBy(row);
  const milik = changedBy(row);
  const theirs = isianRekaman(rekaman, Object.keys(milik));
  const ownPhotos = await photosOfAuthor(row);
  const diterima = await editDiterima(row);
  const sebelumnya = diterima.filter((satu) => compareQueueOrder(satu, row) < 0);
  const own = hanyaPenulis(row, rekaman, diterima) ? theirs : buatanSendiri(seen ?? {}, sebelumnya);
  const snapshot = parseJson(row.optimistic_snapshot ?? 'null');
  const baris = gabungIsian({ seen: seen ?? {}, mine: milik, now: theirs, own, ownPhotos, snapshot });
  // Whether somebody else has changed the same rows is known now, so the server's lists count as seen.
  const mine: PlainObject = { ...milik, ...baris.joined };
  const dilihat = seen && { ...seen, ...only(theirs, Object.keys(baris.joined)) };
  // A measurement's power follows from its readings, and the server rounds it. So it never tells who has changed them.
  const daya = 'kvaTotal' in mine && { kvaTotal: mine.kvaTotal };
  const jurusan = adaJurusanBaru(idJurusan(mine.jurusan), dilihat ?? theirs) ? ['jurusan'] : [];
  const { changes, clashes } = putuskanBentrok({
    seen: dilihat && { ...dilihat, ...daya },
    mine,
    theirs: { ...tanpaIsianServer(theirs, dilihat), ...daya },
    groups: SEHIMPUN,
    touched: [...alwaysChanged(Object.keys(mine)), ...jurusan],
    own,
    ownPhotos: ownPhotos.map(({ hash }) => hash),
  });
  // Such an edit only brings photos, which go once it has been accepted. Some records refuse an edit without fields.
  if (Object.keys(changes).length === 0) return { decision: 'done' };
  const content = {
    payload: JSON.stringify({ ...withFields(row.type, payload, changes), updatedAt: versi }),
    seen: JSON.stringify(only(theirs, Object.keys(changes))),
    rest: NO_REST,
    optimistic_snapshot: row.optimistic_snapshot && JSON.stringify(tampilkanGabungan(snapshot, baris.joined, rekaman)),
  };
  if (clashes.length + baris.clashes.length === 0) return { decision: 'again', content };
  const message = pesanBentrok(clashes.length > 0 ? [] : baris.clashes);
  return { decision: 'refused', content, record: rekaman, message };
}

const BISA_DIAJUKAN = ['DRAFT', 'REJECT'];

function putuskanPindah(row: MutationQueueRow, rekaman: unknown): Ruling {
  const payload = objekAtauKosong(parseJson(row.payload));
  const [kini, dari, ke] = [unwrapSnapshot(rekaman)?.status, payload.expectedFrom, payload.targetStatus].map((status) =>
    sebagaiTeks(status).toUpperCase(),
  ) as [string, string, string];
  if (!kini || !dari || kini === dari) return { decision: 'none' };
  if (kini === ke) return { decision: 'done' };
  const mengajukan = sebagaiTeks(payload.action).startsWith('submit');
  if (!mengajukan || !BISA_DIAJUKAN.includes(kini)) return { decision: 'refused', content: {}, record: rekaman };
  // Otherwise a retry would be refused again, however often.
  const ajukan = mutasiAjukan(row.resource_type as LaporanModul, row.resource_id, kini);
  const content = {
    payload: JSON.stringify({ ...objekAtauKosong(ajukan.payload), note: payload.note }),
    optimistic_snapshot: JSON.stringify(ajukan.optimisticSnapshot),
  };
  return { decision: 'refused', content, record: rekaman };
}

/** Reads the record of an edit or a status move that the server calls outdated, and says what becomes of the change. */
export async function putuskanKonflikLaporan(row: MutationQueueRow): Promise<Ruling> {
  if (!isLaporanModul(row.resource_type)) return { decision: 'none' };
  return menurutRekaman(row, (rekaman) =>
    isStatusMove(row.type) ? putuskanPindah(row, rekaman) : putuskanEdit(row, rekaman),
  );
}
