import { type Account } from '../../accounts/accounts';
import { dalamLingkup } from '../../accounts/lingkup';
import { type Seed } from '../../core/state';
import { fixedId } from '../../demo/ids';
import { createRandom, type Random } from '../../demo/random';
import { HARI, iso, JAM, MENIT, saatKerja } from '../../demo/waktu';
import { fotoTemuan } from '../foto/demo/adegan';
import { type Segmen } from '../jaringan/segmen';
import { nomorLaporan } from '../laporan/tulis';
import { type Gangguan, KATEGORI, PENCATAT } from './gangguan';

const BANYAK = 300;
const RENTANG_HARI = 425;
/** These feeders trip far more often than the others. */
const SERING = ['Anggrek', 'Meranti', 'Maleo'];
const INDIKASI = [['OCR IS'], ['OCR IM'], ['EFR IS'], ['EFR IM', 'OCR EFR'], ['TANPA INDIKASI'], []];
const CUACA = ['Cerah', 'Hujan', 'Angin kencang'];
const CUACA_SEBAB: Record<string, string> = { Petir: 'Hujan petir', Cuaca: 'Angin kencang' };
/** By its category: what an officer found at the place, and what he wrote about it. */
const DITEMUKAN: Record<string, [terlihat: string, deskripsi: string]> = {
  Pohon: ['Pohon menyentuh konduktor', 'Dahan menyentuh kawat fasa R.'],
  Hewan: ['Isolator flek', 'Bekas loncatan api, tupai mati di bawah tiang.'],
  Peralatan: ['Tabung FCO rusak', 'Tabung FCO fasa S terbakar.'],
  Petir: ['Arrester rusak', 'Arrester pecah setelah petir.'],
  Cuaca: ['Tiang miring', 'Tiang miring setelah angin kencang.'],
  'Pihak ketiga': ['Tiang retak', 'Tiang ditabrak truk.'],
  'Layang-layang': ['Layang-layang di konduktor', 'Benang layang-layang menempel di dua fasa.'],
  'Beban lebih': ['Konduktor rantas', 'Kawat rantas di dekat klem.'],
  'Lain-lain': ['Ikatan konduktor lepas', 'Seng dari atap bangunan mengenai kawat.'],
};
const TANPA_SEBAB = ['Tiang', 'Recloser trip, dicoba masuk dan berhasil.'] as const;

interface Bahan {
  random: Random;
  segmen: readonly Segmen[];
  sering: readonly Segmen[];
  pencatat: readonly Account[];
  mulai: number;
}

/** What the phone's users write, and the spreadsheet doesn't have. */
function isiHp(
  { random }: Bahan,
  { idLaporan, kategori, jalur }: { idLaporan: string; kategori: string } & Pick<Segmen, 'jalur'>,
  saat: number,
): Partial<Gangguan> {
  const [terlihat, deskripsi] = DITEMUKAN[kategori] ?? TANPA_SEBAB;
  const berfoto = random.next() < 0.85;
  const [latitude, longitude] = random.pick(jalur).map((derajat) => Number(derajat.toFixed(6)));
  return {
    latitude,
    longitude,
    deskripsi: random.pick([deskripsi, null]),
    fotoEvidenUrls: berfoto ? [fotoTemuan(idLaporan, terlihat), fotoTemuan(idLaporan, terlihat, 2)] : [],
    fotoTindakLanjutUrls: berfoto && random.next() < 0.6 ? [fotoTemuan(idLaporan, terlihat, 1, { selesai: true })] : [],
    evidenPertamaAt: berfoto ? iso(saat + 20 * MENIT) : null,
  };
}

