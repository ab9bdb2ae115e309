import { type Account } from '../../accounts/accounts';
import { type Seed } from '../../core/state';
import { fixedId } from '../../demo/ids';
import { createRandom, type Random } from '../../demo/random';
import { HARI, iso, JAM, MENIT, saatKerja, tanggalWita } from '../../demo/waktu';
import { POSISI_DEMO, type Titik } from '../../demo/wilayah';
import { fotoTemuan, fotoUkur } from '../foto/demo/adegan';
import { type Gardu } from '../gardu/gardu';
import { kodeTiang } from '../jaringan/baca';
import { type Jaringan, type Saluran } from '../jaringan/jaringan';
import { temuanBaru } from '../temuan/buat';
import { jalani, pilihCacat } from '../temuan/demo-jalan';
import { nilaiPengukuran, type PengukuranDikirim } from '../temuan/pengukuran';
import { batalkan } from '../temuan/perbarui';
import { type Temuan } from '../temuan/temuan';
import { terdekat } from '../work-order/demo/bahan';
import { type HasilRutin, type SesiRutin, type StatusSesi } from './sesi';
import { isiTemuan, itemHasil } from './tulis-hasil';
import { kodeSesi } from './tulis-sesi';

const SETAHUN = 365;

/**
 * By a line's place in its feeder, for how many days nobody has patrolled it: most were visited lately, one is due, one is
 * late, and one was never seen.
 */
const JEDA_HARI = [0, 0, 0, 0, 0, 0, 95, 130, Infinity];

/** Ten kinds of sessions in turn. */
const RAGAM: { tier?: 2; sumber?: 'WEB'; status?: StatusSesi }[] = [
  {},
  { tier: 2 },
  {},
  { sumber: 'WEB', status: 'DITUTUP_OTOMATIS' },
  {},
  { tier: 2, status: 'DITUTUP_OTOMATIS' },
  {},
  { status: 'DIBATALKAN' },
  { tier: 2 },
  { status: 'DITUTUP_OTOMATIS' },
];

const CATATAN = [
  null,
  null,
  'Jalur lembap sehabis hujan.',
  'Akses lewat kebun warga.',
  'Perlu dicek ulang bulan depan.',
];

interface Bahan {
  seed: Seed;
  random: Random;
  saluran: readonly Saluran[];
  gardu: readonly Gardu[];
}

function pengukuranDemo(random: Random, alat: readonly string[], diGardu: boolean): PengukuranDikirim[] {
  const titikUkur = random.pick(diGardu ? ['FCO', 'Terminal trafo'] : ['Klem / konektor', 'Isolator']);
  const termo = { alat: 'THERMOVISION' as const, titikUkur, suhuTitikC: random.pick([34.5, 38, 41.5, 58, 83]) };
  const pd = { alat: 'PD' as const, titikUkur, nilaiDb: random.pick([-2, 0, 1.5, 4, 11]) };
  return [termo, pd].filter((satu) => alat.includes(satu.alat));
}

/** From one result to the next an officer passes so many poles. What lies between two results counts as walked. */
const TIANG_PER_HASIL = 9;

interface LetakHasil {
  saluran: Saluran;
  /** The result's place among those of the session, and among those of its line. */
  urutan: number;
  keDiSaluran: number;
}

