import { randomUUID } from 'node:crypto';

import { HARI, iso } from '../../demo/waktu';
import { startServer, type StandIn } from '../../index';
import { deliver, signIn } from '../../testing/client';
import { buatSegmen } from '../jaringan/segmen';
import { type SesiRutin } from './sesi';

const KINI = Date.parse('2026-01-05T02:00:00Z');
let server: StandIn;
let clock = KINI;

beforeEach(async () => {
  clock = KINI;
  server = await startServer({ now: () => clock });
});
afterEach(() => server.close());

/** Delivers changes as a phone's outbox does. Returns for each "ok" or the refusal's words. */
async function perangkat(username: string) {
  const send = await signIn(server, username);
  return {
    send,
    async ubah(type: string, resourceId: string, payload: object): Promise<string> {
      const change = { type: `inspeksi_rutin.${type}`, resourceId, payload, clientActionAt: clock };
      const { status, error } = await deliver(send, change);
      return error ? `${error.category}: ${error.error}` : status;
    },
  };
}
type Perangkat = Awaited<ReturnType<typeof perangkat>>;

const tujuan = { penyulangTujuan: null, zonaTujuan: null, segmenTujuan: null };

function mulai({ ubah }: Perangkat, beda: object = {}, id: string = randomUUID()) {
  const dasar = { id, up3: 'Lawaro', ulp: 'Lawaro Kota', tanggalInspeksi: '2026-01-05', mulaiAt: iso(KINI) };
  return ubah('mulai', id, { inspeksi: { ...dasar, ...tujuan, sumber: 'HP', ...beda } }).then((hasil) => ({
    id,
    hasil,
  }));
}

const item = (kategori: string) => ({ masterTemuanId: null, kategori, jenis: null, prioritas: null, jumlah: 1 });

function catat(
  { ubah }: Perangkat,
  inspeksiId: string,
  beda: object = {},
  lain: object = {},
  id: string = randomUUID(),
) {
  const tempat = { penyulang: 'ANGGREK', zona: 'Zona 1', segmen: 'Jl. Merdeka', tiangId: null, kodeTiang: null };
  const hasil = { id, urutan: 0, kondisi: 'BAIK', ...tempat, latitude: -0.875, longitude: 122.75, catatan: null };
  const isi = { ...hasil, diambilAt: iso(KINI), items: [], ...beda };
  return ubah('hasil', id, { inspeksiId, hasil: isi, fotoRefs: [], ...lain }).then((jawaban) => ({
    id,
    hasil: jawaban,
  }));
}

/** What every correction of a result names. */
const KOREKSI = {
  segmen: { penyulang: 'ANGGREK', zona: 'Zona 2', segmen: 'Pasar Beringin' },
  catatan: null,
  alasan: null,
  koreksiAt: iso(KINI),
};

const temuan = () => [...server.state.temuan.values()].map(({ klasifikasi, status }) => `${klasifikasi} ${status}`);

test('a patrol is recorded in order, and one session of each tier runs at a time', async () => {
  const fajar = await perangkat('fajar');
  const { id, hasil } = await mulai(fajar);
  expect(hasil).toBe('ok');
  expect((await mulai(fajar)).hasil).toBe('business_rule: Masih ada sesi Tier 1 yang berjalan');
  expect((await mulai(fajar, { tier: 2, alat: ['PD'] })).hasil).toBe('ok');
  expect((await mulai(fajar, { sumber: 'WEB', tanggalInspeksi: '2026-01-02' })).hasil).toBe('ok');
  expect((await mulai(fajar, {}, id)).hasil).toBe('business_rule: Sesi ini sudah ada');

  const pertama = await catat(fajar, id);
  expect(pertama.hasil).toBe('ok');
  expect((await catat(fajar, id, {}, {}, pertama.id)).hasil).toBe('business_rule: Hasil ini sudah ada');
  expect((await catat(fajar, randomUUID())).hasil).toBe('deleted_record: Sesi inspeksi tidak ditemukan');
  await fajar.ubah('selesai', id, { inspeksiId: id, selesaiAt: iso(KINI), catatan: null });
  expect((await catat(fajar, id)).hasil).toBe('business_rule: Sesi ini sudah tidak berjalan');
  expect((await fajar.send('GET /api/inspeksi-rutin?saya=1')).body).toMatchObject({
    rows: [{ id, status: 'SELESAI', jumlahHasil: 1, jumlahSegmen: 1 }, { tier: 2 }, { sumber: 'WEB' }],
  });
});

