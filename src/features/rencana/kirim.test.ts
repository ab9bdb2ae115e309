import { BentrokError } from '@/shared/mutation-queue/bentrok-langsung';
import { withStandIn } from '@/testing/stand-in';

import { rencanaApi } from './api';
import { formKosong, isianDari, type IsiRencana } from './isian';
import { ubahRencana } from './kirim';

const standIn = withStandIn();
const HARI = '2026-03-05';
const RENCANA = {
  ...formKosong(HARI),
  pekerjaan: 'KONSTRUKSI',
  tim: 'HAR 1',
  up3: 'Lawaro',
  ulp: 'Lawaro Kota',
  task: 'Ganti tiang',
};

const diServer = () => [...standIn.server.state.rencana.values()][0]!;

/** Opens the form of the one plan, which somebody else changes before it is saved. */
async function buka(orangLain: Partial<IsiRencana>): Promise<IsiRencana> {
  standIn.signIn('eko');
  await rencanaApi.buat(RENCANA);
  const { rencana, wilayah } = await rencanaApi.jendela({ from: HARI, to: HARI });
  const dilihat = isianDari(rencana[0]!, wilayah);
  await rencanaApi.ubah(rencana[0]!.id, { ...dilihat, ...orangLain });
  return dilihat;
}

const simpan = (dilihat: IsiRencana, ubahan: Partial<IsiRencana>) =>
  ubahRencana(diServer().id, { dilihat, isi: { ...dilihat, ...ubahan } });

test.each([
  ['some weeks', { tanggalMulai: '2026-03-20', tanggalSelesai: '2026-03-21' }],
  ['half a year', { tanggalMulai: '2026-09-01', tanggalSelesai: '2026-09-02' }],
])('a remark that one leader adds leaves a plan where another has moved it, by %s', async (_jauh, pindah) => {
  await simpan(await buka(pindah), { keterangan: 'Tunggu material' });
  expect(diServer()).toMatchObject({ ...RENCANA, ...pindah, keterangan: 'Tunggu material' });
});

test('who moves a plan that another leader has just moved is told, and his second press saves only that', async () => {
  const dilihat = await buka({ tanggalSelesai: '2026-03-09', tim: 'HAR 2' });
  const pindah = { tanggalMulai: '2026-03-06', tanggalSelesai: '2026-03-06' };
  const galat = await simpan(dilihat, pindah).catch((failure: unknown) => failure);
  expect(galat).toBeInstanceOf(BentrokError);
  expect(diServer()).toMatchObject({ tanggalMulai: HARI, tanggalSelesai: '2026-03-09' });

  const kedua = (galat as BentrokError<IsiRencana>).dilihat;
  await ubahRencana(diServer().id, { dilihat: kedua, isi: { ...dilihat, ...pindah } });
  expect(diServer()).toMatchObject({ ...RENCANA, ...pindah, tim: 'HAR 2' });
});
