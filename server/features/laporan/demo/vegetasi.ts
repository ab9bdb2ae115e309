import { rupaPohon } from '../../foto/demo/adegan';
import { type Bahan } from './bahan';

/** The sky is blue on all photos. */
const KONDISI = [
  ['Cuaca Cerah', 'Dalam Kota'],
  ['Cuaca Cerah', 'Luar Kota', 'Dekat Jaringan'],
  ['Cuaca Cerah', 'Medan Sulit'],
  ['Perlu Alat Berat'],
];
const CATATAN_UMUM = ['Pemilik pohon sudah diberi tahu dan mengizinkan.', 'Sisa dahan dirapikan di tepi jalan.', null];
const CATATAN = {
  PANGKAS: [
    ...CATATAN_UMUM,
    'Dahan dipangkas sampai 3 m dari konduktor.',
    'Pohon cepat tumbuh, perlu dipangkas lagi tiga bulan ke depan.',
  ],
  TEBANG: [...CATATAN_UMUM, 'Batang dipotong-potong dan diserahkan ke pemilik kebun.'],
};

/** Trees pruned or felled along a line, as planned work (ROW) or in an emergency (P0). */
export function isiEksekusi({ random, master, foto }: Bahan) {
  const eksekusi = random.pick(['PANGKAS', 'PANGKAS', 'TEBANG'] as const);
  const sudut = random.pick([[1], [1], [1], [1, 2]]);
  const jenisPohon = random.pick(master.jenisPohon).nama;
  const pohon = rupaPohon(jenisPohon);
  const hasil = `${eksekusi === 'TEBANG' ? 'tebang' : 'pangkas'}-${pohon}` as const;
  return {
    inspeksiRefId: null,
    temuanId: null,
    statusPadam: random.pick(['PADAM', 'TANPA PADAM', 'TANPA PADAM']),
    eksekusi,
    jenisPohon,
    jumlah: 1 + Math.floor(random.next() * 12),
    kondisiPekerjaan: random.pick(KONDISI),
    koordinatSource: random.pick(['GPS', 'GPS', 'EXIF', 'MAP']),
    fotoSebelumUrls: sudut.map((nomor) => foto(`pohon-${pohon}`, nomor)),
    fotoSesudahUrls: sudut.map((nomor) => foto(hasil, nomor)),
    collageUrl: foto(`kolase-${hasil}`),
    thumbnailUrl: foto(hasil),
    photoStatus: null,
    catatan: random.pick(CATATAN[eksekusi]),
  };
}

export function isiPenebangan({ random, master, foto }: Bahan) {
  const jenisPohon = random.pick(master.jenisPohon).nama;
  const pohon = rupaPohon(jenisPohon);
  return {
    statusPadam: random.pick(['PADAM', 'TANPA PADAM']),
    jenisPohon,
    diameter: random.pick(master.dropdown.find(({ nama }) => nama === 'diameter_pohon')!.values),
    jumlahPohon: 1 + Math.floor(random.next() * 6),
    kondisiPekerjaan: random.pick(KONDISI),
    fotoBatangUrls: [foto('batang')],
    fotoSebelumUrls: [foto(`pohon-${pohon}`)],
    fotoSesudahUrls: [foto(`tebang-${pohon}`)],
    collageUrl: foto(`kolase-tebang-${pohon}`),
    keterangan: random.pick(CATATAN.TEBANG),
  };
}

/** Clearing measured in kilometres of line, over one to three segments of a zone. */
export function isiKms({ random, gardu, segmen: semua }: Bahan) {
  const { penyulang, zona } = gardu;
  const tetangga = semua.filter((satu) => satu.penyulang === penyulang && satu.zona === zona);
  const urut = [...tetangga].sort((a, b) => Number(b.segmen === gardu.segmen) - Number(a.segmen === gardu.segmen));
  const tahap = random.pick(['Rencana', 'Realisasi', 'Realisasi']);
  const ruas = urut.slice(0, random.pick([1, 2, 3])).map(({ segmen, jalur }) => {
    // There are four bends to a kilometre.
    const rencanaKms = (jalur.length - 1) / 4;
    const realisasiKms = tahap === 'Rencana' ? null : rencanaKms - random.pick([0, 0, 0.25]);
    return { penyulang, zona, segmen, rencanaKms, realisasiKms };
  });
  const jumlah = (kolom: 'rencanaKms' | 'realisasiKms') => ruas.reduce((total, satu) => total + satu[kolom]!, 0);
  const isTertunda = tahap !== 'Rencana' && jumlah('realisasiKms') < jumlah('rencanaKms');
  return {
    tahap,
    segmen: ruas[0]!.segmen,
    rencanaKms: jumlah('rencanaKms'),
    realisasiKms: tahap === 'Rencana' ? null : jumlah('realisasiKms'),
    statusPadam: random.pick(['Tanpa Padam', 'Tanpa Padam', 'Padam']),
    catatan: isTertunda ? 'Tertunda hujan, dilanjutkan besok.' : random.pick(['Mulai dari pangkal penyulang.', null]),
    ruas,
  };
}
