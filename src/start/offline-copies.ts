import { lepasTemuanOpen } from '@/features/fokus/data/lepas-temuan-open';
import { jagaSalinanInspeksi } from '@/features/inspeksi-gardu/data/salinan';
import { catatDilaporkan } from '@/features/work-order/data/dilaporkan';
import { MODUL_WO, type ModulWo } from '@/features/work-order/jenis';
import { useAuth } from '@/shared/auth/store';
import { bacaDariServer } from '@/shared/laporan/baca-server';
import { jagaCatatan, jagaSalinan } from '@/shared/laporan/jaga-salinan';
import { salinNomor } from '@/shared/laporan/nomor-salinan';
import { MODUL_KERJA } from '@/shared/schemas/modul';

import { queryClient } from './query-client';

/** Few people record outages, so what reads them isn't loaded with the queues. */
const salinanGangguan = () => import('@/features/gangguan/data/salinan');

/** Few requests are saved before their photos can go, and only then what sends them is loaded. */
async function kirimFotoPengajuan(mode: 'create' | 'update', id: string): Promise<void> {
  const { formDraft } = await import('@/shared/form/draft');
  if (!(await formDraft.get('foto-pengajuan', useAuth.getState().user?.id, id))) return;
  const { latePhotos } = await import('./late-photos');
  await latePhotos.send(mode, id);
}

async function catatDiGardu(kind: string, id: string): Promise<void> {
  const { catatPekerjaanDiGardu } = await import('@/features/fokus/data/catat-di-gardu');
  await catatPekerjaanDiGardu(kind, id, queryClient);
}

async function catatTugas(modul: ModulWo, id: string): Promise<void> {
  const temuanId = await catatDilaporkan(modul, id, queryClient);
  if (temuanId) await lepasTemuanOpen(temuanId, queryClient);
}

/** Lets what the phone keeps for times without a signal follow all that the server accepts, for as long as the app runs. */
export function keepOfflineCopies(): void {
  for (const kind of ['pengukuran_gardu', 'inspeksi_gardu']) jagaCatatan(kind, (id) => catatDiGardu(kind, id));
  for (const modul of MODUL_WO) jagaCatatan(modul, (id) => catatTugas(modul, id));

  jagaSalinanInspeksi();
  jagaCatatan('gangguan_penyulang', async (id) => (await salinanGangguan()).catatGangguan(id));
  jagaSalinan('gangguan_penyulang', async (id) => (await salinanGangguan()).salinGangguan(id));
  for (const kind of [...MODUL_KERJA, 'temuan']) jagaSalinan(kind, (id) => salinNomor(kind, id));
  for (const mode of ['create', 'update'] as const) {
    const kind = `aset_gardu_${mode}_request`;
    jagaSalinan(kind, async (id) => {
      await bacaDariServer(kind, id);
      await kirimFotoPengajuan(mode, id);
    });
  }
}
