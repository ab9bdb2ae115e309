import { randomUUID } from 'node:crypto';

import { startServer, type StandIn } from '../../index';
import { deliver, signIn } from '../../testing/client';
import { type Gangguan, KATEGORI } from './gangguan';

const KINI = Date.parse('2026-01-05T02:00:00Z');
const KOTA = { up3: 'Lawaro', ulp: 'Lawaro Kota', penyulang: 'Anggrek', zona: 'ZONA 1', segmen: null };
const kategori = (nama: string) => KATEGORI.find((satu) => satu.nama === nama)!.id;
const ISI = {
  ...KOTA,
  waktuKejadian: '2026-01-05T09:30:00+08:00',
  latitude: null,
  longitude: null,
  kategoriId: kategori('Pohon'),
  rincianSebab: null,
  deskripsi: null,
  indikasi: ['OCR IS'],
  arusR: 1,
  arusS: 2.5,
  arusT: 0,
  arusN: 0,
};
let server: StandIn;

beforeAll(async () => {
  server = await startServer({ data: 'demo', now: () => KINI });
});
afterAll(() => server.close());

async function kirim(akun: string, type: string, resourceId: string, payload: object): Promise<string> {
  const send = await signIn(server, akun);
  const { status, error } = await deliver(send, { type, resourceId, payload, clientActionAt: KINI });
  return error?.error ?? status;
}

const catat = (akun: string, beda: object = {}) => {
  const id = randomUUID();
  return kirim(akun, 'gangguan.catat', id, { gangguan: { id, ...ISI, ...beda, sumber: 'HP' } });
};
const cari = (cocok: (satu: Gangguan) => boolean) =>
  [...server.state.gangguan.values()].find((satu) => satu.ulp === 'Lawaro Kota' && cocok(satu))!;

test('users get the outages of their units in a period, and the demo has late ones to complete', async () => {
  const ambil = async (akun: string, query = '') =>
    (await (await signIn(server, akun))(`GET /api/gangguan${query}`)).body as { rows: Gangguan[]; bolehCatat: boolean };
  const semua = await ambil('adi');
  const [up3, ulp] = [await ambil('citra'), await ambil('dewi')];
  expect(semua.rows).toHaveLength(300);
  expect([semua.bolehCatat, ulp.bolehCatat]).toEqual([true, false]);
  expect(new Set(ulp.rows.map((row) => row.ulp))).toEqual(new Set(['Lawaro Kota']));
  const telat = up3.rows.filter(({ status, evidenPertamaAt }) => status === 'AKTIF' && !evidenPertamaAt);
  expect(telat.length).toBeGreaterThan(30);
  const sehari = await ambil('adi', '?dari=2025-12-31&sampai=2025-12-31');
  expect(sehari.rows.every((row) => row.waktuKejadian > '2025-12-30T16' && row.waktuKejadian < '2025-12-31T16')).toBe(
    true,
  );
  expect((await (await signIn(server, 'fajar'))('GET /api/gangguan')).status).toBe(403);
});

test.each<[string, string, object, string]>([
  ['a whole one', 'eko', {}, 'ok'],
  ['one by an officer', 'fajar', {}, 'Peran Anda tidak boleh melakukan ini'],
  ['one of another unit', 'eko', { ulp: 'Tompeha' }, 'out of ulp scope'],
  ['one without a current', 'eko', { arusR: null }, 'Arus gangguan wajib diisi'],
  ['one without relays', 'eko', { indikasi: ['TANPA INDIKASI'], arusR: null }, 'ok'],
  [
    'an inactive category',
    'eko',
    { kategoriId: kategori('Layang-layang') },
    'Kategori "Layang-layang" sudah tidak aktif',
  ],
  ['a cause without its detail', 'eko', { kategoriId: kategori('Lain-lain') }, 'Rincian sebab wajib diisi'],
])('of new outages, %s gets its answer', async (_, akun, beda, jawaban) => {
  expect(await catat(akun, beda)).toBe(jawaban);
});

test('its author sees and completes an outage after his move, also in another role, and his new colleagues don’t see it', async () => {
  const [eko, dewi] = [await signIn(server, 'eko'), await signIn(server, 'dewi')];
  expect(await catat('eko')).toBe('ok');
  const { id } = [...server.state.gangguan.values()].at(-1)!;
  const hash = 'a'.repeat(64);
  server.state.foto.set(hash, { type: 'image/jpeg', bytes: Buffer.from('a') });
  const akun = [...server.state.accounts.values()].filter(({ username }) => ['eko', 'dewi'].includes(username));
  for (const satu of akun) satu.ulp = 'Tompeha';
  const foto = { hash, resourceType: 'gangguan_penyulang', resourceId: id, group: 'eviden', index: 0 };
  const dariDewi = await dewi(`GET /api/gangguan/${id}`);
  const { rows } = (await eko('GET /api/gangguan')).body as { rows: Gangguan[] };
  const peran = akun.map(({ role }) => role);
  for (const satu of akun) satu.role = 'YANTEK';
  const jawaban = [dariDewi, await eko(`GET /api/gangguan/${id}`), await eko('POST /api/photos/attach-by-hash', foto)];
  for (const [nomor, satu] of akun.entries()) Object.assign(satu, { ulp: 'Lawaro Kota', role: peran[nomor] });
  expect(jawaban.map(({ status }) => status)).toEqual([404, 200, 200]);
  expect(rows.some((row) => row.id === id)).toBe(true);
});

test('changes keep the named photos, leave the spreadsheet its fields, and end with the cancellation', async () => {
  const ubahAt = new Date(KINI).toISOString();
  const ubah = ({ id }: Gangguan, isi: object) =>
    kirim('eko', 'gangguan.ubah', id, { gangguanId: id, perubahan: {}, ubahAt, ...isi });
  const berfoto = cari(
    ({ status, sumber, fotoEvidenUrls }) => status === 'AKTIF' && sumber === 'HP' && fotoEvidenUrls.length === 2,
  );
  const [, kedua] = berfoto.fotoEvidenUrls;
  expect(await ubah(berfoto, { evidenUrls: [kedua] })).toBe('ok');
  expect(berfoto).toMatchObject({ fotoEvidenUrls: [kedua], updatedAt: ubahAt });

  const sheet = cari(({ status, sumber }) => status === 'AKTIF' && sumber === 'SPREADSHEET');
  expect(await ubah(sheet, { perubahan: { segmen: 'Sekolah Kenari' } })).toBe('ok');
  expect(await ubah(sheet, { perubahan: { penyulang: 'Melati' } })).toBe('Data kejadian ini dikoreksi di spreadsheet');

  const batal = { gangguanId: sheet.id, alasan: 'Tercatat dua kali', batalAt: ubahAt };
  expect(await kirim('eko', 'gangguan.batal', sheet.id, batal)).toBe('ok');
  expect(await ubah(sheet, { perubahan: { segmen: null } })).toBe('Kejadian ini sudah dibatalkan');
});
