import { buildFotoP0Url, buildFotoRowUrl } from '@/shared/foto/alamat';

import { eksekusiP0Api, eksekusiRowApi, type BacaanEksekusi } from './data';

/** What tells the ROW report from the P0 report. Both have the same screens, which are given one of these. */
export interface VarianEksekusi {
  modul: 'eksekusi_row' | 'eksekusi_p0';
  /** The route folder, and the key of the drafts and the rights. */
  rute: 'eksekusi-row' | 'eksekusi-p0';
  /** As it stands in titles. */
  nama: 'ROW' | 'P0';
  api: BacaanEksekusi;
  buildFotoProxyUrl: typeof buildFotoRowUrl;
  /** P0 is the work of a sub-ULP's crew, and its report names that unit. */
  denganSubUlp: boolean;
  /** A new ROW report says where its point came from, logs that, and lets the officer point at it on the photo. */
  lacakKoordinat: boolean;
  /** The two edit dialogs differ in the order of their sections, and in the last word of one notice. */
  edit: { wilayahDulu: boolean; verifikasiSebelum: 'submit' | 'simpan' };
}

export const VARIAN_ROW: VarianEksekusi = {
  modul: 'eksekusi_row',
  rute: 'eksekusi-row',
  nama: 'ROW',
  api: eksekusiRowApi,
  buildFotoProxyUrl: buildFotoRowUrl,
  denganSubUlp: false,
  lacakKoordinat: true,
  edit: { wilayahDulu: false, verifikasiSebelum: 'submit' },
};

export const VARIAN_P0: VarianEksekusi = {
  modul: 'eksekusi_p0',
  rute: 'eksekusi-p0',
  nama: 'P0',
  api: eksekusiP0Api,
  buildFotoProxyUrl: buildFotoP0Url,
  denganSubUlp: true,
  lacakKoordinat: false,
  edit: { wilayahDulu: true, verifikasiSebelum: 'simpan' },
};
