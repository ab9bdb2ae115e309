import * as v from 'valibot';

import { SUMBER_KOORDINAT } from '@/components/form/titik/aturan';
import { TINGKAT } from '@/components/laporan/form/wilayah';
import { nilaiUkurKosong, type UkurIsian } from '@/features/inspeksi-rutin/aturan/nilai-ukur';
import { ALAT_TIER2, rapikanAlat, TINGKAT_UKUR, type AlatTier2 } from '@/features/inspeksi-rutin/aturan/ukur';
import { draftFields, draftTitle, photosFromDraft, photosToDraft, type DraftShape } from '@/shared/form/draft-data';
import type { EditShape } from '@/shared/form/edit-start';
import { photosAt } from '@/shared/form/photos';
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
const KOLOM = {
  ...v.entriesFromList([...TINGKAT, 'tanggal', 'deskripsi', 'latitude', 'longitude'], v.string()),
  koordinatSource: v.picklist(SUMBER_KOORDINAT),
  klasifikasi: v.nullable(v.picklist(['VEGETASI', 'NON_VEGETASI'])),
  gardu: v.nullable(gardu),
};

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

export const DRAF_TEMUAN: DraftShape<IsianTemuan> = {
  title({ objek, gardu: dipilih, klasifikasi, tanggal }) {
    const nama = objek === 'GARDU' ? `Gardu ${dipilih?.kodeGardu ?? ''}` : (klasifikasi ?? '');
    return draftTitle(nama, tanggal);
  },
  toDraft(isian) {
    return {
      ...draftFields(KOLOM, { ...isian, gardu: isian.objek === 'GARDU' ? isian.gardu : null }),
      objek: isian.objek,
      items: isian.items.map(({ key: _, ...item }) => item),
      fotoKondisi: photosToDraft(photosAt(isian, 'kondisi')),
      fotoEviden: photosToDraft(photosAt(isian, 'eviden')),
      tier: isian.tier,
      ukur: {
        ...isian.ukur,
        fotoLama: perAlat(() => []),
        fotoBaru: perAlat((alat) => photosToDraft(photosAt(isian, TEMPAT_UKUR[alat]))),
      },
    };
  },
  fromDraft(data) {
    const ukur = objekAtauKosong(data.ukur);
    const fotoUkur = objekAtauKosong(ukur.fotoBaru);
    return {
      ...draftFields(KOLOM, data),
      objek: objekDariDraf(data),
      items: daftarDari(data.items, itemDariDraf),
      tier: data.tier === 2 && data.ukur ? 2 : 1,
      ukur: ukurDariDraf(ukur),
      photos: {
        kondisi: photosFromDraft(data.fotoKondisi),
        eviden: photosFromDraft(data.fotoEviden),
        ...Object.fromEntries(ALAT_TIER2.map((alat) => [TEMPAT_UKUR[alat], photosFromDraft(fotoUkur[alat])])),
      },
    };
  },
};

/** What the form notes of its record changes when that is delivered. */
export const EDIT_TEMUAN: EditShape<IsianTemuan> = { compared: ({ dimuat: _, ...isian }) => isian };
