import { getDb } from '@/shared/db/sqlite';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';

import { garduApi } from '../api';
import { bebanPuncakPerGardu, puncakGardu } from '../aturan/beban';
import { kategoriKalkulasiGardu } from '../aturan/kategori';
import { pengukuranGarduApi } from './pengukuran';
import { garduRepo } from './repo';

const standIn = withStandIn({ data: 'demo', shared: true });

beforeEach(async () => {
  await emptyPhone();
  standIn.signIn('dewi');
});

test('a download is stored whole, and a second one overwrites all but the time of the first', async () => {
  const { gardu } = await garduApi.list({ limit: 450 });
  await garduRepo.upsertMany(gardu);
  await getDb().run('UPDATE gardu_local SET created_at = 1');
  const { id, kodeGardu, eviden } = gardu[2]!;
  await garduRepo.upsertMany([{ id, kodeGardu, eviden, alamat: null, ulp: 'Baru' }]);

  expect(await garduRepo.count()).toBe(450);
  expect(await garduRepo.list({ ulp: 'Baru', search: 'lwk_003' })).toMatchObject([
    { id, alamat: null, merk: null, eviden },
  ]);
  expect(await getDb().first('SELECT created_at FROM gardu_local WHERE id = ?', [id])).toEqual({ created_at: 1 });
  expect(await garduRepo.getByKode(kodeGardu.toLowerCase())).toBeNull();
});

test('a download that fails near its end stores nothing', async () => {
  const { gardu } = await garduApi.list({ limit: 450 });
  await expect(garduRepo.upsertMany([...gardu, { id: 'x', kodeGardu: null as never, eviden: [] }])).rejects.toThrow();
  expect(await garduRepo.count()).toBe(0);
});

test('an id from a link stays one step of the path, and empty values are not asked for', async () => {
  await Promise.allSettled([garduApi.getById('../me?x')]);
  await Promise.allSettled([garduApi.getHistory('..')]);
  expect(await pengukuranGarduApi.terakhir({ asetGarduId: 'x', kodeGardu: '' })).toEqual({ laporan: null });
  expect(standIn.asked()).toEqual([
    '/api/aset-gardu/..%2Fme%3Fx',
    '/api/laporan-pengukuran-gardu/terakhir?asetGarduId=x',
  ]);
});

test('the demo data has substations in every category', async () => {
  const { gardu } = await garduApi.list({ limit: 5000 });
  const puncak = bebanPuncakPerGardu((await pengukuranGarduApi.list({ limit: 10_000 })).laporan, gardu);
  const kode = gardu.flatMap((satu) => Object.entries(kategoriKalkulasiGardu(puncakGardu(puncak, satu), satu)));
  // Five of load, four of voltage and five of unbalance, each with those that aren't judged.
  expect(new Set(kode.map(String)).size).toBe(14);
});
