import { type Account } from '../../accounts/accounts';
import { dalamLingkup } from '../../accounts/lingkup';
import { type Context } from '../../core/context';
import { createHook } from '../../core/hook';
import { type State } from '../../core/state';
import { tanggalWita } from '../../demo/waktu';
import { KELUARGA_LAPORAN, NAMA_KELUARGA } from '../laporan/keluarga';
import { PEMUTUS, RAGAM } from '../pengajuan-gardu/pengajuan';
import { menunggu } from './kabar';

/** One card of the work that waits for a user. It is shown only when `jumlah` is above 0. */
export interface KartuTindakan {
  key: string;
  judul: string;
  keterangan: string;
  jumlah: number;
  deepLink: string | null;
  rincian: { label: string; jumlah: number; deepLink: string }[];
}

/** A feature adds its own card here. */
export const kartuTindakan = createHook<(state: State, user: Account, hariIni: string) => KartuTindakan>();

/** The app opens a report's list with this month and the two before it, unless the link names another period. */
function denganPeriode(tautan: string, laporan: readonly { tanggal: string }[], hariIni: string): string {
  const [tahun, bulan] = hariIni.split('-').map(Number) as [number, number];
  const awal = new Date(Date.UTC(tahun, bulan - 3, 1)).toISOString().slice(0, 10);
  return laporan.some(({ tanggal }) => tanggal < awal) ? `${tautan}?periode=SEMUA` : tautan;
}

/** The requests for the substation register that wait for this approver. They have one queue for both kinds. */
function pengajuanMenunggu({ pengajuanGardu }: State, user: Account) {
  const semua = PEMUTUS.includes(user.role) ? RAGAM.flatMap((ragam) => [...pengajuanGardu[ragam].values()]) : [];
  const jumlah = semua.filter((satu) => menunggu(satu.status) && dalamLingkup(user, satu)).length;
  return { label: 'Pengajuan gardu', jumlah, deepLink: '/gardu/persetujuan' };
}

function persetujuan(state: State, user: Account, hariIni: string): KartuTindakan {
  const diputuskan = NAMA_KELUARGA.filter((nama) => KELUARGA_LAPORAN[nama].penyetuju.includes(user.role));
  const laporan = diputuskan.map((nama) => {
    const semua = [...state.laporan[nama].values()];
    const belum = semua.filter((satu) => menunggu(satu.status) && dalamLingkup(user, satu));
    const deepLink = denganPeriode(`/${nama}`, belum, hariIni);
    return { label: KELUARGA_LAPORAN[nama].label, jumlah: belum.length, deepLink };
  });
  const rincian = [...laporan, pengajuanMenunggu(state, user)].filter(({ jumlah }) => jumlah > 0);
  const jumlah = rincian.reduce((semua, satu) => semua + satu.jumlah, 0);
  const keterangan = rincian.map(({ label }) => label).join(', ');
  return {
    key: 'persetujuan',
    judul: `${jumlah} laporan menunggu persetujuan`,
    keterangan,
    jumlah,
    deepLink: null,
    rincian,
  };
}

function workOrderBaru(state: State, user: Account): KartuTindakan {
  const semua = [...state.workOrder.values()].filter(
    (wo) => wo.status === 'DELEGASI' && wo.peranPenerima === user.role && dalamLingkup(user, wo),
  );
  return {
    key: 'wo_baru',
    judul: `${semua.length} Work Order belum dikerjakan`,
    keterangan: semua
      .slice(0, 3)
      .map(({ kodeGardu, kode }) => kodeGardu ?? kode)
      .join(', '),
    jumlah: semua.length,
    deepLink: '/work-order',
    rincian: [],
  };
}

/** The kinds of work that wait for a user. */
export const tindakanUntuk = (context: Context, user: Account) =>
  [persetujuan, workOrderBaru, ...kartuTindakan.all(context)]
    .map((buat) => buat(context.state, user, tanggalWita(context.now())))
    .filter(({ jumlah }) => jumlah > 0);
