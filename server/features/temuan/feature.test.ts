import { fixedId } from '../../demo/ids';
import { startServer, type StandIn } from '../../index';
import { signIn } from '../../testing/client';
import { pasangFoto } from '../foto/tempat';
import { catatTemuan, temuanBaru, temuanDemo } from './buat';
import { nilaiPengukuran, pengukuranFoto, type TingkatUkur } from './pengukuran';

const pengguna = ({ state }: Pick<StandIn, 'state'>) =>
  [...state.accounts.values()].find(({ role }) => role === 'INSPEKTOR')!;

const isi = (id: string) => ({
  id,
  klasifikasi: 'NON_VEGETASI',
  objek: 'JARINGAN' as const,
  up3: 'Lawaro',
  ulp: 'Tompeha',
  tanggalTemuan: '2026-01-05',
  items: [],
});

test('measurements are graded by the server, and an unchanged one keeps its level, correction and photos', () => {
  const panas = { alat: 'THERMOVISION', titikUkur: 'Isolator', suhuTitikC: 55 } as const;
  const senyap = { alat: 'PD', titikUkur: 'Isolator', nilaiDb: 2.9 } as const;
  const awal = nilaiPengukuran([panas, senyap]);
  expect(awal).toMatchObject({
    pengukuran: [{ tingkat: 'WASPADA' }, { tingkat: 'NORMAL' }],
    terburuk: 'WASPADA',
    items: [{ kategori: 'Thermovision', jenis: 'Isolator 55 °C' }],
  });

  const [lama] = awal.pengukuran;
  const tersimpan = { ...lama!, tingkatOtomatis: 'KRITIS' as const, fotoUrls: ['/foto/a/termal.jpg'] };
  const koreksi = (suhuTitikC: number, tingkatManual: TingkatUkur) =>
    nilaiPengukuran([{ ...panas, suhuTitikC, tingkatManual, alasanKoreksi: 'silau' }], [tersimpan]).pengukuran[0];
  expect([koreksi(55, 'KRITIS'), koreksi(55, 'NORMAL'), koreksi(80, 'NORMAL')]).toMatchObject([
    { tingkatOtomatis: 'KRITIS', tingkat: 'KRITIS', tingkatManual: null, alasanKoreksi: null },
    { tingkatOtomatis: 'KRITIS', tingkat: 'NORMAL', alasanKoreksi: 'silau' },
    { tingkatOtomatis: 'KRITIS', tingkat: 'NORMAL', fotoUrls: ['/foto/a/termal.jpg'] },
  ]);
});

test('a finding of an inspection names it, and shows the photos of its measurements', async () => {
  const server = await startServer();
  const { pengukuran } = nilaiPengukuran([{ alat: 'PD', titikUkur: 'Kubikel', nilaiDb: 12 }]);
  const inspeksi = { id: 'i1', idLaporan: 'INS-1', tier: 2, tanggalInspeksi: '2026-01-05', createdByName: 'Gita' };
  const pencatat = { oleh: pengguna(server), saat: Date.parse('2026-01-05T01:00:00Z') };
  const temuan = catatTemuan(server.state, { ...isi('t1'), pengukuran, inspeksi, inspeksiHasilId: 'h1' }, pencatat);
  const { url } = pasangFoto(
    { baris: pengukuranFoto(pengukuran, 'pd:TRAFO')!, medan: 'fotoUrls' },
    { hash: 'a', group: 'pd' },
  );
  await server.close();

  expect(server.state.temuan.get('t1')).toBe(temuan);
  expect(temuan).toMatchObject({
    idLaporan: 'TMN-TPH-0001',
    status: 'OPEN',
    inspeksiAsal: { id: 'i1', petugas: 'Gita' },
    tier: 2,
    tingkatUkur: 'KRITIS',
    pengukuran: [{ fotoUrls: [url] }],
    workflowHistory: [{ seq: 1, to: 'OPEN' }],
  });
});

test('findings of other demo rows follow the first six, and the next new one follows them', async () => {
  const extra = [
    temuanDemo.add((seed) => [temuanBaru(isi(fixedId('uji')), { oleh: pengguna(seed), saat: seed.startedAt })]),
  ];
  const server = await startServer({ data: 'demo', extra });
  const baru = catatTemuan(server.state, isi('t1'), { oleh: pengguna(server), saat: Date.now() });
  await server.close();
  const kode = [...server.state.temuan.values()].map(({ idLaporan }) => idLaporan);
  const nomor = (urutan: number) => `TMN-TPH-${String(urutan).padStart(4, '0')}`;
  expect(kode[5]).toBe('TMN-LWK-0001');
  expect(kode.slice(-2)).toEqual([nomor(kode.length - 1), nomor(kode.length)]);
  expect(baru.idLaporan).toBe(kode.at(-1));
});

test('the list obeys its filters, and has a light form for each of its readers', async () => {
  const server = await startServer({ data: 'demo' });
  const send = await signIn(server, 'fajar');
  const daftar = async (query: string) =>
    ((await send(`GET /api/temuan?${query}`)).body as { temuan: Record<string, unknown>[] }).temuan;
  const [semua, terbuka, milikSaya, angka] = await Promise.all([
    daftar('limit=20000'),
    daftar('status=OPEN&objek=JARINGAN&light=daftar&limit=20000'),
    daftar('milik=saya&limit=20000'),
    daftar('light=1'),
  ]);
  await server.close();
  const nomor = (rows: typeof semua) => rows.map(({ idLaporan }) => idLaporan);
  const fajar = server.state.temuan.get(fixedId('temuan', '0'))!.createdBy;
  expect(nomor(terbuka)).toEqual(nomor(semua.filter(({ status, objek }) => status === 'OPEN' && objek === 'JARINGAN')));
  expect(nomor(milikSaya)).toEqual(nomor(semua.filter(({ createdBy }) => createdBy === fajar)));
  expect([terbuka.length > 1, milikSaya.length > 5]).toEqual([true, true]);
  expect(terbuka[0]).toMatchObject({ adaFoto: expect.any(Boolean), items: [{ prioritas: expect.any(String) }] });
  expect(terbuka[0]).not.toHaveProperty('fotoUrls');
  expect(angka[0]).toMatchObject({ idLaporan: nomor(semua)[0], adaFoto: expect.any(Boolean) });
  expect(angka[0]).not.toHaveProperty('items');
});
