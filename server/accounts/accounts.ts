import { hashPassword, type PasswordHash } from '../core/password';
import { fixedId } from '../demo/ids';
import { type Role } from './roles';

export interface Account {
  id: string;
  username: string;
  email: string;
  name: string;
  role: Role;
  up3: string | null;
  ulp: string | null;
  subUlp: string | null;
  unitId: string | null;
  isActive: boolean;
  image: string | null;
  phone: string;
  phoneVerified: boolean;
  password: PasswordHash;
  /** The units in which the user was seen. Only the changes that a phone's outbox delivers know them. */
  pernahDi?: readonly Pick<Account, 'up3' | 'ulp' | 'subUlp'>[];
}

/** The password of every demo account. It has only small letters, so that it is quick to type on a phone. */
const DEMO_PASSWORD = 'lapangan';

type Place = [up3?: string, ulp?: string, subUlp?: string];

const KOTA: Place = ['Lawaro', 'Lawaro Kota'];

/** One person for each role, then two for special cases. Their initials follow the alphabet. */
const PEOPLE: [name: string, role: Role, place: Place, forTrying: string][] = [
  ['Adi Wirawan', 'ADMIN', [], 'semua modul di semua wilayah'],
  ['Budi Santoso', 'MANAGER_UP3', ['Lawaro'], 'peta dan ringkasan seluruh UP3'],
  ['Citra Lestari', 'TL_UP3', ['Lawaro', 'ALL'], 'menyetujui KMS ROW dan pengajuan gardu'],
  ['Dewi Anggraini', 'MANAGER_ULP', KOTA, 'peta dan ringkasan satu ULP'],
  ['Eko Prasetyo', 'TL_ULP', KOTA, 'menyetujui laporan, membuat Work Order, rencana kerja'],
  ['Fajar Nugroho', 'INSPEKSI', KOTA, 'antrean inspeksi, memulai patroli'],
  ['Gita Permata', 'INSPEKTOR', KOTA, 'patroli yang sedang berjalan'],
  ['Hadi Saputra', 'YANTEK', ['Lawaro', 'Lawaro Kota', 'Lawaro Utara'], 'antrean tugas, pengukuran gardu'],
  ['Indra Gunawan', 'HAR_KONSTRUKSI', KOTA, 'Work Order pemeliharaan gardu dan jaringan'],
  ['Joko Susilo', 'HAR_ROW', KOTA, 'pemangkasan dan penebangan pohon'],
  ['Kiki Amelia', 'KOORDINATOR', KOTA, 'memilih antara peta dan antrean tugas'],
  ['Lina Marlina', 'PEGAWAI', KOTA, 'peran tanpa modul'],
  ['Maya Puspita', 'YANTEK', ['Mandiga', 'Mandiga', 'Mandiga Hulu'], 'nomor WhatsApp yang belum diverifikasi'],
  ['Nanda Pratama', 'INSPEKSI', KOTA, 'akun nonaktif, yang ditolak'],
];

const INACTIVE = 'nanda';
const PHONE_NOT_VERIFIED = 'maya';

export function createAccounts(): Account[] {
  return PEOPLE.map(([name, role, [up3 = null, ulp = null, subUlp = null]], index) => {
    const username = name.split(' ')[0]!.toLowerCase();
    return {
      id: fixedId('akun', username),
      username,
      email: `${username}@dorirur.test`,
      name,
      role,
      up3,
      ulp,
      subUlp,
      unitId: ulp && ulp !== 'ALL' ? fixedId('unit', ulp, subUlp ?? '') : null,
      isActive: username !== INACTIVE,
      image: null,
      phone: `0812000000${String(index + 1).padStart(2, '0')}`,
      phoneVerified: username !== PHONE_NOT_VERIFIED,
      password: hashPassword(DEMO_PASSWORD),
    };
  });
}

/** An account's line in the list that is printed at the start. */
export function introduce({ name, role, username, email, ulp, up3, isActive }: Account) {
  const unit = (ulp === 'ALL' ? up3 : (ulp ?? up3)) ?? '';
  const [, , , forTrying = ''] = PEOPLE.find((person) => person[0] === name) ?? [];
  return { name, role, username, email, password: DEMO_PASSWORD, unit, isActive, forTrying };
}

export type DemoAccount = ReturnType<typeof introduce>;
