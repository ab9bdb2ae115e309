import { useEffect, useState } from 'react';

import { titikDiBumi } from '@/components/lokasi/isian-koordinat';
import type { Form, FormState } from '@/shared/form/form';
import { allPhotos, isNewPhoto, untilStamped, type FormPhoto, type NewPhoto } from '@/shared/form/photos';
import { tertidurSejak } from '@/shared/foto/picked-photo';
import { salinFoto } from '@/shared/foto/salin-foto';
import type { Koordinat } from '@/shared/geo/koordinat';
import type { PenampungLokasi } from '@/shared/lokasi/penampung';
import { alamatSementara, buangSementara } from '@/shared/media/berkas-sementara';
import { ocrCoordFromPhoto } from '@/shared/ocr/dari-foto';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import {
  pakaiBacaan,
  pesanTerbaca,
  TAK_TERBACA,
  titikBebas,
  type AcaraFoto,
  type AturanTitik,
  type Titik,
} from './aturan';

interface OpsiTitik<Isian> {
  lokasi: PenampungLokasi;
  /** The photo that decides the point. */
  fotoUtama: (isian: Isian) => FormPhoto | undefined;
  aturan: AturanTitik<Isian>;
  /** What else a reading belongs to, such as the substation. When it changes, the reading is dropped. */
  terikat?: (isian: Isian) => unknown;
  /** The last word of the notice after a reading by the button. */
  verifikasiSebelum?: 'submit' | 'simpan';
}

/** What a photo's stamp says of where it was taken, or why that can't be read. */
export type HasilBaca = Extract<AcaraFoto, { jenis: 'terbaca' | 'tak-terbaca' }>;

interface OpsiBaca {
  /** What stands before the message of a failure: while a stored photo is fetched, and while one is read. */
  awalanGalat?: { ambil: string; baca: string };
  /** Is called once a stored photo is there. */
  saatTerambil?: () => void;
}

/**
 * Reads the coordinates in a photo's stamp. `posisi` is where the phone is now, and helps to choose between doubtful
 * readings. Fetches a stored photo first. Never fails.
 */
export async function bacaStempel(
  foto: FormPhoto,
  posisi: Koordinat | null,
  { awalanGalat = { ambil: 'OCR error: ', baca: 'OCR error: ' }, saatTerambil }: OpsiBaca = {},
): Promise<HasilBaca> {
  let salinan: string | undefined;
  let awalan = awalanGalat.ambil;
  try {
    // The reader takes only files, and a stored photo may be on the server.
    if (foto.stage === 'stored') {
      salinan = await salinFoto(foto.uri, () => alamatSementara('stempel-', 'jpg'));
      saatTerambil?.();
    }
    awalan = awalanGalat.baca;
    const { uri } = isNewPhoto(foto) ? (foto.utuh ?? foto) : foto;
    const bacaan = await ocrCoordFromPhoto(salinan ?? uri, posisi ?? undefined);
    return bacaan ? { jenis: 'terbaca', bacaan } : { jenis: 'tak-terbaca', galat: null };
  } catch (failure) {
    return { jenis: 'tak-terbaca', galat: awalan + ((failure instanceof Error && failure.message) || 'unknown') };
  } finally {
    if (salinan) await buangSementara(salinan);
  }
}

function acaraDari(foto: NewPhoto | undefined): AcaraFoto {
  if (!foto) return { jenis: 'dihapus' };
  if (foto.source === 'camera') return { jenis: 'kamera' };
  const titik = titikDiBumi(foto.latitude, foto.longitude);
  return titik ? { jenis: 'exif', titik } : { jenis: 'galeri' };
}

const bertempat = (foto: FormPhoto | undefined) =>
  foto !== undefined && isNewPhoto(foto) && titikDiBumi(foto.latitude, foto.longitude) !== null;

