import { type Account } from '../../../accounts/accounts';
import { dalamLingkup } from '../../../accounts/lingkup';
import { type Role } from '../../../accounts/roles';
import { type Seed } from '../../../core/state';
import { fixedId } from '../../../demo/ids';
import { createRandom, type Random } from '../../../demo/random';
import { iso, saatKerja, tanggalWita } from '../../../demo/waktu';
import { DAFTAR_ULP } from '../../../demo/wilayah';
import { fotoDemo } from '../../foto/demo/adegan';
import { type Gardu } from '../../gardu/gardu';
import { tetapkanEksekutor } from '../eksekutor';
import { KELUARGA_LAPORAN, type NamaKeluarga } from '../keluarga';
import { type Laporan, type StatusLaporan } from '../laporan';
import { type Petugas } from '../riwayat';
import { nomorLaporan } from '../tulis';
import { type Bahan } from './bahan';
import { isiPengukuran, isiPenyeimbangan } from './beban';
import { pengukuranTambahan } from './bermasalah';
import { isiPemeliharaanGardu, isiPemeliharaanJtmr } from './pemeliharaan';
import { jalankanRiwayat } from './riwayat';
import { isiEksekusi, isiKms, isiPenebangan } from './vegetasi';

/** The roles that write a family's reports in turn, and what they write. */
const DEMO: Record<NamaKeluarga, { penulis: Role[]; isi: (bahan: Bahan) => Record<string, unknown> }> = {
  'eksekusi-row': { penulis: ['HAR_ROW'], isi: isiEksekusi },
  'eksekusi-p0': { penulis: ['YANTEK'], isi: isiEksekusi },
  'kms-row': { penulis: ['TL_ULP'], isi: isiKms },
  'penebangan-ekstra': { penulis: ['HAR_ROW', 'YANTEK', 'TL_ULP'], isi: isiPenebangan },
  'pemeliharaan-jtmr': { penulis: ['HAR_KONSTRUKSI', 'YANTEK', 'KOORDINATOR'], isi: isiPemeliharaanJtmr },
  'pemeliharaan-gardu': { penulis: ['HAR_KONSTRUKSI', 'HAR_KONSTRUKSI', 'TL_ULP'], isi: isiPemeliharaanGardu },
  'pengukuran-gardu': { penulis: ['INSPEKSI', 'YANTEK', 'HAR_KONSTRUKSI'], isi: isiPengukuran },
  'penyeimbangan-gardu': { penulis: ['HAR_KONSTRUKSI', 'HAR_KONSTRUKSI', 'KOORDINATOR'], isi: isiPenyeimbangan },
};

/** Colleagues without an account, three for each ULP. */
const REKAN = [
  ['Arif Rahman', 'Bayu Setiawan', 'Wahyu Hidayat'],
  ['Dimas Aditya', 'Edi Kurniawan', 'Rahmat Fauzi'],
  ['Ferry Irawan', 'Gilang Ramadhan', 'Sri Wahyuni'],
  ['Hendra Wijaya', 'Irfan Maulana', 'Nur Aini'],
  ['Made Suartana', 'Rizky Pranata', 'Andi Mappasomba'],
  ['Slamet Riyadi', 'Yusuf Hamid', 'Ketut Arsana'],
];

const RENTANG_HARI = 365;
/** What has become of the newest reports: of a family's first author in every status, and of the others one that waits. */
const STATUS_BARU: readonly (readonly StatusLaporan[])[] = [['PENDING', 'DRAFT', 'REVISION', 'REJECT'], ['PENDING']];

/**
 * A year of one family's reports, newest first and closer together towards today. Every second one is from the ULP
 * where most demo accounts work, and most others are from its neighbours. Only the dates move from one start to the next.
 */