function buatSatu(bahan: Bahan, nomor: number, hariLalu: number): Gangguan {
  const { random, segmen, sering, pencatat, mulai } = bahan;
  // The newest outage is from today, and where most demo accounts work. Otherwise their year would begin without any.
  const isTerbaru = nomor === BANYAK;
  const tempatAcak = random.pick(random.next() < 0.4 ? sering : segmen);
  const tempat = isTerbaru ? sering[0]! : tempatAcak;
  const { up3, ulp, penyulang, zona } = tempat;
  const saatAcak = mulai - hariLalu * HARI - random.next() * 20 * JAM - JAM;
  const saat = Math.floor((isTerbaru ? saatKerja(mulai, 0, 0) : saatAcak) / MENIT) * MENIT;
  const kemudian = (lama: number) => iso(Math.min(saat + lama, mulai));
  const idLaporan = nomorLaporan({ kode: 'GGN' }, ulp, nomor);
  const dariSheet = nomor % 3 === 0;
  const batal = nomor % 20 === 1;
  const oleh = pencatat.find((akun) => dalamLingkup(akun, tempat))!;
  const indikasi = dariSheet ? random.pick(INDIKASI) : random.pick(INDIKASI.slice(0, 5));
  const arus = () =>
    indikasi.length > 0 && indikasi[0] !== 'TANPA INDIKASI' ? Math.round(random.next() * 4000) / 2 : null;
  const kategori = random.pick(KATEGORI);
  return {
    id: fixedId('gangguan', String(nomor)),
    idLaporan,
    status: batal ? 'DIBATALKAN' : 'AKTIF',
    sumber: dariSheet ? 'SPREADSHEET' : 'HP',
    idSumber: dariSheet ? `baris-${nomor}` : null,
    waktuKejadian: iso(saat),
    waktuNyala: dariSheet ? kemudian(Math.ceil(random.next() * 180) * MENIT) : null,
    cuaca: dariSheet ? (CUACA_SEBAB[kategori.nama] ?? random.pick(CUACA)) : null,
    sheetHilangAt: null,
    up3,
    ulp,
    penyulang,
    zona: zona.toUpperCase(),
    segmen: dariSheet ? null : tempat.segmen,
    kategoriId: kategori.id,
    rincianSebab: kategori.wajibRincian ? 'Material lepas dari atap bangunan' : null,
    latitude: null,
    longitude: null,
    deskripsi: null,
    indikasi,
    arusR: arus(),
    arusS: arus(),
    arusT: arus(),
    arusN: arus(),
    fotoEvidenUrls: [],
    fotoTindakLanjutUrls: [],
    evidenPertamaAt: null,
    ...(!dariSheet && isiHp(bahan, { idLaporan, kategori: kategori.nama, jalur: tempat.jalur }, saat)),
    alasanBatal: batal ? 'Tercatat dua kali' : null,
    dibatalkanAt: batal ? iso(saat + JAM / 2) : null,
    createdBy: dariSheet ? null : oleh.id,
    createdByName: dariSheet ? null : oleh.name,
    createdAt: kemudian(10 * MENIT),
    updatedAt: kemudian(JAM / 2),
  };
}

/** Fourteen months of outages in all units. Some older ones got their photos only this week. */
export function buatGangguan({ state, startedAt }: Seed): Gangguan[] {
  const bahan: Bahan = {
    random: createRandom(53),
    segmen: state.segmen,
    sering: state.segmen.filter(({ penyulang }) => SERING.includes(penyulang)),
    pencatat: [...state.accounts.values()].filter(({ role }) => PENCATAT.includes(role)).reverse(),
    mulai: startedAt,
  };
  const semua = Array.from({ length: BANYAK }, (_, ke) =>
    buatSatu(bahan, BANYAK - ke, Math.floor((ke / BANYAK) ** 1.3 * RENTANG_HARI)),
  );
  for (const satu of semua.filter(({ sumber }) => sumber === 'SPREADSHEET').slice(4, 10)) {
    const { nama } = KATEGORI.find(({ id }) => id === satu.kategoriId)!;
    satu.fotoEvidenUrls = [fotoTemuan(satu.idLaporan, (DITEMUKAN[nama] ?? TANPA_SEBAB)[0])];
    satu.evidenPertamaAt = iso(startedAt - 2 * HARI);
  }
  return semua;
}
