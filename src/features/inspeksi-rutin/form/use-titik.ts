import { useEffect, useState } from 'react';

import { bacaStempel } from '@/components/form/titik/use-titik-dari-foto';
import type { Form } from '@/shared/form/form';
import { changePhotos, newPhoto, type FormPhoto } from '@/shared/form/photos';
import { useFormState } from '@/shared/form/use-form';
import type { PickedPhoto } from '@/shared/foto/picked-photo';
import type { Koordinat } from '@/shared/geo/koordinat';
import type { PenampungLokasi } from '@/shared/lokasi/penampung';
import { alamatWeb } from '@/shared/media/berkas-foto';
import { logOcrTelemetry } from '@/shared/ocr/telemetry';
import type { OcrCoordinateResult } from '@/shared/ocr/types';

import { fotoDariTempatLain, fotoUtama, susulan, type IsianHasil } from './isian';
import { MODUL_TELEMETRI } from './kirim';
import { jalurDari } from './tempat';
import { tanpaTempat, titikSesudah, type AcaraTitik } from './titik';

const AWALAN_GALAT = { ambil: 'Gagal mengunduh foto tersimpan: ', baca: 'Gagal membaca foto: ' };

const KATA_PATROLI = {
  membaca: 'Membaca koordinat dari stempel foto…',
  terbaca: 'Koordinat terbaca dari stempel foto — periksa sebelum simpan.',
  kosong: 'Koordinat tidak terbaca dari stempel — lokasi tidak diubah.',
  tanpaLokasi: 'Koordinat tidak terbaca dari foto — pilih di peta, atau ketuk “GPS Saat Ini” bila Anda di titiknya.',
};

const KATA_SUSULAN = {
  membaca: 'Membaca koordinat dari watermark foto…',
  terbaca: 'Koordinat terbaca dari watermark foto — periksa sebelum simpan.',
  kosong: 'Koordinat tidak terbaca dari foto — ketuk area koordinatnya, atau pilih di peta.',
};

/** What the sections can do to the point. */
export interface AksiTitik {
  /** Takes the result's photo over, and the point from it. */
  pakaiFoto(this: void, foto: PickedPhoto): void;
  lepasFoto(this: void): void;
  pakaiGps(this: void): void;
  pilihDiPeta(this: void, latitude: number, longitude: number): void;
  bacaFoto(this: void): void;
  /** Where the officer has pointed at the stamp. */
  pakaiKetukan(this: void, bacaan: OcrCoordinateResult): void;
  /** Ends what would change the point after the save has begun. */
  selesaiMemilih(this: void): void;
}

function pesanTakTerbaca(isian: IsianHasil): string {
  if (susulan(isian)) return KATA_SUSULAN.kosong;
  const tanpaLokasi = isian.titik.lokasi === null && fotoDariTempatLain(isian);
  return tanpaLokasi ? KATA_PATROLI.tanpaLokasi : KATA_PATROLI.kosong;
}

/** Where a photo was probably taken, for doubtful readings. */
export function petunjukBaca(isian: IsianHasil, posisi: Koordinat | null): Koordinat | null {
  if (!susulan(isian)) return posisi;
  const awal = jalurDari(isian.segmen)?.coords[0];
  return awal ? { latitude: awal[0], longitude: awal[1] } : null;
}

