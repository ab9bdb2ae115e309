import { bilahWo } from './bilah';
import type { LaporanMenunggu } from './data/laporan-menunggu';
import { normalisasiDetail } from './rekaman';

const BARU = { id: 'w1', modul: 'pemeliharaan_gardu', asetGarduId: 'g1', peranPenerima: 'HAR_KONSTRUKSI' };
const DIKEMBALIKAN = { ...BARU, status: 'REJECT', jumlahLaporan: 1, laporan: [{ id: 'l1', status: 'REJECT' }] };

test.each<[cerita: string, wo: object, role: string, menunggu: LaporanMenunggu, bilah: string]>([
  ['its receiver starts or refuses it', BARU, 'HAR_KONSTRUKSI', 'tidak-ada', 'tolak mulai'],
  ['a report on its way stands for all that', BARU, 'HAR_KONSTRUKSI', 'menunggu', 'antre'],
  ['a refused report leads to the queue', BARU, 'HAR_KONSTRUKSI', 'gagal', 'gagal-kirim'],
  [
    'the server knows the report by now',
    { ...BARU, status: 'PENDING', jumlahLaporan: 1 },
    'HAR_KONSTRUKSI',
    'menunggu',
    'menunggu',
  ],
  ['a report that was sent back is corrected', DIKEMBALIKAN, 'HAR_KONSTRUKSI', 'tidak-ada', 'perbaiki'],
  [
    'a coordinator takes back what an officer has refused',
    { ...BARU, status: 'DITOLAK' },
    'KOORDINATOR',
    'tidak-ada',
    'batal',
  ],
  [
    'the task box’s row knows of a report that it doesn’t hold',
    { ...BARU, jumlahLaporan: 1 },
    'TL_ULP',
    'tidak-ada',
    '',
  ],
  ['a manager only looks on', BARU, 'MANAGER_ULP', 'tidak-ada', ''],
])('%s', (_, wo, role, menunggu, bilah) => {
  const butir = bilahWo(normalisasiDetail(wo as never), role, menunggu);
  expect(butir.map(({ jenis }) => jenis).join(' ')).toBe(bilah);
});
