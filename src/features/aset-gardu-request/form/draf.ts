import { JENIS_FOTO } from '@/features/gardu/foto';
import { photosFromDraft, photosToDraft, type DraftShape } from '@/shared/form/draft-data';
import { isNewPhoto, photosAt, type FormPhoto } from '@/shared/form/photos';
import type { PlainObject } from '@/shared/util/json';
import { daftarTeks, objekAtauKosong, teksAtauNull } from '@/shared/util/nilai';

import { KOLOM, perJenis, REQUEST_STATUSES } from '../aturan/model';
import { fotoDipertahankan, type IsianPengajuan } from './isian';

/** Whether a save of this form has brought the photo to the server, before a later step of it failed. */
const baruSampai = (foto: FormPhoto) => foto.stage === 'stored' && !foto.url;

/**
 * An unfinished request holds only what its author has changed. The rest comes from the register, which may have changed
 * too by the time the form is opened again.
 */
export const drafPengajuan = (awal: IsianPengajuan, judul: string): DraftShape<IsianPengajuan> => ({
  title: () => judul,
  toDraft(isian) {
    const [semula, tetap] = [fotoDipertahankan(awal), fotoDipertahankan(isian)];
    return {
      ...Object.fromEntries(
        KOLOM.filter((kolom) => isian[kolom] !== awal[kolom]).map((kolom) => [kolom, isian[kolom]]),
      ),
      status: isian.status,
      foto: perJenis((jenis) => photosToDraft(photosAt(isian, jenis))),
      fotoSampai: perJenis((jenis) => photosAt(isian, jenis).filter(baruSampai)),
      fotoDilepas: JENIS_FOTO.flatMap((jenis) => semula[jenis].filter((url) => !tetap[jenis].includes(url))),
    };
  },
  fromDraft(data) {
    const [foto, sampai] = [objekAtauKosong(data.foto), objekAtauKosong(data.fotoSampai)];
    const dilepas = daftarTeks(data.fotoDilepas);
    return {
      ...Object.fromEntries(KOLOM.map((kolom) => [kolom, teksAtauNull(data[kolom]) ?? awal[kolom]])),
      status: REQUEST_STATUSES.find((status) => status === data.status) ?? null,
      photos: perJenis((jenis) => [
        ...photosAt(awal, jenis).filter((satu) => isNewPhoto(satu) || !satu.url || !dilepas.includes(satu.url)),
        ...((sampai[jenis] ?? []) as FormPhoto[]),
        ...photosFromDraft(foto[jenis]),
      ]),
    };
  },
});

/** Names an unfinished request for a new substation, once that has a code. */
export function pokokDraf(data: PlainObject): string | null {
  const kode = teksAtauNull(data.kodeGardu);
  return kode && `Pengajuan gardu ${kode}`;
}
