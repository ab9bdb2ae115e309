import { angkaKoordinat } from '@/components/form/titik/aturan';
import { materialUntukKirim, type MaterialIsian } from '@/components/laporan/form/rincian/baris';
import { jurusanLaporan } from '@/features/pengukuran-gardu/aturan/jurusan';
import { fasaGardu } from '@/features/pengukuran-gardu/aturan/snapshot';
import { fotoUkurBaru, pratinjauFoto, tanpaFotoInduk } from '@/features/pengukuran-gardu/kirim-foto';
import { isNewPhoto, photosAt } from '@/shared/form/photos';
import { fotoUntukKirim } from '@/shared/laporan/foto-form';
import type { FotoKirim, FotoRef } from '@/shared/laporan/foto-kirim';
import type { BarisMaterial } from '@/shared/master/aturan';
import type { PenyeimbanganGardu } from '@/shared/schemas/penyeimbangan-gardu';
import type { PlainObject } from '@/shared/util/json';

import { JENIS_EVIDEN } from '../aturan/alamat-eviden';
import { KUNCI_HASH_EVIDEN_LOKAL, type EvidenAwal } from '../aturan/eviden';
import { keKolom } from '../aturan/sisi';
import { hitungTotalSeimbang, totalDariLaporan } from '../aturan/total';
import { FIELD_FOTO_FASA, kolomDariNilai, susunJurusanSeimbangPayload, type IsianSeimbang } from '../form/isian';

// What a new report and an edit are made of alike.

/** The new photos: those of the readings in the chosen mode, then the evidence. */
export function fotoBaru(isian: IsianSeimbang): FotoKirim[] {
  // The server appends evidence, so each save counts its own from 0.
  const eviden = JENIS_EVIDEN.flatMap(({ group, label }) =>
    fotoUntukKirim(photosAt(isian, group).filter(isNewPhoto), { group, label: `Foto ${label}` }),
  );
  return [...fotoUkurBaru(FIELD_FOTO_FASA, isian), ...eviden];
}

export function kolomDasar({ tanggal, latitude, longitude, keterangan }: IsianSeimbang) {
  return {
    tanggal,
    latitude: angkaKoordinat(latitude),
    longitude: angkaKoordinat(longitude),
    keterangan: keterangan.trim() || null,
  };
}

/**
 * The readings as the server gets them, and what the phone's own copy shows besides: the photos, and per direction a
 * preview of the kVA, which is never sent. `asli` is the report that is edited.
 */
export function susunUkur(isian: IsianSeimbang, refs: readonly FotoRef[], asli?: PenyeimbanganGardu) {
  const foto = pratinjauFoto(FIELD_FOTO_FASA, isian, refs);
  if (isian.modeUkur === 'INDUK') return { kirim: kolomDariNilai(isian.induk), pratinjau: foto(null) };
  const jurusan = susunJurusanSeimbangPayload(isian.jurusan);
  const tersimpan = asli && { jurusan: jurusanLaporan(asli), total: totalDariLaporan(asli) };
  const total = hitungTotalSeimbang(jurusan, fasaGardu(isian.garduSnapshot), tersimpan);
  return {
    kirim: { ...keKolom(total), mode: 'JURUSAN' as const, jurusan },
    pratinjau: {
      ...tanpaFotoInduk(FIELD_FOTO_FASA),
      jurusan: jurusan.map((baris) => ({ ...baris, ...foto(baris.id) })),
      kvaSebelum: total.sebelum.kvaTotal,
      kvaSesudah: total.sesudah.kvaTotal,
    },
  };
}

/** Whether the form still has an evidence photo that it began with. */
export const masihAda = (isian: IsianSeimbang, { group, uri }: EvidenAwal): boolean =>
  photosAt(isian, group).some((foto) => foto.uri === uri);

/** The evidence of the phone's own copy: the kept photos, then the new ones, and the hash of each that is a file here. */
export function pratinjauEviden(isian: IsianSeimbang, refs: readonly FotoRef[]) {
  const kolom: PlainObject = {};
  const hashLokal: Record<string, string> = {};
  for (const jenis of JENIS_EVIDEN) {
    const tetap = isian.evidenAwal.filter((foto) => foto.group === jenis.group && masihAda(isian, foto));
    const semua = [...tetap, ...refs.filter(({ group }) => group === jenis.group)];
    kolom[`${jenis.kolom}Urls`] = semua.map(({ uri }) => uri);
    kolom[`${jenis.kolom}Url`] = semua[0]?.uri ?? null;
    for (const { uri, hash } of semua) if (hash) hashLokal[uri] = hash;
  }
  return { ...kolom, [KUNCI_HASH_EVIDEN_LOKAL]: hashLokal };
}

/** Unlike the maintenance reports' rows, these carry no position. */
export function susunMaterialPayload(materials: readonly MaterialIsian[], master: readonly BarisMaterial[]) {
  return materialUntukKirim(materials, master).map(({ urutan: _, ...baris }) => baris);
}

export const pratinjauMaterial = (materials: readonly object[]) =>
  materials.map((baris, ke) => ({ id: `lokal-${ke + 1}`, ...baris }));
