import { normalisasiGarduJatuhTempo, normalisasiGarduPerluUkur, normalisasiRekap } from '@/features/fokus/data/rekaman';

import { startServer, type StandIn } from '../../index';
import { signIn } from '../../testing/client';
import { pelapor } from '../../testing/laporan';

// Ten past midnight in WITA.
const KINI = Date.parse('2026-01-04T16:10:00Z');
let server: StandIn;

beforeAll(async () => {
  server = await startServer({ data: 'demo', now: () => KINI });
});
afterAll(() => server.close());

async function tanya<Isi>(username: string, path: string, baca: (jawaban: unknown) => Isi): Promise<Isi> {
  return baca((await (await signIn(server, username))(`GET /api/fokus/${path}`)).body);
}
const rekap = (username: string) => tanya(username, 'rekap-hari-ini?sertakan=inspeksi-gardu-laporan', normalisasiRekap);

test.each([
  ['hadi', 'eksekusi-p0'],
  ['indra', 'pemeliharaan-gardu'],
  ['joko', 'eksekusi-row'],
  ['kiki', 'inspeksi-gardu-laporan'],
  ['fajar', 'pengukuran-gardu'],
  ['gita', 'inspeksi-rutin'],
])('%s has handed in something today, whatever the hour', async (username, modul) => {
  const { items, tim } = await rekap(username);
  expect(items.map((item) => item.modul)).toContain(modul);
  expect(tim).toEqual(username === 'hadi' ? { label: 'Yantek Lawaro Utara', anggota: 1 } : null);
});

test('substations are due after some time or when nobody was ever there, and only those of the user’s own units', async () => {
  const { gardu } = (await tanya('gita', 'gardu-jatuh-tempo', normalisasiGarduJatuhTempo))!;
  expect(new Set(gardu.map(({ ulp }) => ulp))).toEqual(new Set(['Lawaro Kota']));
  const pernah = gardu.flatMap(({ inspeksiTerakhir }) => inspeksiTerakhir ?? []);
  expect(pernah.length).toBeGreaterThan(5);
  expect(pernah.every((hari) => hari < '2025-10-05')).toBe(true);
  expect(gardu.length).toBeGreaterThan(pernah.length);
});

test('an inspector’s whole queue, which leaves out what was never visited, is longer than each part of it', async () => {
  const { gardu } = (await tanya('fajar', 'gardu-jatuh-tempo', normalisasiGarduJatuhTempo))!;
  const { gardu: ukur } = (await tanya('fajar', 'gardu-perlu-ukur', normalisasiGarduPerluUkur))!;
  const pernah = [
    ...gardu.filter(({ inspeksiTerakhir }) => inspeksiTerakhir),
    ...ukur.filter(({ siangTerakhir, malamTerakhir }) => siangTerakhir ?? malamTerakhir),
  ];
  expect(pernah.length).toBeGreaterThan(Math.max(gardu.length, ukur.length));
});

test('a substation waits for its measurements by day and by night until both were handed in', async () => {
  const perlu = async () => (await tanya('fajar', 'gardu-perlu-ukur', normalisasiGarduPerluUkur))!.gardu;
  const sebelum = await perlu();
  expect(sebelum.some(({ siangTerakhir, bebanPersen }) => siangTerakhir && bebanPersen! >= 80)).toBe(true);
  const { id, kodeGardu } = sebelum.find(({ siangTerakhir, malamTerakhir }) => !siangTerakhir && !malamTerakhir)!;

  const fajar = await pelapor(server, 'fajar', 'pengukuran-gardu');
  async function ukur(waktu: string) {
    const isi = { tanggal: '2026-01-05', kodeGardu, garduSnapshot: { id, fasa: 3 }, data: { waktu } };
    const { laporan } = await fajar.buat(isi);
    await fajar.pindahkan(laporan.id, { action: 'submit_new', targetStatus: 'PENDING' });
    return (await perlu()).find((satu) => satu.id === id);
  }
  expect(await ukur('Siang')).toMatchObject({ siangTerakhir: '2026-01-05', malamTerakhir: null });
  expect(await ukur('Malam')).toBeUndefined();
  expect((await rekap('fajar')).items.slice(0, 2)).toMatchObject([{ kodeGardu }, { kodeGardu }]);
});