export function buatLaporan(nama: NamaKeluarga, seed: Seed): Laporan[] {
  const { state, startedAt, jumlahLaporan } = seed;
  const keluarga = KELUARGA_LAPORAN[nama];
  const { penulis, isi } = DEMO[nama];
  const random = createRandom(parseInt(fixedId(nama).slice(0, 8), 16));
  const accounts = [...state.accounts.values()];
  // Load can be moved between phases only where there are three.
  const register = [...state.gardu.values()].filter(({ fasa }) => nama !== 'penyeimbangan-gardu' || fasa === 3);
  const garduPenulis = penulis.map((role) => {
    const akun = accounts.find((satu) => satu.role === role)!;
    const dekat = register.filter((gardu) => dalamLingkup(akun, gardu));
    return dekat.length > 0 ? dekat : register;
  });
  const unitLain = register.filter(({ ulp }) => ulp !== DAFTAR_ULP[0]!.ulp);
  const tetangga = unitLain.filter(({ up3 }) => up3 === DAFTAR_ULP[0]!.up3);

  const semua = Array.from({ length: register.length > 0 ? jumlahLaporan : 0 }, (_, urutan) => {
    const giliran = Math.floor(urutan / 2);
    const isUnitDemo = urutan % 2 === 0 || unitLain.length === 0;
    const calon = isUnitDemo ? garduPenulis[giliran % penulis.length]! : giliran % 2 === 0 ? tetangga : unitLain;
    const penulisKe = giliran % penulis.length;
    const status = STATUS_BARU[Math.min(penulisKe, 1)]![Math.floor(giliran / penulis.length)] ?? 'CLOSED';
    // A queue begins with what its officer is working on, and its map looks there first: in the town, where the others are.
    const diKota = status === 'DRAFT' ? calon.filter(({ zona }) => zona?.endsWith('1')) : [];
    const pantau = nama === 'pengukuran-gardu' && urutan % 10 === 0;
    const gardu = random.pick(pantau ? dipantau(calon, state) : diKota.length > 0 ? diKota : calon);
    const pilih = (role: Role, akunDulu: boolean) => pilihPetugas(akunDulu ? accounts : [], role, gardu, random);
    const isTugas = penulisKe === 0 && status !== 'CLOSED';
    // The accounts share the work with their colleagues, and have themselves what is still on its way.
    const pembuat = pilih(penulis[penulisKe]!, status !== 'CLOSED' || giliran % 5 < 2);
    const pemimpin = pilih(keluarga.penyetuju.at(-1)!, true);

    const hariLalu = Math.floor((urutan / jumlahLaporan) ** 1.3 * RENTANG_HARI);
    const dibuat = saatKerja(startedAt, hariLalu, random.next());
    const id = fixedId('laporan', nama, String(urutan));
    const idLaporan = nomorLaporan(keluarga, gardu.ulp, jumlahLaporan - urutan);
    const foto: Bahan['foto'] = (adegan, nomor) => fotoDemo(idLaporan, adegan, nomor);
    const laporan: Laporan = {
      id,
      idLaporan,
      legacyId: null,
      status: 'DRAFT',
      tanggal: tanggalWita(dibuat),
      ...letak(gardu),
      subUlp: keluarga.gardu || keluarga.isian.hanyaBaru?.subUlp ? gardu.subUlp : null,
      ...(keluarga.gardu && salinanGardu(gardu)),
      ...(keluarga.eksekutor && tetapkanEksekutor(pembuat.role, { pelaksana: 'CV Cahaya Teluk' })),
      ...isi({ id, idLaporan, random, master: state.master, gardu, segmen: state.segmen, foto }),
      ...((isTugas || urutan % DITUGASKAN === DITUGASKAN - 1) && asalTugas(nama, id)),
      createdBy: pembuat.id,
      createdByName: pembuat.name,
      createdByEmail: pembuat.email,
      createdAt: iso(dibuat),
      updatedAt: '',
      workflowHistory: [],
    };
    keluarga.lengkapi?.(laporan);
    jalankanRiwayat(laporan, { status, sekarang: startedAt, pembuat, pemimpin, random });
    return laporan;
  });
  const contoh = semua.find(({ status }) => status === 'CLOSED');
  if (jumlahLaporan < DEMO_LENGKAP || !contoh) return semua;
  if (nama === 'pengukuran-gardu') return [...semua, ...pengukuranTambahan(seed, { lainnya: semua, contoh, keluarga })];
  return nama === 'eksekusi-p0' ? [...semua, ...reguHariIni(seed, semua)] : semua;
}

const REGU = ['Bayu Setiawan', 'Wahyu Hidayat', 'Syamsul Bahri', 'Taufik Akbar'];
/** Beyond the numbers that new reports get. */
const NOMOR_REGU = 9000;

