import { catatanTuntas } from '@/shared/laporan/jaga-salinan';
import { getMovesAtServer } from '@/shared/mutation-queue/queue/rekaman';
import { atauKosong, useBacaanOutbox, type BacaanHp } from '@/shared/sync/use-bacaan-hp';
import { parseJson } from '@/shared/util/json';
import { objekAtauKosong } from '@/shared/util/nilai';

import { MODUL_WO } from '../jenis';
import type { LaporanTugas } from '../tugas/dilaporkan';
import { bacaTautan, kabarTerakhir } from './dilaporkan';

type Bacaan = BacaanHp<LaporanTugas[]>;

/** The reports that this user has withdrawn, or else handed in, and that the server still has as they were before. */
async function bacaDipindah(userId: string, cari: { ditarik: boolean }): Promise<LaporanTugas[]> {
  // What was accepted just now stands in the task box before it is missing here.
  await catatanTuntas();
  // The task of a report that the server has never had waits for a signal, whatever becomes of the report.
  const menunggu = await getMovesAtServer(userId, MODUL_WO);
  const pindah = new Map(menunggu.map((row) => [row.resource_id, row]));
  const semua = [...pindah.values()].map(async (row) => {
    const ditarik = objekAtauKosong(parseJson(row.payload)).action === 'withdraw';
    const kabar = ditarik === cari.ditarik ? kabarTerakhir([row]) : null;
    const tautan = kabar && (await bacaTautan(row.resource_type, row.resource_id));
    return tautan ? { ...tautan, kabar } : [];
  });
  return (await Promise.all(semua)).flat();
}

export const bacaDitarik = (userId: string) => bacaDipindah(userId, { ditarik: true });

const DITARIK: Bacaan = { nama: 'ditarik', baca: bacaDitarik };

/** Follows `bacaDitarik` of the signed-in user. */
export const useDitarik = (): readonly LaporanTugas[] => atauKosong(useBacaanOutbox(DITARIK));

/** The reports that were begun or sent back, and that this user has handed in since. */
export const bacaDiajukan = (userId: string) => bacaDipindah(userId, { ditarik: false });

const DIAJUKAN: Bacaan = { nama: 'diajukan', baca: bacaDiajukan };

/** Follows `bacaDiajukan` of the signed-in user. */
export const useDiajukan = (): readonly LaporanTugas[] => atauKosong(useBacaanOutbox(DIAJUKAN));
