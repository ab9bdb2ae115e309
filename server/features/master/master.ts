import { fixedId } from '../../demo/ids';
import { DAFTAR_ULP } from '../../demo/wilayah';
import { MATERIAL } from './material';
import { PEKERJAAN_GARDU, PEKERJAAN_JTM, type KatalogPekerjaan } from './pekerjaan';
import { DROPDOWN, EVIDEN_GARDU, FORMULA_GARDU, JENIS_POHON } from './pilihan';
import { TEMUAN } from './temuan';

const DIBUAT = '2024-01-08T01:00:00.000Z';
const waktu = { createdAt: DIBUAT, updatedAt: DIBUAT };

/** Master data with the fields that the app's replica has, in camel case. */
export function buatMaster() {
  return {
    unit: DAFTAR_ULP.flatMap(({ up3, ulp, kode, subUlp }) =>
      [null, ...subUlp].map((sub) => ({
        id: fixedId('unit', ulp, sub ?? ''),
        kodeUnit: kode,
        up3,
        ulp,
        subUlp: sub,
        up3Key: up3.toUpperCase(),
        ulpKey: ulp.toUpperCase(),
        kategori: sub ? 'SUB ULP' : 'ULP',
        aktif: true,
      })),
    ),
    jenisPohon: JENIS_POHON.map((nama) => ({ id: fixedId('pohon', nama), nama, aktif: true, createdAt: DIBUAT })),
    pekerjaanJtm: daftarPekerjaan('jtm', PEKERJAAN_JTM),
    pekerjaanGardu: daftarPekerjaan('gardu', PEKERJAAN_GARDU),
    material: Object.entries(MATERIAL).flatMap(([kategori, isi]) =>
      isi.map(([item, satuan]) => ({ id: fixedId('material', kategori, item), kategori, item, satuan, aktif: true })),
    ),
    temuan: TEMUAN.flatMap(({ objek, kategori, komponen = null, jenis }) =>
      Object.entries(jenis).map(([nama, prioritas]) => ({
        id: fixedId('temuan', objek, kategori, nama),
        legacyId: null,
        klasifikasi: kategori === 'Vegetasi' ? 'VEGETASI' : 'NON_VEGETASI',
        objek,
        komponen,
        kategori,
        jenis: nama,
        prioritas,
        aktif: true,
        data: {},
        ...waktu,
      })),
    ),
    dropdown: Object.entries(DROPDOWN).map(([nama, values]) => ({
      id: fixedId('dropdown', nama),
      nama,
      values,
      ...waktu,
    })),
    formulaGardu: FORMULA_GARDU.map((formula, urutan) => ({
      id: fixedId('formula', formula.kode),
      ...formula,
      kategori: 'PENGUKURAN',
      urutan: urutan + 1,
      active: true,
      updatedBy: null,
      ...waktu,
    })),
    evidenGardu: EVIDEN_GARDU.map((nama, urutan) => ({
      id: fixedId('eviden', nama),
      nama,
      urutan: urutan + 1,
      isActive: true,
      ...waktu,
    })),
  };
}

export type Master = ReturnType<typeof buatMaster>;

export const MASTER_KOSONG: Master = {
  unit: [],
  jenisPohon: [],
  pekerjaanJtm: [],
  pekerjaanGardu: [],
  material: [],
  temuan: [],
  dropdown: [],
  formulaGardu: [],
  evidenGardu: [],
};

/** One row for each action on an item. */
function daftarPekerjaan(objek: string, katalog: KatalogPekerjaan) {
  return katalog.flatMap(({ kategori, jenis, satuan, item, tindakan }) =>
    item.flatMap((nama) =>
      tindakan.map((aksi) => ({
        id: fixedId('pekerjaan', objek, kategori, jenis, nama, aksi),
        kategori,
        jenis,
        item: nama,
        satuan,
        tindakan: aksi,
        aktif: true,
      })),
    ),
  );
}
