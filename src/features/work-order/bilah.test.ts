import { bilahWo, type BelumSampai } from './bilah';
import { normalisasiDetail } from './rekaman';

const BARU = { id: 'w1', modul: 'pemeliharaan_gardu', asetGarduId: 'g1', peranPenerima: 'HAR_KONSTRUKSI' };
const DIKEMBALIKAN = { ...BARU, status: 'REJECT', jumlahLaporan: 1, laporan: [{ id: 'l1', status: 'REJECT' }] };

test.each<[cerita: string, wo: object, role: string, belumSampai: Partial<BelumSampai>, bilah: string]>([
  ['its receiver starts or refuses it', BARU, 'HAR_KONSTRUKSI', {}, 'tolak mulai'],
  ['a report on its way stands for all that', BARU, 'HAR_KONSTRUKSI', { laporan: 'menunggu' }, 'antre'],
  ['a refused report leads to the queue', BARU, 'HAR_KONSTRUKSI', { laporan: 'gagal' }, 'gagal-kirim'],
  [
    'the server knows the report by now',
    { ...BARU, status: 'PENDING', jumlahLaporan: 1 },
    'HAR_KONSTRUKSI',
    { laporan: 'menunggu' },
    'menunggu',
  ],
  ['a report that was sent back is corrected', DIKEMBALIKAN, 'HAR_KONSTRUKSI', { laporan: 'menunggu' }, 'perbaiki'],
  ['it is corrected only once', DIKEMBALIKAN, 'HAR_KONSTRUKSI', { koreksi: 'menunggu' }, 'antre'],
  ['a coordinator takes back what an officer has refused', { ...BARU, status: 'DITOLAK' }, 'KOORDINATOR', {}, 'batal'],
  ['the task box’s row knows of a report that it doesn’t hold', { ...BARU, jumlahLaporan: 1 }, 'TL_ULP', {}, ''],
  ['a manager only looks on', BARU, 'MANAGER_ULP', {}, ''],
])('%s', (_, wo, role, belumSampai, bilah) => {
  const butir = bilahWo(normalisasiDetail(wo as never), role, {
    laporan: 'tidak-ada',
    koreksi: 'tidak-ada',
    ...belumSampai,
  });
  expect(butir.map(({ jenis }) => jenis).join(' ')).toBe(bilah);
});
