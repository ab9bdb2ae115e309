import { type Account } from '../../accounts/accounts';
import { type Seed } from '../../core/state';
import { fixedId } from '../../demo/ids';
import { createRandom, type Random } from '../../demo/random';
import { HARI, iso, JAM, saatKerja, tanggalWita } from '../../demo/waktu';
import { fotoDemo, fotoTemuan, fotoUkur } from '../foto/demo/adegan';
import { type Gardu } from '../gardu/gardu';
import { padaPutaran } from '../laporan/demo/bahan';
import { DEMO_LENGKAP } from '../laporan/demo/buat';
import { temuanBaru } from '../temuan/buat';
import { jalani, pilihCacat, selesaikan } from '../temuan/demo-jalan';
import { nilaiPengukuran, type PengukuranDikirim } from '../temuan/pengukuran';
import { batalkan } from '../temuan/perbarui';
import { type Temuan } from '../temuan/temuan';
import { type InspeksiGardu, type ItemKomponen, KOMPONEN, type Komponen } from './inspeksi';
import { type KomponenDikirim } from './isian';
import { isiTemuan, kodeInspeksi, pasangDaftar, tempatGardu } from './tulis';

const SETAHUN = 365;
const LABEL: Record<Komponen, string> = {
  GARDU: 'Gardu',
  FCO: 'FCO',
  ARRESTER: 'Arrester',
  TRAFO: 'Trafo',
  PHBTR: 'PHB-TR',
};

type Ragam = 'biasa' | 'batal' | 'gabungan' | 'tertutup' | 'lama' | 'lama-temuan' | 'lama-ukur';

/** The kinds of inspections in turn, so that the newest ones have each of them. */
const RAGAM: readonly Ragam[] = [
  ...(['biasa', 'biasa', 'biasa', 'biasa', 'batal', 'biasa', 'biasa', 'gabungan'] as const),
  ...(['biasa', 'biasa', 'tertutup', 'biasa', 'lama', 'biasa', 'lama-temuan', 'lama-ukur'] as const),
];

const BUKTI = ['DI_LOKASI', 'DI_LOKASI', 'DI_LOKASI', 'JAUH', 'TANPA_GPS', 'TANGGAL_MUNDUR', 'WEB'] as const;
const JARAK = { DI_LOKASI: 34, JAUH: 1340, TANPA_GPS: null, TANGGAL_MUNDUR: 900, WEB: null };

const CATATAN = [null, null, 'Akses lewat halaman toko.', 'Perlu dicek ulang setelah hujan.'];

/** An inspection is due after three months. */
const LAMA_HARI = 100;

interface Bahan {
  seed: Seed;
  random: Random;
  gardu: readonly Gardu[];
  petugas: readonly Account[];
}

function ukurDemo(random: Random, komponen: Komponen): PengukuranDikirim[] {
  const titikUkur = LABEL[komponen];
  const termo = {
    alat: 'THERMOVISION' as const,
    titikUkur,
    suhuTitikC: random.pick([33, 36.5, 41, 44.5, 48, 62, 84]),
    // An officer may know better than the limits.
    ...(random.next() < 0.08 && { tingkatManual: 'KRITIS' as const, alasanKoreksi: 'Klem berubah warna' }),
  };
  const pd = { alat: 'PD' as const, titikUkur, nilaiDb: random.pick([0, 0.5, 1, 1.5, 2, 4]) };
  return komponen === 'PHBTR' || random.next() < 0.5 ? [termo] : [termo, pd];
}

interface Keadaan {
  tier: 1 | 2;
  beton: boolean;
  /** The share of parts with a defect. */
  rusak: number;
}

function komponenDemo({ random }: Bahan, { tier, beton, rusak }: Keadaan): KomponenDikirim[] {
  return KOMPONEN.map((komponen) => {
    if (komponen === 'FCO' && beton) return { komponen, kondisi: 'TIDAK_ADA' };
    // In tier 2 the measurements tell whether something is wrong.
    const kondisi = random.next() < rusak && tier === 1 ? 'TEMUAN' : 'BAIK';
    const keterangan = kondisi === 'TEMUAN' ? `${LABEL[komponen]} perlu perbaikan.` : '';
    return { komponen, kondisi, keterangan, ...(tier === 2 && { pengukuran: ukurDemo(random, komponen) }) };
  });
}

