import { normalizeError } from '@/shared/api/client';
import { useAuth } from '@/shared/auth/store';
import { same } from '@/shared/mutation-queue/bentrok';
import { BentrokError, denganKirimanSendiri, gabungDenganKini } from '@/shared/mutation-queue/bentrok-langsung';
import { tambahHari } from '@/shared/util/hari-teks';

import { rencanaApi } from './api';
import { isianDari, rapikanIsian, type IsiRencana } from './isian';

const BELUM_PASTI =
  'Server tidak menjawab, jadi rencana ini belum pasti tersimpan. Periksa dulu kalendernya sebelum menyimpan lagi.';

/** The server gives plans only by their days, and others may have moved this one: mostly by some days, rarely to another season. */
const JANGKAUAN_HARI = [31, 366];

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

/** The user's own plan with exactly this content. */
async function cariBuatanSendiri(isi: IsiRencana): Promise<string | undefined> {
  const pembuat = useAuth.getState().user?.name;
  const { rencana, wilayah } = await rencanaApi.jendela({ from: isi.tanggalMulai, to: isi.tanggalSelesai });
  return rencana.find((satu) => satu.createdByName === pembuat && same(rapikanIsian(isianDari(satu, wilayah)), isi))
    ?.id;
}

/** Makes a plan, or goes on with the one that an unanswered save of the same form has made. */
async function buatRencana({ takTerjawab = [] }: FormulirRencana, isi: IsiRencana): Promise<void> {
  for (const terkirim of takTerjawab) {
    const id = await cariBuatanSendiri(terkirim);
    if (id !== undefined) return ubahRencana(id, { id, awal: terkirim }, isi);
  }
  await rencanaApi.buat(isi);
}

/** Saves the form. After a failure it answers the message, and the form as the next save needs it. */
export async function simpanRencana(
  formulir: FormulirRencana,
  isi: IsiRencana,
): Promise<{ pesan: string; formulir: FormulirRencana } | null> {
  const { id, takTerjawab = [] } = formulir;
  try {
    await (id === null ? buatRencana(formulir, isi) : ubahRencana(id, formulir, isi));
    return null;
  } catch (failure) {
    const { status, message } = normalizeError(failure);
    if (failure instanceof BentrokError) {
      return { pesan: message, formulir: { ...formulir, awal: failure.dilihat as IsiRencana } };
    }
    if (status !== undefined && status < 500) return { pesan: message, formulir };
    return {
      pesan: id === null ? BELUM_PASTI : message,
      formulir: { ...formulir, takTerjawab: [...takTerjawab, isi] },
    };
  }
}
