import { WARNA_TIANG_KATEGORI } from '@/features/aset-tiang/warna';
import {
  BELUM_TERUKUR,
  SATU_FASA,
  SKALA_BEBAN,
  SKALA_TEGANGAN,
  SKALA_UNBALANCE,
} from '@/features/gardu/aturan/kategori';
import { WARNA_KELAS } from '@/features/gardu/warna';
import { LABEL_STATUS_TAMPIL, STATUS_TAMPIL_DITUGASKAN_KE_SAYA } from '@/features/work-order/tugas/status';
import { WARNA_STATUS_TAMPIL } from '@/features/work-order/warna';
import { UP3_LEVEL_ROLES } from '@/shared/auth/roles';
import type { SessionUser } from '@/shared/auth/schemas';
import type { RuteKerja } from '@/shared/schemas/modul';
import { STATUS_TEMUAN_COLOR } from '@/shared/schemas/warna';
import { angkaAtauNull, daftarDari, daftarTeks, teksAtauNull } from '@/shared/util/nilai';
import { kataBesar } from '@/shared/util/teks';

import { bacaFilters, norm, type DimensiLayer, type LayerDimension, type LayerFilterOption } from './model';
import { WARNA_OPSI } from './warna';

/** Kept on the phone, whoever is signed in. */
export const LAYER_FILTER_STORE = 'dorirur.home.layer.filter';

type Opsi = NonNullable<LayerDimension['fixed']>[number];

const anggota = (item: object, nama: string): unknown => (item as Readonly<Record<string, unknown>>)[nama];

const teks = (key: string, label: string, lainnya?: Partial<LayerDimension>): LayerDimension => ({
  key,
  label,
  get: (item) => teksAtauNull(anggota(item, key)),
  ...lainnya,
});

const banyak = (key: string, label: string, getAll: NonNullable<LayerDimension['getAll']>): LayerDimension => ({
  key,
  label,
  get: () => null,
  getAll,
});

const pilihan = (value: string, label: string, color?: string): Opsi => ({ value, label, ...(color && { color }) });

type Skala = Readonly<Record<string, { kode: string; label: string; color: string }>>;
const dariSkala = (skala: Skala): Opsi[] =>
  Object.values(skala).map(({ kode, label, color }) => pilihan(kode, label, color));

const TANPA_UKUR = pilihan(BELUM_TERUKUR, 'Belum Terukur', WARNA_KELAS.tanpa);

const UP3 = teks('up3', 'UP3', { tempat: true });
const ULP = teks('ulp', 'ULP', { tempat: true });
const SUB_ULP: LayerDimension = {
  key: 'subUlp',
  label: 'Sub ULP',
  tempat: true,
  get: (item) =>
    teksAtauNull(anggota(item, 'subUlp'))
      ?.trim()
      .replace(/^SUB_ULP /i, '') ?? null,
};
const PENYULANG = teks('penyulang', 'Penyulang', { tempat: true });
const ZONA = teks('zona', 'Zona', { tempat: true });

const denganWilayah = (...lain: LayerDimension[]) => [UP3, ULP, PENYULANG, ZONA, ...lain];
const denganWilayahSubUlp = (...lain: LayerDimension[]) => [UP3, ULP, SUB_ULP, PENYULANG, ZONA, ...lain];

/** The number with which a label begins, such as "62,5 kVA". */
const angkaAwal = ({ label }: LayerFilterOption) => Number.parseFloat(label.replace(',', '.')) || 0;

const KAPASITAS: LayerDimension = {
  key: 'kapasitas',
  label: 'Kapasitas',
  get(item) {
    const kapasitas = angkaAtauNull(anggota(item, 'kapasitas'));
    return kapasitas === null ? null : `${kapasitas} kVA`;
  },
  sort: (a, b) => angkaAwal(a) - angkaAwal(b),
};

const KATEGORI_KALKULASI = [
  teks('kategoriBeban', 'Kategori Beban', { fixed: [...dariSkala(SKALA_BEBAN), TANPA_UKUR] }),
  teks('kategoriTegangan', 'Kategori Tegangan', { fixed: [...dariSkala(SKALA_TEGANGAN), TANPA_UKUR] }),
  teks('kategoriUnbalance', 'Kategori Unbalance', {
    fixed: [...dariSkala(SKALA_UNBALANCE), pilihan(SATU_FASA, 'Satu Fasa', WARNA_KELAS.tanpa), TANPA_UKUR],
  }),
];

