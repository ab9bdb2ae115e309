export type KatalogPekerjaan = readonly {
  kategori: string;
  jenis: string;
  satuan: string;
  item: string[];
  /** Every action is possible for every item. */
  tindakan: string[];
}[];

const PERBAIKAN = ['Ganti', 'Perbaiki'];

export const PEKERJAAN_JTM: KatalogPekerjaan = [
  {
    kategori: 'Tiang',
    jenis: 'Tiang beton',
    satuan: 'btg',
    item: ['Tiang 11 m', 'Tiang 12 m', 'Tiang 13 m'],
    tindakan: ['Pasang', 'Ganti', 'Tegakkan'],
  },
  {
    kategori: 'Tiang',
    jenis: 'Penyangga',
    satuan: 'set',
    item: ['Treck skoor', 'Druck skoor'],
    tindakan: ['Pasang', ...PERBAIKAN],
  },
  {
    kategori: 'Konduktor',
    jenis: 'Kawat terbuka',
    satuan: 'ms',
    item: ['AAAC 70 mm²', 'AAAC 150 mm²', 'AAAC 240 mm²'],
    tindakan: ['Ganti', 'Sambung', 'Kencangkan andongan'],
  },
  {
    kategori: 'Konduktor',
    jenis: 'Ikatan',
    satuan: 'bh',
    item: ['Bending wire', 'Preformed tie'],
    tindakan: PERBAIKAN,
  },
  {
    kategori: 'Isolator',
    jenis: 'Isolator tumpu',
    satuan: 'bh',
    item: ['Pin post 24 kV', 'Line post 24 kV'],
    tindakan: ['Ganti', 'Bersihkan'],
  },
  {
    kategori: 'Isolator',
    jenis: 'Isolator tarik',
    satuan: 'bh',
    item: ['Suspension 24 kV'],
    tindakan: ['Ganti', 'Bersihkan'],
  },
  {
    kategori: 'Peralatan',
    jenis: 'Pemutus',
    satuan: 'unit',
    item: ['LBS', 'Recloser', 'FCO percabangan'],
    tindakan: ['Ganti', 'Perbaiki', 'Uji fungsi'],
  },
  {
    kategori: 'Peralatan',
    jenis: 'Proteksi petir',
    satuan: 'bh',
    item: ['Arrester 24 kV', 'Kawat tanah'],
    tindakan: ['Pasang', 'Ganti'],
  },
];

export const PEKERJAAN_GARDU: KatalogPekerjaan = [
  {
    kategori: 'Trafo',
    jenis: 'Bodi trafo',
    satuan: 'unit',
    item: ['Trafo distribusi', 'Bushing primer', 'Bushing sekunder'],
    tindakan: ['Ganti', 'Bersihkan'],
  },
  {
    kategori: 'Trafo',
    jenis: 'Minyak',
    satuan: 'ltr',
    item: ['Minyak trafo'],
    tindakan: ['Tambah', 'Ganti', 'Uji tegangan tembus'],
  },
  { kategori: 'Proteksi', jenis: 'Sisi TM', satuan: 'bh', item: ['FCO', 'Fuse link', 'Arrester'], tindakan: PERBAIKAN },
  {
    kategori: 'PHBTR',
    jenis: 'Isi lemari',
    satuan: 'bh',
    item: ['NH fuse', 'Saklar utama', 'Ground plate', 'Rel tembaga'],
    tindakan: ['Ganti', 'Kencangkan', 'Bersihkan'],
  },
  {
    kategori: 'PHBTR',
    jenis: 'Lemari',
    satuan: 'unit',
    item: ['Lemari PHBTR 2 jurusan', 'Lemari PHBTR 4 jurusan'],
    tindakan: ['Ganti', 'Cat ulang'],
  },
  {
    kategori: 'Kabel',
    jenis: 'Kabel TR',
    satuan: 'm',
    item: ['NYY 1x150 mm²', 'NYY 1x240 mm²'],
    tindakan: ['Ganti', 'Rapikan'],
  },
  {
    kategori: 'Pembumian',
    jenis: 'Pentanahan',
    satuan: 'titik',
    item: ['Elektroda', 'Kawat BC 50 mm²'],
    tindakan: ['Pasang', 'Perbaiki', 'Ukur tahanan'],
  },
  { kategori: 'Konstruksi', jenis: 'Rangka', satuan: 'set', item: ['Dudukan trafo', 'Cross arm'], tindakan: PERBAIKAN },
];