function buatHasil(bahan: Bahan, sesi: SesiRutin, { saluran, urutan, keDiSaluran }: LetakHasil): HasilRutin {
  const { seed, random } = bahan;
  const { penyulangKey, zona, segmen } = saluran;
  const ke = Math.min(keDiSaluran * TIANG_PER_HASIL + 1, saluran.tiang.length - 1);
  const tiang = seed.state.jaringan.tiang.get(saluran.tiang[ke]!.tiangId)!;
  const selini = bahan.gardu.filter((satu) => satu.penyulang === saluran.penyulang && satu.segmen === segmen);
  const gardu =
    urutan % 5 === 3 && selini.length > 0 ? terdekat(selini, [tiang.latitude ?? 0, tiang.longitude ?? 0])[0]! : null;
  const nilai = sesi.tier === 2 ? nilaiPengukuran(pengukuranDemo(random, sesi.alat, gardu !== null)) : null;
  const pengukuran = nilai?.pengukuran ?? null;
  const buruk = pengukuran ? pengukuran.some(({ tingkat }) => tingkat !== 'NORMAL') : random.next() < 0.18;
  const objek = gardu ? 'GARDU' : 'JARINGAN';
  const master = pilihCacat(
    seed.state.master.temuan.filter((satu) => satu.objek === objek),
    random.pick,
  );
  const item = {
    masterTemuanId: master.id,
    kategori: master.kategori,
    jenis: master.jenis,
    prioritas: master.prioritas,
  };
  const terlihat = !buruk ? (gardu ? 'Gardu' : 'Tiang') : (nilai?.items[0]?.jenis ?? master.jenis);
  const mulai = Date.parse(sesi.mulaiAt);
  const id = fixedId('hasil-inspeksi', sesi.id, String(urutan));
  for (const satu of pengukuran ?? []) satu.fotoUrls = [fotoUkur(id, satu)];
  return {
    id,
    inspeksiId: sesi.id,
    urutan,
    kondisi: buruk ? 'TEMUAN' : 'BAIK',
    penyulang: penyulangKey,
    zona,
    segmen,
    segmenTerdaftar: true,
    tiangId: tiang.id,
    kodeTiang: kodeTiang(tiang),
    jarakTiangM: Math.round(random.next() * 15),
    objek,
    asetGarduId: gardu?.id ?? null,
    kodeGardu: gardu?.kodeGardu ?? null,
    jarakGarduM: gardu ? Math.round(random.next() * 25) : null,
    latitude: gardu?.latitude ?? tiang.latitude,
    longitude: gardu?.longitude ?? tiang.longitude,
    catatan: random.pick(CATATAN),
    items: buruk ? itemHasil(pengukuran ? [] : [{ ...item, jumlah: random.pick([1, 1, 2]) }], pengukuran) : [],
    diambilAt: sesi.sumber === 'WEB' ? null : iso(Math.min(mulai + (urutan + 1) * 12 * MENIT, seed.startedAt)),
    pengukuran,
    fotoUrl: fotoTemuan(id, terlihat),
    fotoEvidenUrls: buruk ? [fotoTemuan(id, terlihat, 2)] : [],
    up3: sesi.up3,
    ulp: sesi.ulp,
    createdBy: sesi.createdBy,
  };
}

interface RencanaSesi {
  nomor: number;
  petugas: Account;
  hariLalu: number;
  ragam: (typeof RAGAM)[number];
  /** The line where it begins, when that isn't left to chance. */
  dari?: Saluran;
}

function buatSesi(bahan: Bahan, { nomor, petugas, hariLalu, ragam, dari }: RencanaSesi): SesiRutin {
  const { seed, random, saluran } = bahan;
  const { tier = 1, sumber = 'HP', status = 'SELESAI' } = ragam;
  const mulai = saatKerja(seed.startedAt, hariLalu, random.next() * 0.4);
  const dicatat = sumber === 'WEB' ? Math.min(mulai + HARI, seed.startedAt) : mulai;
  const berakhir = status === 'AKTIF' || (status === 'DITUTUP_OTOMATIS' && sumber === 'HP') ? null : dicatat;
  const { up3, ulp } = petugas as { up3: string; ulp: string };

  // An officer follows one feeder, on a long patrol also the next line.
  const terbuka = saluran.filter((_, urutan) => hariLalu >= JEDA_HARI[urutan % JEDA_HARI.length]!);
  const awal = dari ? terbuka.indexOf(dari) : Math.floor(random.next() * terbuka.length);
  const dilalui = [terbuka[awal]!, terbuka[awal + 1] ?? terbuka[awal]!];
  const { penyulang, zona } = dilalui[0]!;
  const sesi: SesiRutin = {
    id: fixedId('inspeksi-rutin', String(nomor)),
    idLaporan: kodeSesi(ulp, nomor),
    status,
    sumber,
    tier,
    alat: tier === 2 ? random.pick([['THERMOVISION'], ['THERMOVISION', 'PD']]) : [],
    up3,
    ulp,
    tanggalInspeksi: tanggalWita(mulai),
    mulaiAt: iso(dicatat),
    selesaiAt:
      berakhir === null ? null : iso(sumber === 'WEB' ? berakhir : Math.min(berakhir + 2 * JAM, seed.startedAt)),
    dilanjutkanAt: null,
    penyulangTujuan: nomor % 3 === 0 ? null : penyulang,
    zonaTujuan: nomor % 3 === 1 ? zona : null,
    segmenTujuan: null,
    catatan: random.pick(CATATAN),
    alasanBatal: status === 'DIBATALKAN' ? 'Salah memilih penyulang' : null,
    temuanDibatalkan: [],
    hasil: [],
    createdBy: petugas.id,
    createdByName: petugas.name,
    createdAt: iso(dicatat),
    updatedAt: iso(dicatat),
  };
  const banyak = status === 'AKTIF' ? 3 : random.pick([3, 4, 5, 6]);
  const diPertama = banyak < 5 ? banyak : Math.ceil(banyak / 2);
  sesi.hasil = Array.from({ length: banyak }, (_, urutan) => {
    const lanjut = urutan >= diPertama;
    const keDiSaluran = lanjut ? urutan - diPertama : urutan;
    return buatHasil(bahan, sesi, { saluran: dilalui[lanjut ? 1 : 0]!, urutan, keDiSaluran });
  });
  return sesi;
}

