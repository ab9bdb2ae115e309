interface KelompokTemuan {
  objek: 'JARINGAN' | 'GARDU';
  kategori: string;
  /** The part of a substation that it concerns. */
  komponen?: 'GARDU' | 'FCO' | 'ARRESTER' | 'TRAFO' | 'PHBTR';
  /** Each kind with its priority: P0 is an emergency. */
  jenis: Record<string, 'P0' | 'P1' | 'P2' | 'P3'>;
}

export const TEMUAN: readonly KelompokTemuan[] = [
  {
    objek: 'JARINGAN',
    kategori: 'Vegetasi',
    jenis: {
      'Pohon menyentuh konduktor': 'P0',
      'Pohon kurang dari 1 m dari konduktor': 'P1',
      'Pohon 1 sampai 3 m dari konduktor': 'P2',
      'Pohon rawan tumbang di luar ROW': 'P2',
      'Tanaman merambat di tiang atau skoor': 'P3',
    },
  },
  {
    objek: 'JARINGAN',
    kategori: 'Tiang',
    jenis: { 'Tiang miring': 'P2', 'Tiang retak': 'P1', 'Tiang keropos': 'P1', 'Skoor putus': 'P2' },
  },
  {
    objek: 'JARINGAN',
    kategori: 'Konduktor',
    jenis: {
      'Konduktor rantas': 'P1',
      'Andongan terlalu rendah': 'P1',
      'Ikatan konduktor lepas': 'P1',
      'Layang-layang di konduktor': 'P2',
    },
  },
  {
    objek: 'JARINGAN',
    kategori: 'Isolator',
    jenis: { 'Isolator pecah': 'P0', 'Isolator flek': 'P1', 'Isolator kotor': 'P3' },
  },
  {
    objek: 'JARINGAN',
    kategori: 'Peralatan',
    jenis: { 'Arrester rusak': 'P1', 'Sambungan panas': 'P1', 'Kawat tanah hilang': 'P2' },
  },
  {
    objek: 'GARDU',
    kategori: 'Proteksi',
    komponen: 'FCO',
    jenis: { 'FCO dijumper': 'P1', 'Tabung FCO rusak': 'P1', 'Fuse link tidak sesuai': 'P2' },
  },
  {
    objek: 'GARDU',
    kategori: 'Proteksi',
    komponen: 'ARRESTER',
    jenis: { 'Arrester pecah': 'P1', 'Arrester tidak terpasang': 'P2' },
  },
  {
    objek: 'GARDU',
    kategori: 'Trafo',
    komponen: 'TRAFO',
    jenis: {
      'Minyak trafo merembes': 'P1',
      'Bushing retak': 'P1',
      'Suhu trafo tinggi': 'P1',
      'Bodi trafo berkarat': 'P3',
    },
  },
  {
    objek: 'GARDU',
    kategori: 'PHBTR',
    komponen: 'PHBTR',
    jenis: { 'NH fuse dijumper': 'P1', 'Pintu PHBTR rusak': 'P2', 'Rel tembaga panas': 'P1', 'Lemari berkarat': 'P3' },
  },
  {
    objek: 'GARDU',
    kategori: 'Pembumian',
    komponen: 'GARDU',
    jenis: { 'Kawat pembumian hilang': 'P1', 'Tahanan pembumian tinggi': 'P2' },
  },
  {
    objek: 'GARDU',
    kategori: 'Lingkungan',
    komponen: 'GARDU',
    jenis: { 'Gardu tertutup tanaman': 'P2', 'Papan bahaya hilang': 'P3' },
  },
];
