import type { IsianGardu } from '@/features/gardu/form/isian';
import type { Asal } from '@/shared/form/asal';
import { isNewPhoto, newPhotoAt, photosAt, type WithPhotos } from '@/shared/form/photos';
import type { LaporanType } from '@/shared/foto-queue/jenis';
import { getSemuaFotoAntrean } from '@/shared/foto-queue/queue/hitung';
import { grupFotoUkur } from '@/shared/foto-queue/tujuan-hilang';
import { prepareLaporanFotoRefs, yangBerhash, type FotoKirim, type FotoRef } from '@/shared/laporan/foto-kirim';
import { belumSampai } from '@/shared/laporan/foto-tersimpan';
import type { PlainObject } from '@/shared/util/json';

import type { DenganJurusan, Jurusan } from './form/jurusan';
import { slotTampil, tempatUkur, type SetFoto } from './form/slot-foto';
import { kolomFotoUkur } from './foto';

// How the meters' photos of a measurement and of a balancing are sent.

type Isian = DenganJurusan<Jurusan> & Pick<IsianGardu, 'garduSnapshot'>;

/** The new photos that the form shows. Hidden ones stay behind, and stored ones are never sent again. */
export function fotoUkurBaru(set: SetFoto, isian: Isian): FotoKirim[] {
  return slotTampil(set, isian).flatMap(({ tempat, label, fase, sisi, jurusanId }) => {
    const uri = newPhotoAt(isian, tempat)?.uri;
    const tujuan = { phasa: fase, whenSlot: sisi as FotoKirim['whenSlot'], parentChildId: jurusanId ?? undefined };
    return uri ? { uri, label: `Foto ${label}`, group: 'phasa', index: 0, ...tujuan } : [];
  });
}

/** Hashes the photos, which takes a while with 240 of them. The form says so, and afterwards shows `lanjutan`. */
export async function siapkanFoto(foto: readonly FotoKirim[], asal: Asal, lanjutan: string): Promise<FotoRef[]> {
  asal.progress('Menghitung hash foto...');
  const refs = await prepareLaporanFotoRefs(foto);
  asal.progress(lanjutan);
  return refs;
}

/** The `fotoRefs` of a create. They name only the meters' photos: evidence goes through the photo queue alone. */
export function fotoRefsUkur(refs: readonly FotoRef[]) {
  return yangBerhash(refs)
    .filter(({ group }) => group === 'phasa')
    .map(({ group, phasa, whenSlot, hash, parentChildId }) => ({
      group,
      phasa,
      ...(whenSlot && { when: whenSlot }),
      hash,
      ...(parentChildId && { jurusanId: parentChildId }),
    }));
}

/**
 * The photo fields of the phone's own copy, for the busbar or for one direction. A new photo is named by the file that
 * is queued, any other by its stored address.
 */
export function pratinjauFoto(set: SetFoto, isian: WithPhotos, refs: readonly FotoRef[]) {
  return (jurusanId: string | null): PlainObject => {
    const milik = refs.filter(({ parentChildId = null }) => parentChildId === jurusanId);
    const kolom = set.flatMap((sel) => {
      const baru = milik.find(({ phasa, whenSlot }) => phasa === sel.fase && whenSlot === sel.sisi);
      const foto = baru ?? photosAt(isian, tempatUkur(jurusanId, sel)).find((satu) => !isNewPhoto(satu));
      return foto ? [[kolomFotoUkur(sel), foto.uri] as const] : [];
    });
    return Object.fromEntries(kolom);
  };
}

/** The busbar's photo fields in the phone's own copy of a report by direction: the server keeps none there. */
export const tanpaFotoInduk = (set: SetFoto): PlainObject =>
  Object.fromEntries(set.map((sel) => [kolomFotoUkur(sel), null]));

/**
 * The busbar's waiting photos, which the server would refuse once an edit has moved the report to directions. Where it doesn't move
 * it, such photos come from another form, which has measured the busbar meanwhile.
 */
export async function fotoIndukDilepas(isian: Isian, jenis: LaporanType, laporanId: string): Promise<string[]> {
  if (isian.modeUkur !== 'JURUSAN' || isian.modeAwal === 'JURUSAN') return [];
  const antrean = (await getSemuaFotoAntrean(jenis, laporanId)).filter(belumSampai);
  return antrean.filter(({ group, parentChildId }) => !parentChildId && grupFotoUkur(group)).map(({ id }) => id);
}

/** The directions that an edit removes, whose queued photos must not be sent. At the busbar that is all of them. */
export function jurusanDihapus({ modeUkur, jurusan }: Isian, tersimpan: readonly Jurusan[] = []): string[] {
  const tetap = modeUkur === 'JURUSAN' ? jurusan.map(({ id }) => id) : [];
  return tersimpan.map(({ id }) => id).filter((id) => !tetap.includes(id));
}