function itemDemo({ seed, random }: Bahan, komponen: Komponen): ItemKomponen {
  const cocok = seed.state.master.temuan.filter((satu) => satu.komponen === komponen);
  const { id: masterTemuanId, kategori, jenis, prioritas } = pilihCacat(cocok, random.pick);
  return { masterTemuanId, kategori, jenis, prioritas, jumlah: random.pick([1, 1, 2]), komponen };
}

/** What records had before there was a checklist. */
function jadikanLama(bahan: Bahan, inspeksi: InspeksiGardu, ragam: Ragam) {
  const { idLaporan } = inspeksi;
  inspeksi.komponen = null;
  inspeksi.fotoUrl = fotoDemo(idLaporan, 'gardu');
  inspeksi.items = ragam === 'lama-temuan' ? [itemDemo(bahan, 'TRAFO')] : [];
  if (ragam !== 'lama-ukur') return;
  const ukur = [{ alat: 'THERMOVISION' as const, titikUkur: 'Terminal trafo', suhuTitikC: 44.5 }];
  inspeksi.tier = 2;
  inspeksi.pengukuran = nilaiPengukuran(ukur).pengukuran;
  for (const satu of inspeksi.pengukuran) satu.fotoUrls = [fotoUkur(idLaporan, satu)];
}

function pasangFoto({ idLaporan, tier, komponen, items }: InspeksiGardu) {
  for (const hasil of komponen ?? []) {
    if (hasil.kondisi === 'TIDAK_ADA') continue;
    const temuan = items.find((item) => item.komponen === hasil.komponen);
    if (tier === 1) hasil.fotoUrl = fotoTemuan(idLaporan, temuan?.jenis ?? LABEL[hasil.komponen]);
    for (const ukur of hasil.pengukuran ?? []) ukur.fotoUrls = [fotoUkur(idLaporan, ukur)];
  }
}

interface Kunjungan {
  nomor: number;
  hariLalu: number;
  /** A substation of the last round, where all was in order. When left out, it is one that is inspected again and again. */
  putaran?: Gardu;
}

function buatInspeksi(bahan: Bahan, { nomor, hariLalu, putaran }: Kunjungan): InspeksiGardu {
  const { seed, random, gardu: semua, petugas } = bahan;
  const ragam = putaran ? 'biasa' : RAGAM[nomor % RAGAM.length]!;
  const tier = ragam === 'lama-ukur' || (nomor % 3 === 0 && !putaran) ? 2 : 1;
  // Some substations are inspected again and again, and every fourth of them not for some months.
  const terbuka = semua.slice(0, 60).filter((_, urutan) => urutan % 4 !== 1 || hariLalu > LAMA_HARI);
  const gardu = putaran ?? terbuka[(nomor * 7) % terbuka.length]!;
  const oleh = petugas[nomor % petugas.length]!;
  const saat = saatKerja(seed.startedAt, hariLalu, random.next());
  const buktiHadir = BUKTI[nomor % BUKTI.length]!;
  const idLaporan = kodeInspeksi(gardu.ulp, nomor);
  const inspeksi: InspeksiGardu = {
    id: fixedId('inspeksi-gardu', String(nomor)),
    idLaporan,
    tier,
    status: ragam === 'batal' ? 'DIBATALKAN' : 'AKTIF',
    sumber: buktiHadir === 'WEB' ? 'WEB' : 'HP',
    tanggalInspeksi: tanggalWita(buktiHadir === 'TANGGAL_MUNDUR' ? saat - HARI : saat),
    ...tempatGardu(gardu),
    namaGardu: null,
    buktiHadir,
    jarakGarduM: JARAK[buktiHadir],
    komponen: [],
    items: [],
    pengukuran: null,
    fotoUrl: null,
    fotoGabungan: ragam === 'gabungan' ? [fotoDemo(idLaporan, 'nameplate')] : [],
    digabungDari: ragam === 'gabungan' ? [kodeInspeksi(gardu.ulp, 9000 + nomor)] : [],
    ...(ragam === 'tertutup' && { isiTertutup: true }),
    catatan: random.pick(CATATAN),
    diambilAt: buktiHadir === 'WEB' ? null : iso(saat),
    alasanBatal: ragam === 'batal' ? 'Salah memilih gardu' : null,
    dibatalkanAt: ragam === 'batal' ? iso(Math.min(saat + JAM, seed.startedAt)) : null,
    createdBy: oleh.id,
    createdByName: oleh.name,
    createdByEmail: oleh.email,
    createdAt: iso(saat),
    updatedAt: iso(saat),
  };
  if (ragam.startsWith('lama')) jadikanLama(bahan, inspeksi, ragam);
  else {
    pasangDaftar(inspeksi, komponenDemo(bahan, { tier, beton: gardu.jenis === 'Beton', rusak: putaran ? 0 : 0.1 }), {
      items: tier === 1 ? KOMPONEN.map((komponen) => itemDemo(bahan, komponen)) : [],
    });
    pasangFoto(inspeksi);
  }
  return inspeksi;
}

