import type { IsianGardu } from '@/features/gardu/form/isian';
import { photosFromDraft, photosToDraft } from '@/shared/form/draft-data';
import { newPhotoAt, photosAt, storedPhoto, type Photos } from '@/shared/form/photos';
import type { FotoAntrean } from '@/shared/foto-queue/queue/hitung';
import { belumSampai, fotoDariAntrean } from '@/shared/laporan/foto-tersimpan';
import { VERSION_MARK } from '@/shared/offline/merge-pending';
import { isPlainObject, type PlainObject } from '@/shared/util/json';

import { faseDiukur } from '../aturan/fase';
import { tepatSatuFasa } from '../aturan/snapshot';
import { fieldFotoUkur, urlFotoJurusan, type SelUkur } from '../foto';
import { tempatFoto, type DenganJurusan, type Jurusan } from './jurusan';

// The slots for the meters' photos. The measuring form has six for each set of readings, the balancing form twelve.

/** The photos of one set of readings, in the order in which they are sent. */
export type SetFoto = readonly (SelUkur & { label: string })[];

export interface SlotFoto extends SelUkur {
  /** Null at the busbar. */
  jurusanId: string | null;
  /** Where the form keeps the photo. */
  tempat: string;
  /** "Fasa R", or "Jurusan 2 R (sebelum)". */
  label: string;
}

type Isian = DenganJurusan<Jurusan>;
type DenganGardu = Pick<IsianGardu, 'garduSnapshot'>;

export const tempatUkur = (jurusanId: string | null, sel: SelUkur): string => tempatFoto(jurusanId, fieldFotoUkur(sel));

function slotSatuSet(set: SetFoto, jurusanId: string | null, awalan = ''): SlotFoto[] {
  return set.map((sel) => ({
    ...sel,
    jurusanId,
    tempat: tempatUkur(jurusanId, sel),
    label: awalan + sel.label,
  }));
}

const slotInduk = (set: SetFoto) => slotSatuSet(set, null);

const slotJurusan = (set: SetFoto, jurusan: readonly Jurusan[]) =>
  jurusan.flatMap(({ id }, posisi) => slotSatuSet(set, id, `Jurusan ${posisi + 1} `));

/** The slots of both modes. */
export const semuaSlot = (set: SetFoto, jurusan: readonly Jurusan[]) => [
  ...slotInduk(set),
  ...slotJurusan(set, jurusan),
];

/** The slots that the form shows: those of the chosen mode, and of the phases that the substation has. */
export function slotTampil(set: SetFoto, { modeUkur, jurusan, garduSnapshot }: Isian & DenganGardu) {
  const fase = faseDiukur(tepatSatuFasa(garduSnapshot));
  const tampil = set.filter((sel) => fase.includes(sel.fase));
  return modeUkur === 'JURUSAN' ? slotJurusan(tampil, jurusan) : slotInduk(tampil);
}

/** What the warning about a missing stamp calls a photo. */
export function namaSlot(set: SetFoto, { jurusan }: Isian, tempat: string): string {
  return semuaSlot(set, jurusan).find((slot) => slot.tempat === tempat)?.label ?? tempat;
}

/** The new photo in the form's first slot. It gives the report its point while no substation is chosen. */
export function fotoPertama(set: SetFoto, isian: Isian) {
  const jurusanId = isian.modeUkur === 'JURUSAN' ? (isian.jurusan[0]?.id ?? null) : null;
  return newPhotoAt(isian, tempatUkur(jurusanId, set[0]!));
}

/** A photo without a hash is queued with its field in place of the group, and names no reading. */
function tempatDiAntrean({ parentChildId, group, phasa, whenSlot }: FotoAntrean): string {
  return tempatFoto(parentChildId, phasa ? [phasa, whenSlot].filter(Boolean).join('_') : group);
}

interface SumberFoto {
  laporan: { mode?: unknown };
  jurusan: readonly Jurusan[];
  antrean: readonly FotoAntrean[];
}

/**
 * The photos that an edit begins with. One that still waits in the upload queue counts too: the server's record doesn't
 * have it yet, and an officer who has left the substation can't take it again. An offline copy that was written while the
 * photos were on their way lacks those that have arrived since, or has what they replace. A report by direction has none at the
 * busbar: the server drops them, while the queue still knows those that had arrived.
 */
export function slotDariLaporan(set: SetFoto, { laporan, jurusan, antrean }: SumberFoto): Photos {
  const diAntrean = (daftar: readonly FotoAntrean[]) => new Map(daftar.map((foto) => [tempatDiAntrean(foto), foto]));
  const menunggu = diAntrean(antrean.filter(belumSampai));
  const sampai = diAntrean(VERSION_MARK in laporan ? [] : antrean);
  const slots = laporan.mode === 'JURUSAN' ? slotJurusan(set, jurusan) : slotInduk(set);
  const terisi = slots.flatMap((slot) => {
    const alamat = urlFotoJurusan(jurusan.find(({ id }) => id === slot.jurusanId) ?? laporan, slot);
    const antre = menunggu.get(slot.tempat) ?? sampai.get(slot.tempat);
    const foto = antre ? fotoDariAntrean(antre) : alamat && storedPhoto(alamat, 0);
    return foto ? [[slot.tempat, [foto]] as const] : [];
  });
  return Object.fromEntries(terisi);
}

/** The two fields of a draft that hold the new photos of the busbar and of the directions. */
export function slotKeDraf(set: SetFoto, isian: Isian): PlainObject {
  const isi = (slots: readonly SlotFoto[]) =>
    Object.fromEntries(
      slots.flatMap(({ tempat }) => photosToDraft(photosAt(isian, tempat)).map((foto) => [tempat, foto] as const)),
    );
  return { fotoSlots: isi(slotInduk(set)), fotoJurusan: isi(slotJurusan(set, isian.jurusan)) };
}

export function slotDariDraf(set: SetFoto, data: PlainObject, jurusan: readonly Jurusan[]): Photos {
  const terisi = semuaSlot(set, jurusan).flatMap(({ tempat, jurusanId }) => {
    const tersimpan = jurusanId === null ? data.fotoSlots : data.fotoJurusan;
    const foto = isPlainObject(tersimpan) ? photosFromDraft(tersimpan[tempat]) : [];
    return foto.length > 0 ? [[tempat, foto] as const] : [];
  });
  return Object.fromEntries(terisi);
}
