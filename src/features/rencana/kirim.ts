import { normalizeError } from '@/shared/api/client';
import { isServersVerdict } from '@/shared/api/http';
import { useAuth } from '@/shared/auth/store';
import { pesanTindakan } from '@/shared/auth/tanya-password';
import { beritahuSekali } from '@/shared/laporan/beritahu-sekali';
import { tambahHari } from '@/shared/util/hari-teks';
import { same } from '@/shared/versi/bentrok';
import { BentrokError, denganKirimanSendiri, gabungDenganKini, type Diberitahu } from '@/shared/versi/bentrok-langsung';

import { rencanaApi } from './api';
import { isianDari, rapikanIsian, tanpaTersembunyi, type IsiRencana } from './isian';
import type { RencanaKerja } from './rekaman';

const BELUM_PASTI =
  'Server tidak menjawab, jadi rencana ini mungkin sudah tersimpan. Periksa dulu kalendernya sebelum menyimpan lagi.';

const DIHAPUS =
  'Orang lain sudah menghapus rencana ini. Bila memang masih perlu, simpan sekali lagi: rencananya dibuat baru.';

/** The server gives plans only by their days, and others may have moved this one: mostly by some days, rarely to another season. */
const JANGKAUAN_HARI = [31, 366] as const;

const JALUR = ['penyulang', 'zona', 'segmen'] as const;
/** The kind of work decides whether a plan names a task or a line. */
const YANG_DIKERJAKAN = ['pekerjaan', 'task', ...JALUR] as const;
const SATU_KESATUAN = [['tanggalMulai', 'tanggalSelesai'], YANG_DIKERJAKAN, ['up3', 'ulp', ...JALUR]] as const;

/** What the plan form saves. */
export interface FormulirRencana {
  /** Null for a new plan. */
  id: string | null;
  /** The plan as the form was filled. */
  awal: IsiRencana;
  diberitahu?: Diberitahu<IsiRencana>;
  /** The saves that got no answer. The server may have stored each of them all the same. */
  takTerjawab?: readonly IsiRencana[];
  /** Of a new plan: the ids of the user's own plans from before each save, around its days. */
  sebelumnya?: readonly string[];
}

const sekitar = (mulai: string, selesai: string, hari: number) => ({
  from: tambahHari(mulai, -hari),
  to: tambahHari(selesai, hari),
});

type Hari = Pick<IsiRencana, 'tanggalMulai' | 'tanggalSelesai'>;

/** The plan as the server has it now, with the units of its answer. Null when somebody has deleted it, or moved it by years. */
async function cariKini(id: string, { tanggalMulai, tanggalSelesai }: Hari) {
  for (const hari of JANGKAUAN_HARI) {
    const { rencana, wilayah } = await rencanaApi.jendela(sekitar(tanggalMulai, tanggalSelesai, hari));
    const kini = rencana.find((satu) => satu.id === id);
    if (kini) return { kini, wilayah };
  }
  return null;
}

/** The same in the form's fields. */
async function bacaKini(id: string, hari: Hari): Promise<IsiRencana | null> {
  const hasil = await cariKini(id, hari);
  return hasil && rapikanIsian(isianDari(hasil.kini, hasil.wilayah));
}

/**
 * The plan as it has to be sent, with only what the user has changed of it. Throws a `BentrokError` when somebody else has just
 * changed the same.
 */
async function isiUbahan(
  id: string,
  { awal, diberitahu, takTerjawab = [] }: FormulirRencana,
  isi: IsiRencana,
): Promise<IsiRencana> {
  const kini = await bacaKini(id, diberitahu?.kini ?? awal);
  // Whether the plan is still there, the server knows.
  if (!kini) return isi;
  const seen = takTerjawab.reduce(
    (sejauhIni, sent) => denganKirimanSendiri({ seen: sejauhIni, sent, theirs: kini }),
    rapikanIsian(awal),
  );
  return gabungDenganKini({ seen, mine: isi, theirs: kini, groups: SATU_KESATUAN, diberitahu });
}

/** The plans that the user has made, from a month before these days to a month after them. */
async function buatanSendiri({ tanggalMulai, tanggalSelesai }: IsiRencana): Promise<RencanaKerja[]> {
  const pembuat = useAuth.getState().user?.name;
  const { rencana } = await rencanaApi.jendela(sekitar(tanggalMulai, tanggalSelesai, JANGKAUAN_HARI[0]));
  return rencana.filter(({ createdByName }) => createdByName === pembuat);
}

function sama<Medan extends keyof IsiRencana>(
  medan: readonly Medan[],
  satu: Record<Medan, string>,
  lain: Record<Medan, string>,
): boolean {
  return medan.every((nama) => satu[nama].trim().toUpperCase() === lain[nama].trim().toUpperCase());
}

const samaPekerjaan = (satu: RencanaKerja, isi: IsiRencana): boolean => sama(YANG_DIKERJAKAN, satu, isi);

const samaHari = (satu: Hari, lain: Hari): boolean =>
  satu.tanggalMulai === lain.tanggalMulai && satu.tanggalSelesai === lain.tanggalSelesai;

/**
 * The plan of an unanswered save is there, and the form names other work or other days by now. Only its user knows whether that is the
 * next plan, so nothing is sent before he has read this. `formulir` makes the next one.
 */
class RencanaSebelumnyaTersimpan extends Error {
  override readonly name = 'RencanaSebelumnyaTersimpan';