test('only a manager adds to another’s session, and says why', async () => {
  const [fajar, gita, eko] = [await perangkat('fajar'), await perangkat('gita'), await perangkat('eko')];
  const { id } = await mulai(fajar);
  await fajar.ubah('selesai', id, { inspeksiId: id, selesaiAt: iso(KINI), catatan: null });
  expect((await catat(gita, id, {}, { alasan: 'lupa dicatat' })).hasil).toMatch('rbac');
  expect((await catat(eko, id)).hasil).toBe('validation: Alasan wajib diisi (minimal 3 huruf)');
  expect((await catat(eko, id, {}, { alasan: 'lupa dicatat' })).hasil).toBe('ok');
  const susulan = async (tanggalInspeksi: string) => {
    const { id: lama } = await mulai(fajar, { sumber: 'WEB', tanggalInspeksi });
    return (await catat(eko, lama, {}, { alasan: 'lupa dicatat' })).hasil;
  };
  expect(await susulan('2025-11-06')).toBe('ok');
  expect(await susulan('2025-11-05')).toBe('business_rule: Sesi susulan ini sudah terlalu lama');
});

test('results make findings, corrections change them, and what somebody has taken up stays in its place', async () => {
  const fajar = await perangkat('fajar');
  const { id } = await mulai(fajar, { tier: 2, alat: ['THERMOVISION'] });
  const pengukuran = [{ alat: 'THERMOVISION', titikUkur: 'FCO', suhuTitikC: 80 }];
  const hasil = await catat(fajar, id, { pengukuran, items: [item('Vegetasi')] });
  expect(hasil.hasil).toBe('ok');
  expect(temuan()).toEqual(['VEGETASI OPEN', 'NON_VEGETASI OPEN']);
  expect(await fajar.ubah('hasil_hapus', hasil.id, { hasilId: hasil.id })).toBe(
    'business_rule: Hasil ini punya temuan',
  );

  const koreksi = (isi: object) => fajar.ubah('hasil_koreksi', hasil.id, { ...KOREKSI, hasilId: hasil.id, ...isi });
  expect(await koreksi({ items: [] })).toBe('ok');
  expect(temuan()).toEqual(['VEGETASI CANCELLED', 'NON_VEGETASI OPEN']);
  const [, panas] = [...server.state.temuan.values()];
  expect(panas).toMatchObject({
    zona: 'Zona 2',
    tingkatUkur: 'KRITIS',
    inspeksiAsal: { id },
    inspeksiHasilId: hasil.id,
  });

  server.state.segmen.push(...buatSegmen());
  for (const [segmen, segmenTerdaftar] of [
    ['Pasar Beringin', true],
    ['Ketikan', false],
  ] as const) {
    await koreksi({ segmen: { penyulang: 'ANGGREK', zona: 'Zona 2', segmen } });
    expect(server.state.hasilInspeksiRutin.get(hasil.id)).toMatchObject({ segmen, segmenTerdaftar });
  }

  const olehPemimpin = { status: 'DELEGASI', segmen: 'Gang Melati' } as const;
  Object.assign(panas!, olehPemimpin);
  const pindah = { segmen: { penyulang: 'ANGGREK', zona: 'Zona 3', segmen: 'Simpang Tiga Cemara' } };
  await koreksi({ ...pindah, catatan: 'Klem longgar' });
  expect(server.state.hasilInspeksiRutin.get(hasil.id)).toMatchObject({ zona: 'Zona 2' });
  expect(panas).toMatchObject({ ...olehPemimpin, zona: 'Zona 2', deskripsi: 'Klem longgar' });
  expect(await koreksi({ evidenUrls: ['file:///a.jpg'] })).toMatch('alamat foto di server');
});

