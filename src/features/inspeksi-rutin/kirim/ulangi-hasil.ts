import { markRemovedByEdit } from '@/shared/foto-queue/queue/edit';
import { idAntreanFotoLaporan } from '@/shared/foto-queue/queue/hitung';
import { insertFoto, withQueuedFotos } from '@/shared/foto-queue/queue/sisip';
import { getMutation } from '@/shared/mutation-queue/queue/baca';
import { updatePendingPayload } from '@/shared/mutation-queue/queue/enqueue';
import { getPatrolRows, type PatrolRow } from '@/shared/mutation-queue/queue/patroli';
import { removeMutations } from '@/shared/mutation-queue/queue/rekaman';
import { isRefusedOutright } from '@/shared/mutation-queue/row';
import { SudahBerangkatError } from '@/shared/sync/ganti-create';
import { parseJson } from '@/shared/util/json';

import { hasilKirim } from '../aturan/mutasi';
import { nilaiUkurDari, ukurDariNilai } from '../aturan/nilai-ukur';
import { ubahSesiHp, type SesiHp } from '../aturan/sesi';
import { AMBANG_BAWAAN } from '../aturan/ukur';
import type { HasilInspeksi } from '../rekaman';
import { fotoRefs, JENIS_FOTO, tempatFoto, untukAntrean, type FotoHasilSiap } from './foto';
import type { Tindakan } from './simpan';
import { ulangiPatroli, type JawabanUlang } from './ulangi';

/** Among the changes of one result, the one that made it, when the server has refused that and so lacks the result. */
export function hasilDitolak(baris: readonly PatrolRow[]): PatrolRow | null {
  const pembuat = baris.find(({ type }) => type === 'inspeksi_rutin.hasil');
  return pembuat && isRefusedOutright(pembuat) ? pembuat : null;
}

/** A result with all of its photos. */
export interface HasilUtuh {
  hasil: HasilInspeksi;
  foto: FotoHasilSiap;
}

/** The refused change with the result's present values. What doesn't belong to the result stays, such as its session. */
function muatanUlang(semula: string, { hasil, foto }: HasilUtuh) {
  const lama = parseJson(semula) as { inspeksiId: string; hasil: { sumber?: 'WEB' } };
  const { sumber } = lama.hasil;
  const { pengukuran } = hasil;
  const ukur = pengukuran?.length ? ukurDariNilai(nilaiUkurDari(pengukuran), AMBANG_BAWAAN, pengukuran) : null;
  return {
    ...lama,
    // A late entry doesn't tell when its photo was taken.
    hasil: { ...hasilKirim(hasil, ukur), ...(sumber && { sumber, diambilAt: undefined }) },
    fotoRefs: fotoRefs(tempatFoto(foto)),
  };
}

interface Pemilik {
  userId: string;
  sesiHp: SesiHp;
  sesiId: string;
  /** How the server has the session, asked before the turn of this act. */
  jawaban: JawabanUlang;
}

/**
 * Sends a refused result once more as it is now, under its old id and in its old place among the patrol's changes. The
 * earlier corrections and photos are in it, so they go. Gives the id of its change.
 */
export function ulangiHasil(pemilik: Pemilik, utuh: HasilUtuh): Tindakan<string> {
  const { userId } = pemilik;
  const { id: hasilId } = utuh.hasil;
  const fotos = untukAntrean(hasilId, tempatFoto(utuh.foto), utuh.hasil);
  return {
    membuang: true,
    fotos: fotos.map((foto) => ({ ...foto, barisSendiri: true })),
    async tulis(penulisan) {
      const { tx, fotos: siap } = penulisan;
      const baris = await getPatrolRows(userId, [hasilId], tx);
      const ditolak = hasilDitolak(baris);
      const row = ditolak && (await getMutation(ditolak.id, tx));
      if (!row) throw new SudahBerangkatError();
      await removeMutations(
        tx,
        baris.flatMap(({ id }) => (id === row.id ? [] : id)),
      );
      const ids = await idAntreanFotoLaporan(JENIS_FOTO, hasilId, tx);
      await markRemovedByEdit(tx, { laporanId: hasilId, mutationId: row.id, ids, kecuali: [] });
      for (const foto of siap) await insertFoto(tx, foto, { addedBy: row.id });

      const sesiHp = await ulangiPatroli(penulisan, pemilik);
      // A late entry that has ended takes it no more, so it may be in another session by now.
      const semula = (await getMutation(row.id, tx))!.payload;
      const payload = muatanUlang(semula, utuh);
      if (!(await updatePendingPayload(row.id, payload, undefined, tx))) throw new SudahBerangkatError();
      const hasil = withQueuedFotos(utuh.hasil, siap);
      const sesi = ubahSesiHp(sesiHp, payload.inspeksiId, (satu) => ({
        ...satu,
        hasil: satu.hasil.map((lama) => (lama.id === hasilId ? hasil : lama)),
      }));
      return { sesi, hasil: row.id };
    },
  };
}
