import { normalizeError } from '@/shared/api/client';
import { useAuth } from '@/shared/auth/store';
import { BentrokError, denganKirimanSendiri, gabungDenganKini } from '@/shared/mutation-queue/bentrok-langsung';
import { tambahHari } from '@/shared/util/hari-teks';

import { rencanaApi } from './api';
import { isianDari, rapikanIsian, type IsiRencana } from './isian';

const BELUM_PASTI =
  'Server tidak menjawab, jadi rencana ini belum pasti tersimpan. Periksa dulu kalendernya sebelum menyimpan lagi.';

/** The server gives plans only by their days, and others may have moved this one: mostly by some days, rarely to another season. */
const JANGKAUAN_HARI = [31, 366] as const;

/** The kind of work decides whether a plan names a task or a line. */
const SATU_KESATUAN = [
  ['tanggalMulai', 'tanggalSelesai'],
  ['pekerjaan', 'task'],
  ['up3', 'ulp', 'penyulang', 'zona', 'segmen'],
] as const;

/** What the plan form saves. */
export interface FormulirRencana {
  /** Null for a new plan. */
  id: string | null;
  /** The plan as the form was filled. After a clash it also has what others have just changed in the same fields. */
  awal: IsiRencana;
  /** The saves that got no answer. The server may have stored each of them all the same. */
  takTerjawab?: readonly IsiRencana[];
  /** Of a new plan that was saved without an answer: the ids of the user's own plans from before. */
  sebelumnya?: readonly string[];
}

const sekitar = (mulai: string, selesai: string, hari: number) => ({
  from: tambahHari(mulai, -hari),
  to: tambahHari(selesai, hari),
});

/** The plan as the server has it now, in the form's fields. Null when somebody has deleted it, or moved it by years. */
async function bacaKini(id: string, { tanggalMulai, tanggalSelesai }: IsiRencana): Promise<IsiRencana | null> {
  for (const hari of JANGKAUAN_HARI) {
    const { rencana, wilayah } = await rencanaApi.jendela(sekitar(tanggalMulai, tanggalSelesai, hari));
    const kini = rencana.find((satu) => satu.id === id);
    if (kini) return rapikanIsian(isianDari(kini, wilayah));
  }
  return null;
}

/** Saves only what the user has changed of a plan. Throws a `BentrokError` when somebody else has just changed the same. */
async function ubahRencana(id: string, { awal, takTerjawab = [] }: FormulirRencana, isi: IsiRencana): Promise<void> {
  const kini = await bacaKini(id, awal);
  // Whether the plan is still there, the server knows.
  if (!kini) return rencanaApi.ubah(id, isi);
  const dilihat = takTerjawab.reduce(
    (sejauhIni, terkirim) => denganKirimanSendiri({ dilihat: sejauhIni, terkirim, kini }),
    rapikanIsian(awal),
  );
  await rencanaApi.ubah(id, gabungDenganKini({ dilihat, baru: isi, kini, groups: SATU_KESATUAN }));
}

/** The ids of the plans that the user has made, from a month before these days to a month after them. */
async function buatanSendiri({ tanggalMulai, tanggalSelesai }: IsiRencana): Promise<string[]> {
  const pembuat = useAuth.getState().user?.name;
  const { rencana } = await rencanaApi.jendela(sekitar(tanggalMulai, tanggalSelesai, JANGKAUAN_HARI[0]));
  return rencana.filter(({ createdByName }) => createdByName === pembuat).map(({ id }) => id);
}

/**
 * The form of a new plan, as it has to be saved now. When an unanswered save has made the plan, it is known by not having been
 * there before: others may have changed anything in it since. Then the form goes on as that plan's.
 */
async function kenaliBuatan(formulir: FormulirRencana, isi: IsiRencana): Promise<FormulirRencana> {
  const { id, sebelumnya, takTerjawab: [pertama, ...lain] = [] } = formulir;
  if (id !== null) return formulir;
  if (!sebelumnya || !pertama) return { ...formulir, sebelumnya: await buatanSendiri(isi) };
  const dibuat = (await buatanSendiri(pertama)).find((satu) => !sebelumnya.includes(satu));
  return dibuat === undefined ? formulir : { id: dibuat, awal: pertama, takTerjawab: lain };
}

/** Saves the form. After a failure it answers the message, and the form as the next save needs it. */
export async function simpanRencana(
  diisi: FormulirRencana,
  isi: IsiRencana,
): Promise<{ pesan: string; formulir: FormulirRencana } | null> {
  let formulir = diisi;
  try {
    formulir = await kenaliBuatan(diisi, isi);
    await (formulir.id === null ? rencanaApi.buat(isi) : ubahRencana(formulir.id, formulir, isi));
    return null;
  } catch (failure) {
    const { status, message } = normalizeError(failure);
    if (failure instanceof BentrokError) {
      return { pesan: message, formulir: { ...formulir, awal: failure.dilihat as IsiRencana } };
    }
    const { id, sebelumnya, takTerjawab = [] } = formulir;
    const belumDikirim = id === null && !sebelumnya;
    if (belumDikirim || (status !== undefined && status < 500)) return { pesan: message, formulir };
    return {
      pesan: id === null ? BELUM_PASTI : message,
      formulir: { ...formulir, takTerjawab: [...takTerjawab, isi] },
    };
  }
}