const KATEGORI_TIANG: LayerDimension = {
  key: 'kategoriTiang',
  label: 'Kategori',
  get: (item) => teksAtauNull(anggota(item, 'kategori')),
  fixed: [pilihan('JTM', 'Tiang JTM', WARNA_TIANG_KATEGORI.JTM), pilihan('JTR', 'Tiang JTR', WARNA_TIANG_KATEGORI.JTR)],
};

const PEMAKAIAN: LayerDimension = {
  key: 'pemakaian',
  label: 'Pemakaian',
  get(item) {
    const dipakai = anggota(item, 'dipakai');
    return typeof dipakai === 'boolean' ? (dipakai ? 'DIPAKAI' : 'BELUM DIPAKAI') : null;
  },
  fixed: [
    pilihan('DIPAKAI', 'Dipakai saluran', WARNA_OPSI.lengkap),
    pilihan('BELUM DIPAKAI', 'Belum dipakai', WARNA_OPSI.kurang),
  ],
};

const JENIS_SALURAN: LayerDimension = {
  key: 'jenisSaluran',
  label: 'Jenis Saluran',
  get: (item) => (anggota(item, 'urutanAwal') === 0 ? 'PERCABANGAN' : 'SALURAN PANGKAL'),
  fixed: [pilihan('SALURAN PANGKAL', 'Saluran pangkal'), pilihan('PERCABANGAN', 'Percabangan')],
};

const KOORDINAT: LayerDimension = {
  key: 'koordinat',
  label: 'Koordinat Tiang',
  get: (item) => ((angkaAtauNull(anggota(item, 'tanpaKoordinat')) ?? 0) > 0 ? 'BELUM LENGKAP' : 'LENGKAP'),
  fixed: [
    pilihan('LENGKAP', 'Lengkap', WARNA_OPSI.lengkap),
    pilihan('BELUM LENGKAP', 'Belum lengkap', WARNA_OPSI.kurang),
  ],
};

const opsiStatus = (label: Readonly<Record<string, string>>): Opsi[] =>
  Object.entries(label).map(([status, nama]) => pilihan(status, nama, STATUS_TEMUAN_COLOR[status] ?? WARNA_OPSI.draf));

const PENGAJUAN = { PENDING: 'Pending', REVISION: 'Revision', CLOSED: 'Closed', REJECT: 'Reject' };

const STATUS_TEMUAN: LayerDimension = {
  key: 'status',
  label: 'Status',
  // "ON_PROGRESS" is shown as "Delegasi" everywhere, so it must be found as that too.
  get(item) {
    const status = teksAtauNull(anggota(item, 'status'));
    return norm(status) === 'ON_PROGRESS' ? 'DELEGASI' : status;
  },
  fixed: opsiStatus({ OPEN: 'Open', DELEGASI: 'Delegasi', ...PENGAJUAN }),
};

const STATUS_LAPORAN = teks('status', 'Status', { fixed: opsiStatus({ DRAFT: 'Draft', ...PENGAJUAN }) });

const STATUS_WO: LayerDimension = {
  key: 'status',
  label: 'Status',
  get: (item) => teksAtauNull(anggota(item, 'statusTampil')),
  fixed: STATUS_TAMPIL_DITUGASKAN_KE_SAYA.map((status) =>
    pilihan(status, LABEL_STATUS_TAMPIL[status], WARNA_STATUS_TAMPIL[status].fg),
  ),
};

const JENIS_WO: LayerDimension = {
  key: 'jenisWo',
  label: 'Jenis',
  get: (item) => teksAtauNull(anggota(item, 'jenisLabel')),
};

const KLASIFIKASI = teks('klasifikasi', 'Klasifikasi', {
  fixed: [pilihan('VEGETASI', 'Vegetasi'), pilihan('NON_VEGETASI', 'Non Vegetasi')],
});

const perItem = (key: string, label: string, nama: readonly string[]) =>
  banyak(key, label, (rekaman) =>
    daftarDari(
      anggota(rekaman, 'items'),
      (item) => nama.map((satu) => teksAtauNull(item[satu])?.trim()).find(Boolean) ?? null,
    ),
  );