function buatAksi(form: Form<IsianHasil>, lokasi: PenampungLokasi): AksiTitik & { ikutiPosisi: () => void } {
  let nomorTerakhir = 0;
  let posisiTerakhir: Koordinat | null = null;
  /** The phone has looked for its position in vain. What it finds later may be another place. */
  let gpsGagal = false;
  const sesudah =
    (acara: AcaraTitik) =>
    ({ titik }: IsianHasil) => ({ titik: titikSesudah(titik, acara) });
  const pilih = (acara: AcaraTitik) => form.change(sesudah(acara));

  /** For what comes by itself. It counts only while the form is being filled in. */
  function catat(acara: AcaraTitik): void {
    const { status, values } = form.getState();
    const patch = sesudah(acara)(values);
    if (status === 'filling' && patch.titik !== values.titik) form.fill(patch);
  }

  async function baca(foto: FormPhoto): Promise<void> {
    const nomor = ++nomorTerakhir;
    const lampau = susulan(form.read());
    const { membaca, terbaca } = lampau ? KATA_SUSULAN : KATA_PATROLI;
    const kabarkan = (message: string) => catat({ jenis: 'baca', nomor, message });
    kabarkan(alamatWeb(foto.uri) ? 'Mengunduh foto tersimpan…' : membaca);
    const hasil = await bacaStempel(foto, petunjukBaca(form.read(), lokasi.get().location), {
      awalanGalat: AWALAN_GALAT,
      saatTerambil: () => form.read().titik.membaca === nomor && kabarkan(membaca),
    });
    if (hasil.jenis === 'tak-terbaca') {
      return catat({ jenis: 'tak-terbaca', nomor, message: hasil.galat ?? pesanTakTerbaca(form.read()) });
    }
    const { confidence: keyakinan, ...titik } = hasil.bacaan;
    const ragu = lampau && keyakinan === 'LOW';
    const message = ragu ? 'Pembacaan kurang yakin — periksa, atau ketuk area koordinat di foto.' : terbaca;
    catat({ jenis: 'terbaca', nomor, titik, keyakinan, message, hargaiPeta: lampau });
  }

  return {
    ikutiPosisi() {
      const { location: posisi, isRequested: dicari, error } = lokasi.get();
      gpsGagal ||= error !== null && !dicari;
      if (posisi === posisiTerakhir) return;
      posisiTerakhir = posisi;
      const isian = form.read();
      if (susulan(isian)) return;
      catat({ jenis: 'posisi', posisi, dicari, terlambat: gpsGagal, hanyaDiminta: fotoDariTempatLain(isian) });
    },
    pakaiFoto(dipilih) {
      const foto = newPhoto(dipilih);
      const jenis = susulan(form.read()) ? 'galeri' : 'kamera';
      form.change((isian) => ({
        ...changePhotos('foto', () => [foto])(isian),
        ...sesudah({ jenis, foto: dipilih })(isian),
      }));
      if (tanpaTempat(foto)) void baca(foto);
    },
    lepasFoto: () =>
      form.change((isian) => ({ ...changePhotos('foto', () => [])(isian), ...sesudah({ jenis: 'lepas' })(isian) })),
    pakaiGps() {
      gpsGagal = false;
      pilih({ jenis: 'gps', posisi: lokasi.get().location });
      void lokasi.refetch();
    },
    pilihDiPeta: (latitude, longitude) => pilih({ jenis: 'peta', titik: { latitude, longitude } }),
    bacaFoto() {
      const foto = fotoUtama(form.read());
      if (foto) void baca(foto);
    },
    pakaiKetukan(titik) {
      const { score: ocrScore, confidence: keyakinan } = titik;
      const message = 'Koordinat dari area yang diketuk — periksa sebelum simpan.';
      pilih({ jenis: 'ketuk', titik, keyakinan, message });
      const bacaan = { finalSource: 'OCR', ocrScore, ocrConfidence: keyakinan } as const;
      logOcrTelemetry({ event: 'ocr_failed_tap_success', ...bacaan, module: MODUL_TELEMETRI });
    },
    selesaiMemilih: () => catat({ jenis: 'simpan' }),
  };
}

/** Lets the point follow the phone, and gives the sections what they can do to it. */
export function useTitikHasil(form: Form<IsianHasil>, lokasi: PenampungLokasi): AksiTitik {
  const [aksi] = useState(() => buatAksi(form, lokasi));
  const terbuka = useFormState(form, ({ status }) => status !== 'loading');
  useEffect(() => {
    if (!terbuka) return;
    aksi.ikutiPosisi();
    return lokasi.subscribe(aksi.ikutiPosisi);
  }, [aksi, lokasi, terbuka]);
  return aksi;
}