/** A whole crew was out today, so that a month's ranking has a podium from its first day on. */
function reguHariIni({ state, startedAt }: Seed, semua: readonly Laporan[]): Laporan[] {
  const contoh = semua.find(({ status, ulp }) => status === 'CLOSED' && ulp === DAFTAR_ULP[0]!.ulp);
  const random = createRandom(79);
  const dibuat = saatKerja(startedAt, 0, 0);
  const pemimpin = pilihPetugas([...state.accounts.values()], 'TL_ULP', DAFTAR_ULP[0]!, random);
  return (contoh ? REGU : []).map((name, ke) => {
    const pembuat = rekan(name, 'YANTEK');
    const laporan: Laporan = {
      ...contoh!,
      id: fixedId('laporan', 'regu', name),
      idLaporan: nomorLaporan(KELUARGA_LAPORAN['eksekusi-p0'], contoh!.ulp, NOMOR_REGU + ke),
      status: 'DRAFT',
      tanggal: tanggalWita(dibuat),
      temuanId: null,
      jumlah: 1 + ke,
      createdBy: pembuat.id,
      createdByName: pembuat.name,
      createdByEmail: pembuat.email,
      createdAt: iso(dibuat),
      updatedAt: '',
      workflowHistory: [],
    };
    jalankanRiwayat(laporan, {
      status: ke === 0 ? 'PENDING' : 'CLOSED',
      sekarang: startedAt,
      pembuat,
      pemimpin,
      random,
    });
    return laporan;
  });
}

/** A demo with so many reports has a bit of everything; smaller ones are for tests. */
export const DEMO_LENGKAP = 100;

/** One in so many reports answers a work order. Five shares no factor with the other turns: authors and units. */
const DITUGASKAN = 5;

/** What such a report names: on a substation the work order, on a line the finding that the work order was made from. */
function asalTugas(nama: NamaKeluarga, id: string): Partial<Laporan> {
  if (KELUARGA_LAPORAN[nama].isian.hanyaBaru?.workOrderId) return { workOrderId: fixedId(id, 'work-order') };
  const { selalu, hanyaBaru } = KELUARGA_LAPORAN[nama].isian;
  return selalu.temuanId || hanyaBaru?.temuanId ? { temuanId: fixedId(id, 'temuan') } : {};
}

/** A few substations that got a bigger transformer are measured again and again, and so have a trend to show. */
function dipantau(calon: readonly Gardu[], { riwayatGardu }: Seed['state']): readonly Gardu[] {
  const berriwayat = new Set(Array.from(riwayatGardu.values(), ({ asetGarduId }) => asetGarduId));
  const dipilih = calon.filter(({ id }) => berriwayat.has(id)).slice(0, 2);
  return dipilih.length > 0 ? dipilih : calon;
}

/** The account of that role which is responsible for the place, or else a colleague from there. */
export function pilihPetugas(
  accounts: readonly Account[],
  role: Role,
  gardu: { ulp: string | null },
  random: Random,
): Petugas {
  const akun = accounts.find((satu) => satu.role === role && satu.isActive && dalamLingkup(satu, gardu));
  if (akun) return akun;
  const [pemimpin, ...regu] = REKAN[DAFTAR_ULP.findIndex(({ ulp }) => ulp === gardu.ulp)] ?? REKAN[0]!;
  return rekan(role.startsWith('TL_') ? pemimpin! : random.pick(regu), role);
}

function rekan(name: string, role: Role): Petugas {
  return { id: fixedId('akun', name), name, email: `${name.toLowerCase().replace(' ', '.')}@dorirur.test`, role };
}

function letak({ up3, ulp, up3Key, ulpKey, penyulang, zona, segmen, latitude, longitude }: Gardu) {
  return { up3, ulp, up3Key, ulpKey, penyulang, zona, segmen, latitude, longitude };
}

/** Reports keep what was known about a substation on their day. */
function salinanGardu({ legacyId: _, eviden: __, createdAt: ___, updatedAt: ____, ...garduSnapshot }: Gardu) {
  const { id: asetGarduId, kodeGardu, alamat: namaGardu } = garduSnapshot;
  return { asetGarduId, kodeGardu, namaGardu, garduSnapshot };
}
