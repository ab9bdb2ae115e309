export const JENIS_POHON = [
  ...['Akasia', 'Bambu', 'Beringin', 'Cengkih', 'Durian', 'Gamal', 'Jambu Mete', 'Jati', 'Kakao', 'Kelapa'],
  ...['Kemiri', 'Ketapang', 'Lamtoro', 'Mahoni', 'Mangga', 'Nangka', 'Pisang', 'Rambutan', 'Sagu', 'Trembesi'],
];

/** The named lists behind the pickers of forms. */
export const DROPDOWN: Record<string, string[]> = {
  prioritas_temuan: ['P0', 'P1', 'P2', 'P3'],
  diameter_pohon: ['< 10 cm', '10–20 cm', '20–30 cm', '30–50 cm', '> 50 cm'],
  pemilik_material: ['JMK', 'NON JMK'],
  gangguan_indikasi: ['OCR IS', 'OCR IM', 'EFR IS', 'EFR IM', 'OCR EFR', 'OVERLOAD', 'TANPA INDIKASI'],
  titik_ukur_tier2: [
    ...['Klem / konektor', 'Isolator', 'FCO', 'Terminal trafo'],
    ...['PHB-TR', 'NH fuse', 'Kubikel', 'Terminasi kabel'],
  ],
  jtm_konstruksi_sutm: ['TM-1', 'TM-2', 'TM-4', 'TM-5', 'TM-8', 'TM-10'],
  jtm_konstruksi_skutm: ['TMC-1', 'TMC-2', 'TMC-4'],
  jtm_konstruksi_sktm: ['Tanam langsung', 'Dalam pipa'],
  gardu_jenis: ['Cantol', 'Portal', 'Beton', 'Kios'],
  gardu_merk: ['Arunika', 'Tegar Trafo', 'Wanatra', 'Lainnya'],
  gardu_kapasitas: ['25', '50', '100', '160', '200', '250', '315', '400', '630'],
  gardu_fasa: ['1', '3'],
  gardu_tap: ['1', '2', '3', '4', '5'],
  gardu_arah_sequence: ['Kanan', 'Kiri'],
  gardu_owner: ['JMK', 'Pelanggan'],
  gardu_status_operasi: ['operasi', 'siaga', 'padam', 'dismantle'],
  gardu_status_gardu: ['draft', 'pending', 'verified', 'rejected'],
};

/** Kinds of extra photos that a substation maintenance report can carry. */
export const EVIDEN_GARDU = ['Nameplate trafo', 'Tahanan pembumian', 'Sambungan bushing', 'Papan bahaya'];

export const FORMULA_GARDU = [
  {
    kode: 'BEBAN_PERSEN',
    nama: 'Pembebanan trafo',
    deskripsi: 'Arus rata-rata terhadap arus nominal trafo',
    fasa: '3',
    formula: '(R + S + T) / 3 / I_NOMINAL * 100',
    unit: '%',
    thresholdGreen: 60,
    thresholdYellow: 80,
    thresholdDirection: 'asc',
    recommendationYellow: 'Pantau beban saat puncak.',
    recommendationRed: 'Rencanakan uprating atau gardu sisipan.',
    standardRef: null,
  },
  {
    kode: 'KETIDAKSEIMBANGAN',
    nama: 'Ketidakseimbangan beban',
    deskripsi: 'Simpangan rata-rata arus fasa terhadap rata-ratanya',
    fasa: '3',
    formula: '(ABS(R - RATA) + ABS(S - RATA) + ABS(T - RATA)) / (3 * RATA) * 100',
    unit: '%',
    thresholdGreen: 10,
    thresholdYellow: 20,
    thresholdDirection: 'asc',
    recommendationYellow: 'Jadwalkan penyeimbangan beban.',
    recommendationRed: 'Seimbangkan beban secepatnya.',
    standardRef: null,
  },
  {
    kode: 'TEGANGAN_UJUNG',
    nama: 'Tegangan fasa-netral',
    deskripsi: 'Tegangan terendah pada sisi sekunder',
    fasa: 'all',
    formula: 'MIN(RN, SN, TN)',
    unit: 'V',
    thresholdGreen: 218,
    thresholdYellow: 198,
    thresholdDirection: 'desc',
    recommendationYellow: 'Periksa tap trafo.',
    recommendationRed: 'Naikkan tap atau pecah beban.',
    standardRef: null,
  },
];
