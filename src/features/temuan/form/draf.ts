import * as v from 'valibot';

import { SUMBER_KOORDINAT } from '@/components/form/titik/aturan';
import { TINGKAT } from '@/components/laporan/form/wilayah';
import { nilaiUkurKosong, type UkurIsian } from '@/features/inspeksi-rutin/aturan/nilai-ukur';
import { rapikanAlat, TINGKAT_UKUR, type AlatTier2 } from '@/features/inspeksi-rutin/aturan/ukur';
import { draftOf, draftTitle, keptAs, photosKeptAs } from '@/shared/form/draft-data';
import type { EditShape } from '@/shared/form/edit-start';
import type { PlainObject } from '@/shared/util/json';
import { daftarDari, daftarTeks, objekAtauKosong, sebagaiTeks, teksAtauNull } from '@/shared/util/nilai';

import { newTemuanItemKey, type TemuanItemIsian } from '../item';
import { TEMPAT_UKUR, type IsianTemuan } from './isian';

const teks = v.nullable(v.string());
const derajat = v.nullable(v.number());
const gardu = v.object({
  id: v.string(),
  kodeGardu: v.string(),
  ulp: v.optional(teks, null),
  penyulang: v.optional(teks, null),
  zona: v.optional(teks, null),
  alamat: v.optional(teks, null),
  latitude: v.optional(derajat, null),
  longitude: v.optional(derajat, null),
});

const itemDariDraf = (entri: PlainObject): TemuanItemIsian => ({
  key: newTemuanItemKey(),
  masterTemuanId: teksAtauNull(entri.masterTemuanId),
  kategori: sebagaiTeks(entri.kategori),
  jenis: sebagaiTeks(entri.jenis),
  prioritas: sebagaiTeks(entri.prioritas),
  jumlah: sebagaiTeks(entri.jumlah) || '1',
});

const perAlat = <Isi>(isi: (alat: AlatTier2) => Isi) => ({ THERMOVISION: isi('THERMOVISION'), PD: isi('PD') });

function ukurDariDraf(data: PlainObject): UkurIsian {
  const { fotoLama: _lama, fotoBaru: _baru, ...kosong } = nilaiUkurKosong(rapikanAlat(daftarTeks(data.alat)));
  const koreksi = objekAtauKosong(data.koreksi);
  return {
    ...kosong,
    titikUkur: sebagaiTeks(data.titikUkur),
    titikLain: sebagaiTeks(data.titikLain),
    suhuTitik: sebagaiTeks(data.suhuTitik),
    nilaiDb: sebagaiTeks(data.nilaiDb),
    koreksi: perAlat((alat) => {
      const { tingkatManual, alasanKoreksi } = objekAtauKosong(koreksi[alat]);
      const tingkat = TINGKAT_UKUR.find((satu) => satu === tingkatManual) ?? '';
      return { tingkatManual: tingkat, alasanKoreksi: sebagaiTeks(alasanKoreksi) };
    }),
  };
}

/** Drafts of earlier versions don't say what they are about. One with a substation is about that. */
function objekDariDraf(data: PlainObject): IsianTemuan['objek'] {
  if (data.objek === 'GARDU' || data.objek === 'JARINGAN') return data.objek;
  return data.gardu ? 'GARDU' : 'JARINGAN';
}

function judul({ objek, gardu: dipilih, klasifikasi, tanggal }: IsianTemuan): string {
  const nama = objek === 'GARDU' ? `Gardu ${dipilih?.kodeGardu ?? ''}` : (klasifikasi ?? '');
  return draftTitle(nama, tanggal);
}

const FOTO = photosKeptAs({ kondisi: 'fotoKondisi', eviden: 'fotoEviden' });
/** The draft has these inside its measurement. */
const FOTO_UKUR = photosKeptAs({ [TEMPAT_UKUR.THERMOVISION]: 'THERMOVISION', [TEMPAT_UKUR.PD]: 'PD' });

export const DRAF_TEMUAN = draftOf<IsianTemuan>(judul, {
  ...v.entriesFromList([...TINGKAT, 'tanggal', 'deskripsi', 'latitude', 'longitude'], v.string()),
  subUlp: 'left out',
  koordinatSource: v.picklist(SUMBER_KOORDINAT),
  ocrStatus: 'left out',
  ocrTerakhir: 'left out',
  titikSaran: 'left out',
  klasifikasi: v.nullable(v.picklist(['VEGETASI', 'NON_VEGETASI'])),
  gardu: {
    ...keptAs('gardu', v.nullable(gardu)),
    write: (dipilih, { objek }) => ({ gardu: objek === 'GARDU' ? dipilih : null }),
  },
  objek: { write: (objek) => ({ objek }), read: objekDariDraf },
  items: {
    write: (items) => ({ items: items.map(({ key: _, ...item }) => item) }),
    read: ({ items }) => daftarDari(items, itemDariDraf),
  },
  photos: {
    write: FOTO.write,
    read: (data) => ({ ...FOTO.read(data), ...FOTO_UKUR.read(objekAtauKosong(objekAtauKosong(data.ukur).fotoBaru)) }),
  },
  tier: { write: (tier) => ({ tier }), read: ({ tier, ukur }) => (tier === 2 && ukur ? 2 : 1) },
  ukur: {
    write: (ukur, { photos }) => ({
      ukur: { ...ukur, fotoLama: perAlat(() => []), fotoBaru: FOTO_UKUR.write(photos) },
    }),
    read: ({ ukur }) => ukurDariDraf(objekAtauKosong(ukur)),
  },
  dimuat: 'left out',
});

/** What the form notes of its record changes when that is delivered. */
export const EDIT_TEMUAN: EditShape<IsianTemuan> = { compared: ({ dimuat: _, ...isian }) => isian };