test('a session runs for three days by the phone’s clock, however late it arrives', async () => {
  const fajar = await perangkat('fajar');
  const { id } = await mulai(fajar);
  const aktif = async () => {
    const { body } = await fajar.send('GET /api/inspeksi-rutin/aktif');
    return (body as { aktifPerTier: Record<string, { inspeksi: SesiRutin } | null> }).aktifPerTier[1]?.inspeksi.id;
  };
  clock = KINI + 2 * HARI;
  expect(await aktif()).toBe(id);
  expect((await catat(fajar, id)).hasil).toBe('ok');
  clock = KINI + 3 * HARI;
  expect(await aktif()).toBeUndefined();
  expect((await catat(fajar, id)).hasil).toBe('business_rule: Sesi ini sudah tidak berjalan');

  const lanjut = () => fajar.ubah('lanjut', id, { inspeksiId: id, lanjutAt: iso(clock) });
  const { id: lain } = await mulai(fajar, { tanggalInspeksi: '2026-01-08' });
  expect(await lanjut()).toBe('business_rule: Masih ada sesi Tier 1 yang berjalan');
  await fajar.ubah('hapus', lain, { inspeksiId: lain });
  expect(await lanjut()).toBe('ok');
  expect(await aktif()).toBe(id);
});

test('a cancellation takes the open findings along, and a restore brings them back', async () => {
  const [fajar, eko] = [await perangkat('fajar'), await perangkat('eko')];
  const { id } = await mulai(fajar);
  await catat(fajar, id, { kondisi: 'TEMUAN', items: [item('Tiang')] });
  expect(await fajar.ubah('hapus', id, { inspeksiId: id })).toBe('business_rule: Sesi ini sudah punya hasil');
  const batal = { inspeksiId: id, alasan: 'salah jalur', batalAt: iso(KINI) };
  expect((await fajar.send(`DELETE /api/inspeksi-rutin/${id}`)).status).toBe(422);
  await fajar.ubah('batal', id, { ...batal, batalkanTemuan: true });
  expect(temuan()).toEqual(['NON_VEGETASI CANCELLED']);
  expect(await fajar.ubah('pulihkan', id, { inspeksiId: id })).toMatch('rbac');
  expect(await eko.ubah('pulihkan', id, { inspeksiId: id, alasan: 'ok' })).toBe('ok');
  expect(temuan()).toEqual(['NON_VEGETASI OPEN']);
  await eko.ubah('batal', id, { ...batal, batalkanTemuan: true });
  expect((await fajar.send(`DELETE /api/inspeksi-rutin/${id}`)).status).toBe(200);
  expect([temuan(), server.state.hasilInspeksiRutin.size]).toEqual([['NON_VEGETASI CANCELLED'], 0]);
});

test('an officer calls off a patrol although a crew has taken up one of its findings, and can begin the next one', async () => {
  const fajar = await perangkat('fajar');
  const { id } = await mulai(fajar);
  await catat(fajar, id, { kondisi: 'TEMUAN', items: [item('Tiang')] });
  for (const satu of server.state.temuan.values()) satu.status = 'DELEGASI';
  const batal = { inspeksiId: id, alasan: 'salah jalur', batalAt: iso(KINI), batalkanTemuan: true };
  expect(await fajar.ubah('batal', id, batal)).toBe('ok');
  expect(temuan()).toEqual(['NON_VEGETASI DELEGASI']);
  expect((await mulai(fajar)).hasil).toBe('ok');
});

