import { apiClient } from '@/shared/api/client';
import { isServersVerdict } from '@/shared/api/http';
import { sudahBatal } from '@/shared/laporan/menurut-rekaman';
import type { ChangeRules, Ruling } from '@/shared/mutation-queue/change-rules';
import { getJustAccepted, getMutationsOfRecord } from '@/shared/mutation-queue/queue/baca';
import { ACCEPTED, createsRecord, type MutationQueueRow } from '@/shared/mutation-queue/row';
import { detailEndpoint } from '@/shared/offline/server-record';
import { parseJson } from '@/shared/util/json';
import { daftarDari, objekAtauKosong, sebagaiTeks, teksAtauNull } from '@/shared/util/nilai';
import { hariWita } from '@/shared/util/wita';

import type { TipeMutasi } from '../aturan/mutasi';
import { koreksiHasilKini, periksaBentrok } from './koreksi-di-server';

// What the outbox has to know of the changes of patrols.

/**
 * Whether a patrol stands as this change wants it. A note, findings to cancel, or the days of a later continuation would still be
 * missing.
 */
function sudahDiSana(row: MutationQueueRow, rekaman: unknown): boolean {
  const { inspeksi, temuan } = objekAtauKosong(rekaman);
  const { type, payload } = row;
  if (type === 'inspeksi_rutin.batal') return sudahBatal(row, inspeksi, temuan);
  const { status, catatan, dilanjutkanAt } = objekAtauKosong(inspeksi);
  const isi = objekAtauKosong(parseJson(payload));
  if (type === 'inspeksi_rutin.lanjut') {
    return status === 'AKTIF' && hariWita(sebagaiTeks(dilanjutkanAt)) >= hariWita(sebagaiTeks(isi.lanjutAt));
  }
  const selesai = status === 'SELESAI' || status === 'DITUTUP_OTOMATIS';
  if (type === 'inspeksi_rutin.pulihkan') return selesai;
  const catatanSama = isi.catatan === undefined || teksAtauNull(isi.catatan) === teksAtauNull(catatan);
  return type === 'inspeksi_rutin.selesai' && selesai && catatanSama;
}

/** The server doesn't know a patrol, or a result, either that it has yet to accept. */
const belumDiterima = async ({ resource_type, resource_id }: MutationQueueRow) =>
  (await getMutationsOfRecord(resource_type, resource_id)).some(
    ({ type, status }) => createsRecord(type) && status !== ACCEPTED,
  );

/**
 * Whoever ends a patrol that has just ended on another phone, or goes on with one that runs again, has what he wanted. One that
 * can't be read stays refused: all that its officer does next would wait for it.
 */
async function putuskanPindah(row: MutationQueueRow): Promise<Ruling> {
  try {
    const { data } = await apiClient.get(detailEndpoint(row.resource_type, row.resource_id));
    return { decision: sudahDiSana(row, data) ? 'done' : 'none' };
  } catch (failure) {
    const terhapus =
      row.type === 'inspeksi_rutin.hapus' && isServersVerdict(failure, 404) && !(await belumDiterima(row));
    return { decision: terhapus ? 'done' : 'none' };
  }
}

const pindah: ChangeRules = { judge: putuskanPindah };

/** By the type of the change. The server refuses a move for a patrol that somebody has brought there already. */
export const ATURAN_PATROLI: Readonly<Partial<Record<TipeMutasi, ChangeRules>>> = {
  'inspeksi_rutin.selesai': {
    ...pindah,
    // What was seen is noted only when its officer has left the note alone. No note is worth holding up all that he does next.
    completion: ({ payload }) => ({
      complete: ({ inspeksi }) => ({ ...payload, catatan: objekAtauKosong(inspeksi).catatan }),
      goesWithout: () => true,
    }),
  },
  'inspeksi_rutin.lanjut': pindah,
  'inspeksi_rutin.batal': pindah,
  'inspeksi_rutin.pulihkan': pindah,
  'inspeksi_rutin.hapus': pindah,
  'inspeksi_rutin.hasil_koreksi': {
    // A result stands in its session, which only `seen` names.
    completion: (koreksi) => ({
      record: { kind: 'inspeksi_rutin', id: sebagaiTeks(koreksi.seen.sesiId) },
      async complete(sesi) {
        const { payload, seen } = koreksi;
        const [hasil] = daftarDari(sesi.hasil, (satu) => (satu.id === koreksi.resourceId ? satu : null));
        if (!hasil) return payload;
        const lengkap = koreksiHasilKini(payload, seen, hasil);
        periksaBentrok(koreksi, hasil, await getJustAccepted(koreksi));
        return lengkap;
      },
    }),
  },
  'inspeksi_rutin.hasil_hapus': {
    async judge(row, error) {
      // The server has just said that it doesn't have the result.
      const isGone = error?.category === 'deleted_record' && !(await belumDiterima(row));
      return { decision: isGone ? 'done' : 'none' };
    },
  },
};