/**
 * The last round to the substations that have no other inspection. It was before this month, whose lists show all kinds of
 * inspections, and the next round isn't due yet.
 */
function putaranTerakhir(bahan: Bahan, semua: readonly InspeksiGardu[]): InspeksiGardu[] {
  const sudah = new Set(semua.map(({ asetGarduId }) => asetGarduId));
  return padaPutaran(bahan.gardu, sudah).map((gardu, ke) =>
    buatInspeksi(bahan, { nomor: semua.length + 1 + ke, hariLalu: 35 + (ke % 50), putaran: gardu }),
  );
}

/** A year of inspections by the officers of the first ULP. */
export function buatInspeksiGardu(seed: Seed): InspeksiGardu[] {
  const akun = [...seed.state.accounts.values()];
  const inspektor = akun.find(({ role }) => role === 'INSPEKTOR')!;
  const bahan: Bahan = {
    seed,
    random: createRandom(47),
    gardu: [...seed.state.gardu.values()].filter(({ ulp }) => ulp === inspektor.ulp),
    petugas: akun.filter(
      ({ role, ulp }) => ulp === inspektor.ulp && ['INSPEKSI', 'INSPEKTOR', 'KOORDINATOR'].includes(role),
    ),
  };
  if (bahan.gardu.length === 0) return [];
  const banyak = seed.jumlahLaporan;
  const semua = Array.from({ length: banyak }, (_, ke) => {
    const hariLalu = Math.floor(((banyak - 1 - ke) / banyak) ** 1.5 * SETAHUN);
    // Counted from the newest, so that a short list has every kind too.
    return buatInspeksi(bahan, { nomor: banyak - ke, hariLalu });
  });
  return banyak < DEMO_LENGKAP ? semua : [...putaranTerakhir(bahan, semua), ...semua];
}

/** The findings of these inspections. Those of a cancelled one were cancelled with it. */
export function temuanInspeksiGardu({ state, startedAt }: Seed): Temuan[] {
  const pemimpin = [...state.accounts.values()].find(({ role }) => role === 'TL_ULP')!;
  // Counts those that can be handed out, so that the first of them is.
  let urutan = 0;
  const semua = [...state.inspeksiGardu.values()].flatMap((inspeksi) => {
    const oleh = state.accounts.get(inspeksi.createdBy)!;
    const saat = Date.parse(inspeksi.createdAt);
    return isiTemuan(inspeksi).map((isi) => {
      const temuan = temuanBaru(isi, { oleh, saat });
      if (inspeksi.status === 'DIBATALKAN') batalkan(temuan, { oleh, saat: Math.min(saat + JAM, startedAt) });
      else jalani(temuan, { urutan, pemimpin, sekarang: startedAt });
      if ((temuan.status === 'OPEN' || temuan.status === 'DELEGASI') && (temuan.fotoUrls as string[]).length > 0)
        urutan++;
      return temuan;
    });
  });
  // One defect of today was mended at once, so that a year has a mended one from its first day on.
  const hariIni = semua.find((satu) => satu.status === 'OPEN' && satu.tanggalTemuan === tanggalWita(startedAt));
  if (hariIni) selesaikan(hariIni, { oleh: pemimpin, saat: (Date.parse(hariIni.createdAt) + startedAt) / 2 });
  return semua;
}