test('a cancelled finding opens again only for a fault that is new, and doesn’t hold its result', async () => {
  const [fajar, eko] = [await perangkat('fajar'), await perangkat('eko')];
  const { id } = await mulai(fajar);
  const { id: hasilId } = await catat(fajar, id, { kondisi: 'TEMUAN', items: [item('Tiang')] });
  const koreksi = async (isi: object) => {
    expect(await fajar.ubah('hasil_koreksi', hasilId, { ...KOREKSI, hasilId, ...isi })).toBe('ok');
    return temuan();
  };
  const batalkan = () => eko.send(`PATCH /api/temuan/${[...server.state.temuan.keys()][0]}`, { status: 'CANCELLED' });
  await batalkan();
  expect(await koreksi({ catatan: 'Dekat sekolah' })).toEqual(['NON_VEGETASI CANCELLED']);
  expect(await koreksi({ items: [{ ...item('Tiang'), jumlah: 2 }] })).toEqual(['NON_VEGETASI CANCELLED']);
  expect(await koreksi({ items: [item('Tiang'), item('Isolator')] })).toEqual(['NON_VEGETASI OPEN']);
  await batalkan();
  expect(await koreksi({ items: [item('Tiang')] })).toEqual(['NON_VEGETASI CANCELLED']);
  expect(await koreksi({ kondisi: 'BAIK', items: [] })).toEqual(['NON_VEGETASI CANCELLED']);
  expect(await koreksi({ kondisi: 'TEMUAN', items: [item('Tiang')] })).toEqual(['NON_VEGETASI OPEN']);
  await koreksi({ kondisi: 'BAIK', items: [] });
  expect(await fajar.ubah('hasil_hapus', hasilId, { hasilId })).toBe('ok');

  await fajar.ubah('batal', id, { inspeksiId: id, alasan: 'salah jalur', batalAt: iso(KINI) });
  expect((await fajar.send(`DELETE /api/inspeksi-rutin/${id}`)).status).toBe(200);
  expect([...server.state.temuan.values()]).toMatchObject([{ status: 'CANCELLED', inspeksiAsal: null }]);
});

test.each([
  ['the main photo leaves the evidence', 'foto', false],
  ['evidence once more stays there', 'eviden', true],
])('an evidence photo that a correction makes %s', async (_, group, tetap) => {
  const fajar = await perangkat('fajar');
  const { id } = await mulai(fajar);
  const { id: hasilId } = await catat(fajar, id, { kondisi: 'TEMUAN', items: [item('Tiang')] });
  const hasil = server.state.hasilInspeksiRutin.get(hasilId)!;
  const hash = 'a'.repeat(64);
  const url = `/foto/${hash}/eviden.jpg`;
  hasil.fotoEvidenUrls = [url];
  const fotoRefs = [{ group, index: 0, hash }];
  expect(await fajar.ubah('hasil_koreksi', hasilId, { ...KOREKSI, hasilId, evidenUrls: [], fotoRefs })).toBe('ok');
  expect(hasil.fotoEvidenUrls).toEqual(tetap ? [url] : []);
});

test('a patrol tells which of its results have lost their findings', async () => {
  const [fajar, eko] = [await perangkat('fajar'), await perangkat('eko')];
  const { id } = await mulai(fajar);
  await catat(fajar, id);
  await catat(fajar, id, { kondisi: 'TEMUAN', items: [item('Tiang')] });
  const dihapus = async () => {
    const { hasil } = (await fajar.send(`GET /api/inspeksi-rutin/${id}`)).body as {
      hasil: { temuanDihapus: boolean }[];
    };
    return hasil.map(({ temuanDihapus }) => temuanDihapus);
  };
  expect(await dihapus()).toEqual([false, false]);
  await eko.send(`DELETE /api/temuan/${[...server.state.temuan.keys()][0]}`);
  expect(await dihapus()).toEqual([false, true]);
});

