import { type Account } from '../../../accounts/accounts';
import { type Role } from '../../../accounts/roles';
import { type Seed } from '../../../core/state';
import { fixedId } from '../../../demo/ids';
import { createRandom, type Random } from '../../../demo/random';
import { DAFTAR_ULP } from '../../../demo/wilayah';
import { type Gardu } from '../../gardu/gardu';
import { type Master } from '../../master/master';
import { KELUARGA_LAPORAN, type KeluargaLaporan, type NamaKeluarga } from '../keluarga';
import { type Laporan } from '../laporan';
import { buatRiwayat, type Petugas } from './riwayat';

interface Sumber {
  gardu: readonly Gardu[];
  master: Master;
  accounts: readonly Account[];
  sekarang: number;
  jumlah: number;
}

/** Over how many days up to today. */
const RENTANG = 100;

const JAM = 3_600_000;
const HARI = 24 * JAM;
const WITA = 8 * JAM;

/** Colleagues without an account, two for each ULP. */
const REKAN = [
  ...['Arif Rahman', 'Bayu Setiawan', 'Dimas Aditya', 'Edi Kurniawan', 'Ferry Irawan', 'Gilang Ramadhan'],
  ...['Hendra Wijaya', 'Irfan Maulana', 'Made Suartana', 'Rizky Pranata', 'Slamet Riyadi', 'Yusuf Hamid'],
];

const STATUS_BARU = ['DRAFT', 'PENDING', 'PENDING'] as const;
const STATUS_LAMA = ['CLOSED', 'CLOSED', 'CLOSED', 'PENDING', 'REVISION', 'REJECT'] as const;

/** The reports of one family, newest first. Only their dates move along from one start to the next. */
export function buatLaporan(nama: NamaKeluarga, { state, startedAt, jumlahLaporan }: Seed): Laporan[] {
  const sumber = {
    gardu: [...state.gardu.values()],
    master: state.master,
    accounts: [...state.accounts.values()],
    sekarang: startedAt,
    jumlah: jumlahLaporan,
  };
  const random = createRandom(parseInt(fixedId(nama).slice(0, 8), 16));
  // Half of them where most of the demo accounts work: the register begins with that unit.
  const terdekat = sumber.gardu.slice(0, Math.ceil(sumber.gardu.length / 5));
  return Array.from({ length: jumlahLaporan }, (_, urutan) => {
    const gardu = random.pick(urutan % 2 === 0 ? terdekat : sumber.gardu);
    return buatSatu(nama, urutan, gardu, sumber, random);
  });
}

function buatSatu(nama: NamaKeluarga, urutan: number, gardu: Gardu, sumber: Sumber, random: Random): Laporan {
  const keluarga: KeluargaLaporan = KELUARGA_LAPORAN[nama];
  const { master, accounts, sekarang } = sumber;
  const unit = DAFTAR_ULP.findIndex(({ ulp }) => ulp === gardu.ulp);
  const id = fixedId('laporan', nama, String(urutan));
  const idLaporan = `${keluarga.kode}-${DAFTAR_ULP[unit]!.kode}-${String(sumber.jumlah - urutan).padStart(4, '0')}`;
  const foto = (grup: string, jumlah = 1) =>
    Array.from({ length: jumlah }, (_, ke) => `/foto/${idLaporan}/${grup}-${ke + 1}.png`);

  const dibuat = saatDibuat(urutan / sumber.jumlah, sekarang, random);
  const status = random.pick(sekarang - dibuat < 3 * HARI ? STATUS_BARU : STATUS_LAMA);
  const pembuat = pilihPetugas(accounts, keluarga.pembuat, unit, random);
  const pemimpin = pilihPetugas(accounts, 'TL_ULP', unit, random);
  const workflowHistory = buatRiwayat(status, { dibuat, sekarang, pembuat, pemimpin, random });
  return {
    id,
    idLaporan,
    legacyId: null,
    status,
    tanggal: new Date(dibuat + WITA).toISOString().slice(0, 10),
    ...letak(gardu),
    ...(keluarga.gardu && salinanGardu(gardu)),
    ...keluarga.isi({ id, random, master, gardu, foto }),
    createdBy: pembuat.id,
    createdByName: pembuat.name,
    createdByEmail: pembuat.email,
    createdAt: workflowHistory[0]!.at,
    updatedAt: workflowHistory.at(-1)!.at,
    workflowHistory,
  };
}

/** Closer together towards today, when people work, and never later than now. */
function saatDibuat(bagian: number, sekarang: number, random: Random): number {
  const umur = Math.floor(bagian ** 2 * RENTANG);
  const hariIni = Math.floor((sekarang + WITA) / HARI) * HARI - WITA;
  const saat = hariIni - umur * HARI + (8 + random.next() * 9) * JAM;
  return saat > sekarang ? saat - HARI : saat;
}

function pilihPetugas(accounts: readonly Account[], role: Role, unit: number, random: Random): Petugas {
  const akun = accounts.find((account) => account.role === role && account.ulp === DAFTAR_ULP[unit]!.ulp);
  if (akun && random.next() < 0.6) return akun;
  const name = REKAN[unit * 2 + random.pick([0, 1])]!;
  return { id: fixedId('akun', name), name, email: `${name.toLowerCase().replace(' ', '.')}@dorirur.test`, role };
}

function letak({ up3, ulp, subUlp, up3Key, ulpKey, penyulang, zona, segmen, latitude, longitude }: Gardu) {
  return { up3, ulp, subUlp, up3Key, ulpKey, penyulang, zona, segmen, latitude, longitude };
}

/** Reports keep what was known about a substation on their day. */
function salinanGardu({ legacyId: _, eviden: __, createdAt: ___, updatedAt: ____, ...garduSnapshot }: Gardu) {
  const { id: asetGarduId, kodeGardu, alamat: namaGardu } = garduSnapshot;
  return { asetGarduId, kodeGardu, namaGardu, garduSnapshot };
}
