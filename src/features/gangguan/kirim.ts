import type { Asal } from '@/shared/form/asal';
import { photosAt } from '@/shared/form/photos';
import { getSemuaFotoAntrean } from '@/shared/foto-queue/queue/hitung';
import { mutasiDariBaris, type MutasiAntre } from '@/shared/laporan/antrean-rekaman';
import { FOTO_PER_GRUP, fotoUntukKirim } from '@/shared/laporan/foto-form';
import { denganSemuaFoto, prepareLaporanFotoRefs, untukAntrean } from '@/shared/laporan/foto-kirim';
import { samaFoto } from '@/shared/laporan/foto-tersimpan';
import { log } from '@/shared/monitoring/log';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { enqueueMutation, requireUserId } from '@/shared/mutation-queue/queue/enqueue';
import { GIVEN_UP } from '@/shared/mutation-queue/row';
import { gantiCreate, SudahBerangkatError } from '@/shared/sync/ganti-create';
import { simpanBersama } from '@/shared/sync/simpan-bersama';
import { simpanEdit } from '@/shared/sync/simpan-edit';
import { nowIsoUtc } from '@/shared/util/wita';
import { only } from '@/shared/versi/medan';

import { terapkanAntrean } from './aturan/antrean';
import { GRUP_FOTO_GANGGUAN, LABEL_GRUP_FOTO_GANGGUAN, RESOURCE_GANGGUAN, TIPE_MUTASI_GANGGUAN } from './aturan/dasar';
import {
  bakukanIsi,
  bedaPerubahan,
  isiDariBaris,
  payloadBatal,
  payloadCatat,
  payloadUbah,
  ubahBerisi,
  type FotoDipertahankan,
  type IsiGangguan,
} from './aturan/isian';
import {
  fotoDipertahankan,
  indeksBerikut,
  isiDari,
  MEDAN_FOTO,
  type GangguanDimuat,
  type IsianGangguan,
} from './form/isian';
import type { BarisGangguan } from './rekaman';

const mutasi = (aksi: keyof typeof TIPE_MUTASI_GANGGUAN, resourceId: string) => ({
  type: TIPE_MUTASI_GANGGUAN[aksi],
  resourceType: RESOURCE_GANGGUAN,
  resourceId,
});

/**
 * Hashes the new photos, numbered behind all that the outage has or that the queue still holds for it. They move up once a change is
 * accepted that takes others out.
 */
async function siapkanFoto(isian: IsianGangguan, id: string) {
  const antrean = await getSemuaFotoAntrean(RESOURCE_GANGGUAN, id);
  const foto = GRUP_FOTO_GANGGUAN.flatMap((group) => {
    const mulai = Math.max(isian.dimuat?.indeks[group] ?? 0, indeksBerikut(group, 0, antrean));
    const indeks = Array.from({ length: Math.max(0, FOTO_PER_GRUP - mulai) }, (_, ke) => mulai + ke);
    const knownUrls = fotoDipertahankan(isian, group) ?? isian.dimuat?.baris[MEDAN_FOTO[group]] ?? [];
    return fotoUntukKirim(photosAt(isian, group), { group, label: LABEL_GRUP_FOTO_GANGGUAN[group], knownUrls }, indeks);
  });
  return prepareLaporanFotoRefs(foto, { wajibHash: true });
}

/**
 * Queues what the form holds, with its photos: all of it, or nothing. It needs no network. Answers false when a change has
 * nothing to send.
 */
export async function simpanGangguan(
  isian: IsianGangguan,
  { id, userId = requireUserId(), draftId = null }: Pick<Asal, 'id' | 'userId'> & Partial<Pick<Asal, 'draftId'>>,
): Promise<boolean> {
  const { dimuat } = isian;
  const milik = { id, userId, draftId };
  if (!dimuat) return catatGangguan(isian, milik);
  const perubahan = { ...isian, dimuat };
  const antrean = await bacaAntrean(milik);
  return (dimuat.ditolak && (await gantiGangguan(perubahan, milik, antrean))) || ubahGangguan(perubahan, milik);
}

interface Milik extends Pick<Asal, 'id' | 'draftId'> {
  userId: string;
}

async function catatGangguan(isian: IsianGangguan, { id, userId, draftId }: Milik): Promise<true> {
  const siap = await siapkanFoto(isian, id);
  await denganSemuaFoto(siap, (refs) =>
    simpanBersama({
      mutation: { ...mutasi('catat', id), payload: payloadCatat(id, isiDari(isian), refs) },
      laporanType: RESOURCE_GANGGUAN,
      fotos: refs.map(untukAntrean),
      userId,
      tandaTerima: { laporanId: id, draftId },
    }),
  );
  log.info('[gangguan] kejadian mengantre', { id, foto: siap.length });
  return true;
}

type Perubahan = IsianGangguan & { dimuat: GangguanDimuat };