/** The feeder that shows everything, also a segment that an inspector has typed by hand. */
const PENYULANG_LENGKAP = 'Anggrek';

function catatDiketik(sesi: readonly SesiRutin[]) {
  const lengkap = sesi
    .filter(({ tier, status }) => tier === 1 && status === 'SELESAI')
    .map(({ hasil }) => hasil.at(-1)!)
    .filter(({ penyulang }) => penyulang === PENYULANG_LENGKAP.toUpperCase());
  Object.assign(lengkap.at(-1) ?? {}, {
    segmen: 'Sisipan Pasar',
    segmenTerdaftar: false,
    tiangId: null,
    kodeTiang: null,
  });
}

/** The line that passes a place most closely. */
function saluranDi({ saluran, tiang }: Jaringan, titik: Titik): Saluran {
  const semua = saluran.flatMap((satu) => satu.tiang.map(({ tiangId }) => ({ ...tiang.get(tiangId)!, saluran: satu })));
  return terdekat(semua, titik)[0]!.saluran;
}

/**
 * A year of patrols by both inspectors of the first ULP. One of them is on a patrol today. The other can start one, and has ended
 * one of each tier today, so that a month has some from its first day on.
 */
export function buatInspeksiRutin(seed: Seed): SesiRutin[] {
  const akun = (role: string) => [...seed.state.accounts.values()].find((satu) => satu.role === role)!;
  const [inspeksi, inspektor] = [akun('INSPEKSI'), akun('INSPEKTOR')];
  const bahan: Bahan = {
    seed,
    random: createRandom(41),
    saluran: seed.state.jaringan.saluran.filter(({ ulp }) => ulp === inspektor.ulp),
    gardu: [...seed.state.gardu.values()].filter(({ ulp }) => ulp === inspektor.ulp),
  };
  const banyak = seed.jumlahLaporan;
  const sesi = Array.from({ length: banyak }, (_, urutan) => {
    const hariLalu = Math.ceil(((banyak - urutan) / banyak) * SETAHUN);
    const petugas = urutan % 2 === 0 ? inspeksi : inspektor;
    return buatSesi(bahan, { nomor: urutan + 1, petugas, hariLalu, ragam: RAGAM[urutan % RAGAM.length]! });
  });
  catatDiketik(sesi);
  const hariIni = { nomor: banyak + 1, petugas: inspektor, hariLalu: 0, ragam: { status: 'AKTIF' as const } };
  const berjalan = buatSesi(bahan, { ...hariIni, dari: saluranDi(seed.state.jaringan, POSISI_DEMO) });
  const selesai = ([{}, { tier: 2 }] as const).map((ragam, ke) =>
    buatSesi(bahan, { nomor: banyak + 2 + ke, petugas: inspeksi, hariLalu: 0, ragam, dari: bahan.saluran[0] }),
  );
  return [...sesi, ...selesai, berjalan];
}

/** The findings of these patrols. Those of a cancelled one were cancelled with it. */
export function temuanInspeksiRutin({ state, startedAt }: Seed): Temuan[] {
  const pemimpin = [...state.accounts.values()].find(({ role }) => role === 'TL_ULP')!;
  let urutan = 0;
  return [...state.inspeksiRutin.values()].flatMap((sesi) => {
    const oleh = state.accounts.get(sesi.createdBy)!;
    const saat = Date.parse(sesi.mulaiAt);
    return sesi.hasil
      .flatMap((hasil) => isiTemuan(state, sesi, hasil))
      .map((isi) => {
        const temuan = temuanBaru(isi, { oleh, saat });
        if (sesi.status === 'DIBATALKAN') batalkan(temuan, { oleh, saat: saat + JAM });
        else jalani(temuan, { urutan: urutan++, pemimpin, sekarang: startedAt });
        return temuan;
      });
  });
}
