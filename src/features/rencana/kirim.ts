import { gabungDenganKini } from '@/shared/mutation-queue/bentrok-langsung';
import { tambahHari } from '@/shared/util/hari-teks';

import { rencanaApi } from './api';
import { isianDari, rapikanIsian, type IsiRencana } from './isian';

/** The server gives plans only by their days, and others may have moved this one. */
const SEBULAN = 31;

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

/** Saves only what the user has changed of a plan. Throws a `BentrokError` when somebody else has just changed the same. */
export async function ubahRencana(id: string, { dilihat, isi }: Ubahan): Promise<void> {
  const { rencana, wilayah } = await rencanaApi.jendela({
    from: tambahHari(dilihat.tanggalMulai, -SEBULAN),
    to: tambahHari(dilihat.tanggalSelesai, SEBULAN),
  });
  const kini = rencana.find((satu) => satu.id === id);
  // Whether a plan that isn't there was moved far away or deleted, the server knows.
  if (!kini) return rencanaApi.ubah(id, isi);
  const [lama, baru] = [rapikanIsian(dilihat), rapikanIsian(isianDari(kini, wilayah))];
  await rencanaApi.ubah(id, gabungDenganKini({ dilihat: lama, baru: isi, kini: baru, groups: SATU_KESATUAN }));
}