/** What this phone has done to an outage. The form can't be saved once the user has cancelled that. */
async function bacaAntrean({ id, userId }: Milik): Promise<MutasiAntre[]> {
  const rows = await getMutations({ userId, resourceType: RESOURCE_GANGGUAN, resourceId: id });
  if (rows.some(({ type, status }) => type === TIPE_MUTASI_GANGGUAN.batal && !GIVEN_UP.includes(status))) {
    throw new Error('Kejadian ini sudah dibatalkan, jadi perubahannya tidak bisa disimpan.');
  }
  return rows.map(mutasiDariBaris);
}

/** What the form has changed of a refused outage, over that as it is now: another form of it may have been saved since. */
function isiKini(isian: Perubahan, antrean: readonly MutasiAntre[]): IsiGangguan {
  // What followed a refused outage was dropped with it, and goes into the corrected one.
  const semua = antrean.map((satu) => ({ ...satu, status: 'pending' as const }));
  const [baris] = terapkanAntrean([], semua, []);
  const isi = isiDari(isian);
  return baris ? { ...isiDariBaris(baris), ...bedaPerubahan(isian.dimuat.lama, isi) } : isi;
}

/** Puts the corrected outage in the place of the refused one. Answers false when that is on its way again. */
async function gantiGangguan(
  isian: Perubahan,
  { id, userId, draftId }: Milik,
  antrean: readonly MutasiAntre[],
): Promise<boolean> {
  const siap = await siapkanFoto(isian, id);
  const isi = isiKini(isian, antrean);
  const fotoTetap = await getSemuaFotoAntrean(RESOURCE_GANGGUAN, id);
  const berhash = fotoTetap.flatMap(({ group, index, hash }) => (hash ? [{ group, index, hash }] : []));
  try {
    await denganSemuaFoto(siap, (refs) =>
      gantiCreate({
        mutation: { ...mutasi('catat', id), payload: payloadCatat(id, isi, [...berhash, ...refs]) },
        laporanType: RESOURCE_GANGGUAN,
        fotos: refs.map(untukAntrean),
        fotoTetap,
        userId,
        draftId,
      }),
    );
  } catch (failure) {
    if (failure instanceof SudahBerangkatError) return false;
    throw failure;
  }
  log.info('[gangguan] kejadian yang ditolak diganti', { id, foto: siap.length });
  return true;
}

/** The queue's rows of delivered photos that the form has taken out. */
async function fotoDilepas(
  { id, evidenUrls, tindakLanjutUrls }: FotoDipertahankan & { id: string },
  baris: BarisGangguan,
) {
  const dilepas = [
    ...(evidenUrls ? baris.fotoEvidenUrls.filter((url) => !evidenUrls.includes(url)) : []),
    ...(tindakLanjutUrls ? baris.fotoTindakLanjutUrls.filter((url) => !tindakLanjutUrls.includes(url)) : []),
  ];
  const antrean = dilepas.length > 0 ? await getSemuaFotoAntrean(RESOURCE_GANGGUAN, id) : [];
  return antrean.filter((foto) => dilepas.some((url) => samaFoto(foto, url))).map((foto) => foto.id);
}

async function ubahGangguan(isian: Perubahan, { id, userId, draftId }: Milik): Promise<boolean> {
  const { baris, lama, pelengkap } = isian.dimuat;
  const siap = await siapkanFoto(isian, id);
  const perubahan = {
    id,
    lama,
    baru: isiDari(isian),
    evidenUrls: fotoDipertahankan(isian, 'eviden'),
    tindakLanjutUrls: fotoDipertahankan(isian, 'tindak_lanjut'),
    ubahAt: nowIsoUtc(),
    pelengkap,
  };
  const payload = payloadUbah({ ...perubahan, foto: siap });
  if (!ubahBerisi(payload)) return false;
  const seen = {
    ...only({ ...bakukanIsi(lama) }, Object.keys(payload.perubahan)),
    evidenUrls: baris.fotoEvidenUrls,
    tindakLanjutUrls: baris.fotoTindakLanjutUrls,
  };
  const sisa = [perubahan.evidenUrls, perubahan.tindakLanjutUrls].filter((urls) => urls !== undefined);
  const buangFoto = { ids: await fotoDilepas(perubahan, baris), sisa };
  await denganSemuaFoto(siap, (refs) =>
    simpanEdit({
      mutation: { ...mutasi('ubah', id), payload, seen },
      laporanType: RESOURCE_GANGGUAN,
      fotos: refs.map(untukAntrean),
      buangFoto,
      userId,
      draftId,
    }),
  );
  log.info('[gangguan] ubah mengantre', { id, medan: Object.keys(payload.perubahan), foto: siap.length });
  return true;
}

/** Cancels an outage. Throws when the reason isn't one. */
export async function batalGangguan(id: string, alasan: string): Promise<void> {
  await enqueueMutation({ ...mutasi('batal', id), payload: payloadBatal(id, alasan, nowIsoUtc()) });
  log.info('[gangguan] batal mengantre', { id });
}
