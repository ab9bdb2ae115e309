import { type Seed } from '../../core/state';
import { fixedId } from '../../demo/ids';
import { createRandom } from '../../demo/random';
import { HARI, tanggalWita } from '../../demo/waktu';
import { DAFTAR_ULP } from '../../demo/wilayah';

export const JENIS_PEKERJAAN = ['ROW', 'KONSTRUKSI', 'INSPEKSI'];
export const TIM = ['HAR ROW 1', 'HAR ROW 2', 'HAR KONSTRUKSI', 'INSPEKSI JARINGAN', 'YANTEK PAGI'];

/** The fields that somebody fills in. Units are named by their labels. */
export interface IsiRencana {
  pekerjaan: string;
  tim: string;
  tanggalMulai: string;
  tanggalSelesai: string;
  up3: string;
  ulp: string;
  penyulang: string;
  zona: string;
  segmen: string;
  task: string;
  statusPadam: 'TANPA_PADAM' | 'PADAM';
  keterangan: string;
}

export interface Rencana extends IsiRencana {
  id: string;
  kode: string;
  createdByName: string;
}

const TUGAS: Record<string, string[]> = {
  KONSTRUKSI: ['Ganti tiang miring', 'Pasang FCO percabangan', 'Perbaikan andongan JTM', 'Ganti isolator retak'],
  INSPEKSI: ['Inspeksi tier 1', 'Thermovision gardu', 'Inspeksi zona rawan'],
};

/** So many of the plans are for today, one of each kind of work. */
const HARI_INI = JENIS_PEKERJAAN.length;

/** Plans from five weeks ago to five weeks ahead, in all units, most of them in the one where the demo accounts work. */
export function buatRencana({ state, startedAt }: Seed): Rencana[] {
  const random = createRandom(80);
  return Array.from({ length: 84 }, (_, urutan) => {
    const hariIni = urutan < HARI_INI;
    const unit = hariIni || urutan % 2 === 0 ? DAFTAR_ULP[0]! : random.pick(DAFTAR_ULP);
    const pekerjaan = JENIS_PEKERJAAN[urutan % JENIS_PEKERJAAN.length]!;
    const mulai = startedAt + (hariIni ? 0 : (urutan % 70) - 35) * HARI;
    const lama = random.pick([1, 1, 1, 2, 3, 5]);
    const jalur = random.pick(state.segmen.filter(({ ulp }) => ulp === unit.ulp));
    const baris = pekerjaan === 'ROW';
    return {
      id: fixedId('rencana', String(urutan)),
      kode: `RK-${unit.kode}-${String(urutan + 1).padStart(4, '0')}`,
      pekerjaan,
      tim: random.pick(TIM.filter((tim) => tim.includes(pekerjaan) || tim.startsWith('YANTEK'))),
      tanggalMulai: tanggalWita(mulai),
      tanggalSelesai: tanggalWita(mulai + (lama - 1) * HARI),
      up3: unit.up3,
      ulp: unit.ulp,
      penyulang: baris ? jalur.penyulang : '',
      zona: baris ? jalur.zona : '',
      segmen: baris ? jalur.segmen : '',
      task: baris ? '' : random.pick(TUGAS[pekerjaan]!),
      statusPadam: random.pick(['TANPA_PADAM', 'TANPA_PADAM', 'TANPA_PADAM', 'PADAM']),
      keterangan: random.pick(['', '', 'Koordinasi dulu dengan piket pengatur.']),
      createdByName: 'Eko Prasetyo',
    };
  });
}