function buatPembaca<Isian extends Titik>(form: Form<Isian>, opsi: () => OpsiTitik<Isian>) {
  /** Identifies the running reading. The result of any other one is dropped. */
  let berjalan: object | null = null;
  const tulis = (patch: Partial<Titik> | null) => patch && form.fill(patch as Partial<Isian>);
  /** A point that the user has asked for is his input, maybe the only one of an edit. */
  const ubah: typeof tulis = (patch) => patch && form.change(patch as Partial<Isian>);
  const posisi = () => opsi().lokasi.get().location;

  async function baca(pakai: (hasil: HasilBaca) => Partial<Titik> | null, tulisTerbaca = tulis): Promise<void> {
    const ini = (berjalan = {});
    await untilStamped(form);
    const foto = opsi().fotoUtama(form.read());
    if (berjalan !== ini || !foto) return;
    const hasil = await bacaStempel(foto, posisi());
    if (berjalan !== ini) return;
    berjalan = null;
    (hasil.jenis === 'terbaca' ? tulisTerbaca : tulis)({ ocrStatus: null, ...pakai(hasil) });
  }

  function saatFotoBerganti(foto: FormPhoto | undefined, tempatHp: Koordinat | null): void {
    // The last notice was about the photo before.
    if (form.read().ocrStatus) tulis({ ocrStatus: null });
    if (foto?.stage === 'stored') return;
    const acara = acaraDari(foto);
    const saatMemotret = acara.jenis === 'kamera' ? titikDiBumi(foto?.latitude, foto?.longitude) : null;
    // An edit may be made far from the work: there, neither the phone nor its camera knows the report's place.
    const tempat = form.opening.kind === 'edit' ? null : (saatMemotret ?? tempatHp);
    const patch = opsi().aturan(acara, form.read(), tempat);
    tulis(patch);
    if (patch && acara.jenis === 'galeri') void baca((hasil) => opsi().aturan(hasil, form.read(), posisi()));
  }

  function ikuti(kini: FormState<Isian>, sebelum: FormState<Isian>): void {
    const { fotoUtama, terikat } = opsi();
    const beda = (nilai: (isian: Isian) => unknown) => nilai(kini.values) !== nilai(sebelum.values);
    const fotoLain = beda((isian) => fotoUtama(isian)?.key);
    const ikatanLain = beda((isian) => terikat?.(isian));
    const titikLain = beda(({ latitude, longitude }) => `${latitude} ${longitude}`) || ikatanLain;
    // A save takes the point that the user saw when pressing.
    if (berjalan && (fotoLain || titikLain || kini.status !== 'filling')) {
      berjalan = null;
      if (kini.values.ocrStatus?.state === 'running') tulis({ ocrStatus: null });
    }
    // A photo that comes back from a draft or a record is no change by the user, and moves nothing.
    if (kini.changes <= sebelum.changes) return;
    const foto = fotoUtama(kini.values);
    // A substation that was chosen by mistake takes its point along. The photo still knows where it was taken.
    const titikLepas = ikatanLain && titikBebas(kini.values) && bertempat(foto);
    if (!fotoLain && !titikLepas) return;
    // Where the phone is now says nothing about a photo that was taken before.
    const fotoLama = allPhotos(sebelum.values).some(({ key }) => key === foto?.key);
    const tertidur = foto !== undefined && isNewPhoto(foto) && tertidurSejak(foto.stampedAt);
    saatFotoBerganti(foto, fotoLama || tertidur ? null : posisi());
  }

  function bacaSekarang(): void {
    const foto = opsi().fotoUtama(form.read());
    if (berjalan || !foto || form.getState().status !== 'filling') return;
    tulis({ ocrStatus: { state: 'running', message: 'Membaca koordinat dari stempel foto...' } });
    void baca((hasil) => {
      if (hasil.jenis === 'terbaca') {
        return pakaiBacaan(hasil.bacaan, pesanTerbaca(hasil.bacaan.score, opsi().verifikasiSebelum));
      }
      return { ocrStatus: { state: 'failed', message: hasil.galat ?? TAK_TERBACA } };
    }, ubah);
  }

  return { ikuti, bacaSekarang };
}

export interface BacaStempel {
  /** Whether the form has a photo whose stamp can be read. */
  adaFoto(this: void): boolean;
  /** Reads it now. A failure leaves the point as it is. */
  jalankanOcr(this: void): void;
}

/**
 * Lets a form's point follow its deciding photo. A reading takes seconds: its result is dropped when the photo or the
 * point has changed meanwhile, so it never overwrites what is newer.
 */
export function useTitikDariFoto<Isian extends Titik>(form: Form<Isian>, opsi: OpsiTitik<Isian>): BacaStempel {
  const opsiTerbaru = useFungsiStabil(() => opsi);
  const [pembaca] = useState(() => buatPembaca(form, opsiTerbaru));
  useEffect(() => form.subscribe(pembaca.ikuti), [form, pembaca]);
  return {
    adaFoto: () => opsi.fotoUtama(form.read()) !== undefined,
    jalankanOcr: pembaca.bacaSekarang,
  };
}
