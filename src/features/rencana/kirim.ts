import { gabungDenganKini } from '@/shared/mutation-queue/bentrok-langsung';
import { tambahHari } from '@/shared/util/hari-teks';

import { rencanaApi } from './api';
import { isianDari, rapikanIsian, type IsiRencana } from './isian';

/** The server gives plans only by their days, and others may have moved this one: mostly by some days, rarely to another season. */
const JANGKAUAN_HARI = [31, 366];

/** The kind of work decides whether a plan names a task or a line. */
const SATU_KESATUAN = [
  ['tanggalMulai', 'tanggalSelesai'],
  ['pekerjaan', 'task'],
  ['up3', 'ulp', 'penyulang', 'zona', 'segmen'],
] as const;

interface Ubahan {
  /** The plan as its form was filled. */
  dilihat: IsiRencana;
  isi: IsiRencana;
}

/** The plan as the server has it now, in the form's fields. Null when somebody has deleted it, or moved it by years. */
async function bacaKini(id: string, { tanggalMulai, tanggalSelesai }: IsiRencana): Promise<IsiRencana | null> {
  for (const hari of JANGKAUAN_HARI) {
    const { rencana, wilayah } = await rencanaApi.jendela({
      from: tambahHari(tanggalMulai, -hari),
      to: tambahHari(tanggalSelesai, hari),
    });
    const kini = rencana.find((satu) => satu.id === id);
    if (kini) return rapikanIsian(isianDari(kini, wilayah));
  }
  return null;
}

/** Saves only what the user has changed of a plan. Throws a `BentrokError` when somebody else has just changed the same. */
export async function ubahRencana(id: string, { dilihat, isi }: Ubahan): Promise<void> {
  const kini = await bacaKini(id, dilihat);
  // Whether the plan is still there, the server knows.
  if (!kini) return rencanaApi.ubah(id, isi);
  const lama = rapikanIsian(dilihat);
  await rencanaApi.ubah(id, gabungDenganKini({ dilihat: lama, baru: isi, kini, groups: SATU_KESATUAN }));
}
