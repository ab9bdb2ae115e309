import { type Account } from '../../accounts/accounts';
import { dalamLingkup, kunciUnit } from '../../accounts/lingkup';
import { type Seed } from '../../core/state';
import { fixedId } from '../../demo/ids';
import { createRandom, type Random } from '../../demo/random';
import { HARI, iso, JAM, saatKerja } from '../../demo/waktu';
import { DAFTAR_ULP } from '../../demo/wilayah';
import { fotoDemo } from '../foto/demo/adegan';
import { type Gardu } from '../gardu/gardu';
import { type StatusLaporan } from '../laporan/laporan';
import { tambahLangkah } from '../laporan/riwayat';
import { nomorLaporan } from '../laporan/tulis';
import { isiDari, type IsiGardu, JENIS_FOTO, PEMUTUS, type PengajuanGardu, type Ragam } from './pengajuan';

const BANYAK = 60;
const RENTANG_HARI = 360;
const ADEGAN = ['gardu', 'trafo', 'nameplate', 'lemari', 'phbtr'] as const;
const ALASAN = [
  'Kapasitas belum cocok dengan data gudang, mohon dicek lagi.',
  'Kode gardu belum sesuai penomoran ULP.',
  'Nomor seri trafo belum ada di data gudang, mohon dicek lagi.',
];

/** The newest ones wait for somebody; most of the old ones are done. */
const STATUS_BARU: readonly StatusLaporan[] = ['PENDING', 'DRAFT', 'REJECT', 'PENDING', 'REVISION', 'CLOSED'];
const STATUS_LAMA: readonly StatusLaporan[] = ['CLOSED', 'CLOSED', 'CLOSED', 'REJECT', 'CLOSED'];

/** How a request came to its status. */
const JALAN: Record<StatusLaporan, readonly [aksi: string, ke: StatusLaporan][]> = {
  DRAFT: [],
  PENDING: [['submit_new', 'PENDING']],
  REJECT: [
    ['submit_new', 'PENDING'],
    ['reject', 'REJECT'],
  ],
  REVISION: [
    ['submit_new', 'PENDING'],
    ['reject', 'REJECT'],
    ['submit_revision', 'REVISION'],
  ],
  CLOSED: [
    ['submit_new', 'PENDING'],
    ['approve', 'CLOSED'],
  ],
};

export const nomorPengajuan = (ragam: Ragam, ulp: string | null, urutan: number) =>
  nomorLaporan({ kode: ragam === 'create' ? 'TGD' : 'UGD' }, ulp, urutan);

function isiBaru(gardu: Gardu, nomor: number): IsiGardu {
  const kode = DAFTAR_ULP.find(({ ulp }) => kunciUnit(ulp) === gardu.ulpKey)!.kode;
  return {
    ...isiDari(gardu),
    kodeGardu: `${kode}9${String(nomor).padStart(3, '0')}`,
    ssotNumber: null,
    alamat: `${gardu.alamat} (gardu sisipan)`,
    latitude: gardu.latitude! + 0.0002,
    tahun: '2026',
  };
}

/** A bigger transformer, and sometimes another address. */
function isiBerubah(gardu: Gardu, random: Random): IsiGardu {
  const kapasitas = (gardu.kapasitas ?? 0) >= 250 ? 400 : 250;
  const alamat = random.next() < 0.4 ? { alamat: `${gardu.alamat ?? 'Jl. Poros'} (depan masjid)` } : {};
  return { ...isiDari(gardu), kapasitas, noSeriTrafo: `26${Math.floor(random.next() * 1e6)}`, ...alamat };
}

function buatSatu(ragam: Ragam, gardu: Gardu, bahan: { akun: Account[]; random: Random; ke: number; mulai: number }) {
  const { akun, random, ke, mulai } = bahan;
  const nomor = BANYAK - ke;
  const hariLalu = Math.floor((ke / BANYAK) ** 1.5 * RENTANG_HARI);
  const status = hariLalu < 45 ? STATUS_BARU[ke % STATUS_BARU.length]! : STATUS_LAMA[ke % STATUS_LAMA.length]!;
  const tempat = { up3: gardu.up3, ulp: gardu.ulp };
  const pengaju = akun.find((satu) => satu.role === 'TL_ULP' && dalamLingkup(satu, tempat)) ?? akun[0]!;
  const pemutus = akun.find((satu) => satu.role === 'TL_UP3' && dalamLingkup(satu, tempat)) ?? akun[0]!;
  const payload = ragam === 'create' ? isiBaru(gardu, nomor) : isiBerubah(gardu, random);
  const berfoto = JENIS_FOTO.slice(0, status === 'DRAFT' ? 2 : undefined);
  const dibuat = saatKerja(mulai, hariLalu, 0.2 + random.next() * 0.5);
  const pengajuan: PengajuanGardu = {
    id: fixedId('pengajuan gardu', ragam, String(nomor)),
    idRequest: nomorPengajuan(ragam, gardu.ulp, nomor),
    status: 'DRAFT',
    ...tempat,
    kodeGardu: payload.kodeGardu,
    payload,
    ...(ragam === 'update' && { targetAsetGarduId: gardu.id, baseSnapshot: isiDari(gardu) }),
    eviden: berfoto.map((jenis, urutan) => ({
      jenis,
      fotoUrls: [fotoDemo(payload.kodeGardu, ADEGAN[urutan]!)],
    })),
    submittedBy: pengaju.id,
    submittedByName: pengaju.name,
    submittedByEmail: pengaju.email,
    verifiedBy: null,
    verifiedByName: null,
    verifiedAt: null,
    rejectReason: null,
    appliedHistoryId: null,
    createdAt: iso(dibuat),
    updatedAt: '',
    workflowHistory: [],
  };
  tambahLangkah(pengajuan, { action: 'create', via: 'mobile' }, { oleh: pengaju, saat: dibuat });
  JALAN[status].forEach(([action, to], urutan) => {
    const memutus = to === 'REJECT' || to === 'CLOSED';
    const oleh = memutus ? pemutus : pengaju;
    const note = to === 'REJECT' ? random.pick(ALASAN) : null;
    const saat = Math.min(dibuat + (urutan + 1) * 3 * JAM, mulai);
    const { at } = tambahLangkah(pengajuan, { action, to, note, via: 'mobile' }, { oleh, saat });
    if (!memutus) return;
    Object.assign(pengajuan, {
      verifiedBy: oleh.id,
      verifiedByName: oleh.name,
      verifiedAt: at,
      rejectReason: note,
      ...(to === 'CLOSED' && { appliedHistoryId: fixedId('riwayat pengajuan gardu', pengajuan.id) }),
    });
  });
  return pengajuan;
}

/** A year of requests in the units of both UP3s, most of them where the demo accounts work. */
export function buatPengajuan(ragam: Ragam, { state, startedAt }: Seed): PengajuanGardu[] {
  const random = createRandom(ragam === 'create' ? 71 : 73);
  const akun = [...state.accounts.values()].filter(({ role }) => PEMUTUS.includes(role) || role === 'TL_ULP');
  const register = [...state.gardu.values()].filter(({ latitude }) => latitude !== null);
  const dekat = register.filter((gardu) => akun.some((satu) => satu.role === 'TL_ULP' && dalamLingkup(satu, gardu)));
  return Array.from({ length: register.length > 0 ? BANYAK : 0 }, (_, ke) => {
    const kumpulan = dekat.length > 0 && random.next() < 0.6 ? dekat : register;
    return buatSatu(ragam, random.pick(kumpulan), { akun, random, ke, mulai: startedAt - (ke === 0 ? 0 : HARI / 24) });
  });
}