test('the demo has patrols of every kind, and lines in every class', async () => {
  await server.close();
  server = await startServer({ now: () => clock, data: 'demo' });
  const [fajar, gita] = [await perangkat('fajar'), await perangkat('gita')];
  expect((await fajar.send('GET /api/inspeksi-rutin/aktif')).body).toEqual({ aktifPerTier: { 1: null, 2: null } });
  expect((await gita.send('GET /api/inspeksi-rutin/aktif')).body).toMatchObject({
    aktifPerTier: { 1: { inspeksi: { status: 'AKTIF', tanggalInspeksi: '2026-01-05' }, hasil: [{}, {}, {}] } },
  });
  const sesi = [...server.state.inspeksiRutin.values()];
  const jenis = (baca: (satu: SesiRutin) => unknown) => [...new Set(sesi.map(baca))].length;
  expect([jenis(({ status }) => status), jenis(({ tier }) => tier), jenis(({ sumber }) => sumber)]).toEqual([4, 2, 2]);
  const hasil = [...server.state.hasilInspeksiRutin.values()];
  expect(hasil.some(({ objek }) => objek === 'GARDU')).toBe(true);
  const tingkat = hasil.flatMap(({ pengukuran }) => pengukuran ?? []).map((satu) => satu.tingkat);
  expect(new Set(tingkat).size).toBe(3);

  const { body } = await fajar.send('GET /api/inspeksi-rutin/cakupan');
  const umur = (body as { segmen: { terakhir: { tanggalInspeksi: string } }[] }).segmen.map(
    ({ terakhir }) => (KINI - Date.parse(terakhir.tanggalInspeksi)) / HARI,
  );
  const terpatroli = [umur.filter((hari) => hari <= 91), umur.filter((hari) => hari > 91 && hari <= 121)];
  expect(terpatroli.every(({ length }) => length > 0) && umur.some((hari) => hari > 121)).toBe(true);
  expect(umur.length).toBeLessThan(server.state.segmen.filter(({ ulp }) => ulp === 'Lawaro Kota').length);
});

test('a feeder’s patrols are added up for the caller’s units, and long lists are cut', async () => {
  const [fajar, hadi] = [await perangkat('fajar'), await perangkat('hadi')];
  const dahulu = await mulai(fajar, { sumber: 'WEB', tanggalInspeksi: '2025-12-01' });
  await catat(fajar, dahulu.id, { zona: 'Zona 2' });
  const { id } = await mulai(fajar);
  await catat(fajar, id, { kondisi: 'TEMUAN', items: [item('Tiang')] });
  await catat(fajar, id);
  await catat(fajar, id, { penyulang: 'MELATI' });
  const batal = await mulai(fajar, { tier: 2, alat: ['PD'] });
  await catat(fajar, batal.id);
  await fajar.ubah('batal', batal.id, { inspeksiId: batal.id, alasan: 'salah jalur', batalAt: iso(KINI) });

  const alamat = 'GET /api/inspeksi-rutin/penyulang?penyulang=Anggrek&dari=2026-01-01' as const;
  expect((await fajar.send(alamat)).body).toMatchObject({
    ringkasan: { sesi: 1, hasil: 2, hasilBaik: 1, hasilTemuan: 1, petugas: 1, temuan: 1 },
    hasil: [{ kondisi: 'BAIK', inspeksiId: id }, { kondisi: 'TEMUAN' }],
    hasilTerpotong: false,
    segmen: [
      { zona: 'Zona 2', terakhir: { tanggalInspeksi: '2025-12-01', adaTemuan: false }, kunjunganPeriode: 0 },
      { zona: 'Zona 1', terakhir: { inspeksiId: id, adaTemuan: true }, kunjunganPeriode: 1, hasilTemuanPeriode: 1 },
    ],
    temuan: [{ status: 'OPEN', tanggalInspeksi: '2026-01-05', jumlahFoto: 0 }],
  });
  server.state.batasRincianPenyulang = 1;
  expect((await fajar.send(alamat)).body).toMatchObject({
    ringkasan: { hasil: 2 },
    hasil: [{ kondisi: 'BAIK' }],
    hasilTerpotong: true,
    temuanTerpotong: false,
  });
  expect((await hadi.send(alamat)).status).toBe(403);
});