  constructor(readonly formulir: FormulirRencana) {
    super(
      'Rencana sebelumnya sudah tersimpan. Kalau ini rencana lain, simpan sekali lagi. Kalau hanya isinya yang salah, jangan simpan lagi: ubah rencana itu di kalender.',
    );
  }
}

/**
 * The form of a new plan, as it has to be saved now. When an unanswered save has made the plan, the form goes on as that plan's.
 * It is known by its work and by not having been there before: others may have changed its team and days since, and a
 * colleague of the same name may have made another one.
 */
async function kenaliBuatan(formulir: FormulirRencana, isi: IsiRencana): Promise<FormulirRencana> {
  const { id, sebelumnya = [], takTerjawab = [] } = formulir;
  if (id !== null) return formulir;
  const sudahAda = await buatanSendiri(isi);
  for (const [urutan, terkirim] of takTerjawab.entries()) {
    const sekitarnya = samaHari(terkirim, isi) ? sudahAda : await buatanSendiri(terkirim);
    const dibuat = sekitarnya.find((satu) => !sebelumnya.includes(satu.id) && samaPekerjaan(satu, terkirim));
    if (!dibuat) continue;
    const sisa = takTerjawab.slice(urutan + 1);
    if (sama(YANG_DIKERJAKAN, terkirim, isi) && samaHari(terkirim, isi)) {
      return { id: dibuat.id, awal: terkirim, takTerjawab: sisa };
    }
    throw new RencanaSebelumnyaTersimpan({
      ...formulir,
      sebelumnya: [...sebelumnya, dibuat.id],
      takTerjawab: sisa,
    });
  }
  return { ...formulir, sebelumnya: [...sebelumnya, ...sudahAda.map((satu) => satu.id)] };
}

/** Whether the calendar has the plan as it was just sent. */
async function sudahTersimpan(formulir: FormulirRencana, badan: IsiRencana): Promise<boolean> {
  if (formulir.id === null) return (await kenaliBuatan({ ...formulir, takTerjawab: [badan] }, badan)).id !== null;
  const kini = await bacaKini(formulir.id, badan);
  return kini !== null && sama(Object.keys(badan) as (keyof IsiRencana)[], kini, badan);
}

/** Whether the calendar has a new plan just as it was sent last, when the app ended before the answer. */
export async function sudahSampai(formulir: FormulirRencana, isi: IsiRencana): Promise<boolean> {
  const terkirim = formulir.takTerjawab?.at(-1);
  const medan = terkirim && (Object.keys(terkirim) as (keyof IsiRencana)[]);
  return (
    !!medan &&
    sama(medan, terkirim, rapikanIsian(tanpaTersembunyi(isi, formulir.awal))) &&
    sudahTersimpan(formulir, terkirim)
  );
}

/**
 * Saves the form. Before it is sent, `saatKirim` is given it as it is until the answer. After a failure it answers the message, and
 * the form as the next save needs it.
 */
export async function simpanRencana(
  diisi: FormulirRencana,
  isi: IsiRencana,
  saatKirim: (formulir: FormulirRencana) => Promise<void> = () => Promise.resolve(),
): Promise<{ pesan: string; formulir: FormulirRencana } | null> {
  let formulir = diisi;
  let dikirim = false;
  try {
    formulir = await kenaliBuatan(diisi, isi);
    const { id } = formulir;
    const badan = id === null ? isi : await isiUbahan(id, formulir, isi);
    dikirim = true;
    await saatKirim({ ...formulir, takTerjawab: [...(formulir.takTerjawab ?? []), isi] });
    const pilihan = { isDone: () => sudahTersimpan(formulir, badan) };
    await (id === null ? rencanaApi.buat(badan, pilihan) : rencanaApi.ubah(id, badan, pilihan));
    return null;
  } catch (failure) {
    const { status, message } = normalizeError(failure);
    if (failure instanceof RencanaSebelumnyaTersimpan) return { pesan: message, formulir: failure.formulir };
    if (failure instanceof BentrokError) {
      return { pesan: message, formulir: { ...formulir, diberitahu: failure.diberitahu as Diberitahu<IsiRencana> } };
    }
    if (formulir.id !== null && isServersVerdict(failure, 404)) {
      return { pesan: DIHAPUS, formulir: { id: null, awal: formulir.awal } };
    }
    if (status !== undefined && status < 500) return { pesan: pesanTindakan(failure), formulir };
    const takTerjawab = [...(formulir.takTerjawab ?? []), ...(dikirim ? [isi] : [])];
    const belumPasti = formulir.id === null && takTerjawab.length > 0;
    return { pesan: belumPasti ? BELUM_PASTI : message, formulir: { ...formulir, takTerjawab } };
  }
}

/** Deletes a plan, unless somebody else has changed it since the user has opened it: nobody gets that work back. */
export async function hapusRencana(dilihat: RencanaKerja): Promise<void> {
  const { id } = dilihat;
  const kini = (await cariKini(id, dilihat))?.kini;
  if (kini && !same(dilihat, kini)) {
    const pesan =
      'Orang lain baru saja mengubah rencana ini. Periksa isinya, lalu hapus sekali lagi bila memang tidak perlu.';
    beritahuSekali(`rencana ${id}`, { keadaan: JSON.stringify(kini), pesan });
  }
  await rencanaApi.hapus(id, { isDone: async () => (await cariKini(id, dilihat)) === null });
}