const ITEM_TEMUAN = perItem('itemTemuan', 'Item Temuan', ['jenis', 'kategori']);
const ITEM_PEKERJAAN = [
  perItem('kategoriPkr', 'Kategori Item Pekerjaan', ['kategoriPkr']),
  perItem('jenisPkr', 'Jenis Item Pekerjaan', ['jenisPkr']),
  perItem('itemPkr', 'Item Pekerjaan', ['item']),
];

const EKSEKUSI = teks('eksekusi', 'Jenis Eksekusi');
const JENIS_POHON = teks('jenisPohon', 'Jenis Pohon');
const DIAMETER = teks('diameter', 'Diameter', {
  sort: (a, b) => angkaAwal(a) - angkaAwal(b) || a.label.localeCompare(b.label, 'id'),
});
const WAKTU = teks('waktu', 'Waktu Pengukuran', { fixed: [pilihan('SIANG', 'Siang'), pilihan('MALAM', 'Malam')] });
const STATUS_OPERASI = teks('statusOperasi', 'Status Operasi');

/** By layer, in the order in which the dialog narrows them. */
export const LAYER_FILTER_DIMENSIONS: DimensiLayer = {
  gardu: denganWilayahSubUlp(teks('jenis', 'Jenis Gardu'), KAPASITAS, STATUS_OPERASI, ...KATEGORI_KALKULASI),
  tiang: [ULP, KATEGORI_TIANG, PEMAKAIAN],
  jtm: denganWilayah(
    STATUS_OPERASI,
    banyak('konduktor', 'Konduktor', (item) => daftarTeks(anggota(item, 'konduktor'))),
    JENIS_SALURAN,
    KOORDINAT,
  ),
  temuan: denganWilayah(STATUS_TEMUAN, KLASIFIKASI, ITEM_TEMUAN),
  'eksekusi-row': denganWilayah(STATUS_LAPORAN, EKSEKUSI, JENIS_POHON),
  'eksekusi-p0': denganWilayahSubUlp(STATUS_LAPORAN, EKSEKUSI, JENIS_POHON),
  'penebangan-ekstra': denganWilayahSubUlp(STATUS_LAPORAN, JENIS_POHON, DIAMETER),
  'pemeliharaan-jtmr': denganWilayah(STATUS_LAPORAN, ...ITEM_PEKERJAAN),
  'pemeliharaan-gardu': denganWilayah(STATUS_LAPORAN, ...ITEM_PEKERJAAN),
  'pengukuran-gardu': denganWilayah(STATUS_LAPORAN, WAKTU, ...KATEGORI_KALKULASI),
  'penyeimbangan-gardu': denganWilayah(STATUS_LAPORAN),
  'work-order': denganWilayah(STATUS_WO, JENIS_WO),
  // KMS ROW has no place on the map.
} satisfies DimensiLayer & Record<Exclude<RuteKerja, 'kms-row'>, unknown>;

/** The same layers, each with the dimensions that this user may choose by. Only those of the region can drop out. */
export function layerDimensionsForUser(user: Pick<SessionUser, 'role' | 'ulp' | 'subUlp'> | null): DimensiLayer {
  const peran = kataBesar(user?.role ?? '');
  const [ulp, subUlp] = [norm(user?.ulp), norm(user?.subUlp)];
  const boleh: Readonly<Partial<Record<string, boolean>>> = {
    up3: peran === 'ADMIN',
    ulp: UP3_LEVEL_ROLES.includes(peran) || ulp === 'ALL',
    subUlp: peran !== 'YANTEK' || subUlp === '' || subUlp === 'ALL',
  };
  return Object.fromEntries(
    Object.entries(LAYER_FILTER_DIMENSIONS).map(([layer, dimensi]) => [
      layer,
      dimensi.filter(({ key }) => boleh[key] ?? true),
    ]),
  );
}

/** Reads the stored filters. They may hold dimensions that this user can't choose by. */
export const parseLayerFilters = (tersimpan: string | null | undefined) =>
  bacaFilters(tersimpan, LAYER_FILTER_DIMENSIONS);
