import { type Account } from './accounts/accounts';
import { startServer, type StandIn } from './index';
import { deliver, signIn } from './testing/client';
import { pelapor } from './testing/laporan';
import { type Perubahan, REKAMAN_BARU, type Tempat } from './testing/rekaman-baru';

const KINI = Date.parse('2026-01-05T02:00:00Z');
let server: StandIn;
beforeEach(async () => {
  const jumlah = { jumlahGardu: 60, jumlahLaporan: 4, jumlahWorkOrder: 0 };
  server = await startServer({ data: 'demo', ...jumlah, now: () => KINI });
});
afterEach(() => server.close());

const akun = (username: string): Account =>
  [...server.state.accounts.values()].find((satu) => satu.username === username)!;
const garduDi = (ulp: string) => [...server.state.gardu.values()].find((satu) => satu.ulp === ulp)!;
const di = (ulp: string, gardu = garduDi(ulp)): Tempat => ({ up3: gardu.up3!, ulp, gardu });

/** Delivers changes in their order. Returns the first refusal, or else "ok". */
async function kirimSemua(username: string, perubahan: readonly Perubahan[]): Promise<string> {
  const send = await signIn(server, username);
  const jawaban = [];
  for (const [type, resourceId, payload] of perubahan) {
    const { status, error } = await deliver(send, { type, resourceId, payload, clientActionAt: KINI });
    jawaban.push(error?.error ?? status);
  }
  return jawaban.find((satu) => satu !== 'ok') ?? 'ok';
}

/** What a change may name: the user's unit, or with a new record also one in which he was seen before. */
describe.each(Object.entries(REKAMAN_BARU))('a new record: %s', (_, { oleh, bergardu, buat }) => {
  const kirim = (tempat: Tempat) => kirimSemua(oleh, buat(tempat));

  test('arrives from its author’s unit and from the one that he has left, but from no other', async () => {
    expect(await kirim(di('Tompeha'))).toBe('out of ulp scope');
    expect(await kirim(di('Lawaro Kota'))).toBe('ok');
    Object.assign(akun(oleh), { ulp: 'Tompeha', subUlp: null });
    expect(await kirim(di('Tompeha'))).toBe('ok');
    expect(await kirim(di('Lawaro Kota'))).toBe('ok');
    expect(await kirim(di('Batulengi'))).toBe('out of ulp scope');
  });

  if (bergardu) {
    test('names no substation of another unit', async () => {
      expect(await kirim(di('Lawaro Kota', garduDi('Tompeha')))).toBe('out of ulp scope');
    });
  }
});

test('after a move, an edit may name the old unit in one’s own report, and not in that of a colleague', async () => {
  const [indra, joko] = [
    await pelapor(server, 'indra', 'pemeliharaan-jtmr'),
    await pelapor(server, 'joko', 'eksekusi-row'),
  ];
  const { laporan } = await indra.buat();
  const { laporan: milikRekan } = await joko.buat();
  const kiki = await pelapor(server, 'kiki', 'eksekusi-row');
  await kiki.send('GET /api/me');
  for (const username of ['indra', 'kiki']) akun(username).ulp = 'Tompeha';
  milikRekan.ulp = 'Tompeha';
  const tempat = { up3: 'Lawaro', ulp: 'Lawaro Kota' };
  expect((await indra.ubah(laporan.id, tempat)).status).toBe('ok');
  expect((await kiki.ubah(milikRekan.id, { jumlah: 4 })).status).toBe('ok');
  expect((await kiki.ubah(milikRekan.id, tempat)).error?.error).toBe('out of ulp scope');
});

/** Corrects a record of Lawaro Kota that holds something of Tompeha, so that it holds what is given instead. */
const KOREKSI: Record<string, (lama: string, baru: string) => Promise<string>> = {
  async 'the substation of a report'(lama, baru) {
    const { buat, ubah } = await pelapor(server, 'indra', 'pemeliharaan-gardu');
    const { laporan } = await buat();
    laporan.asetGarduId = lama;
    const { status, error } = await ubah(laporan.id, { asetGarduId: baru, garduSnapshot: { id: baru } });
    return error?.error ?? status;
  },

  async 'the substation of a patrol’s result'(lama, baru) {
    const perubahan = REKAMAN_BARU['inspeksi susulan']!.buat(di('Lawaro Kota'));
    await kirimSemua('fajar', perubahan);
    const [, hasilId] = perubahan[1]!;
    server.state.hasilInspeksiRutin.get(hasilId)!.asetGarduId = lama;
    const segmen = { penyulang: '', zona: null, segmen: 'Jl. Merdeka' };
    const isi = { segmen, catatan: null, alasan: null, koreksiAt: new Date(KINI).toISOString(), objek: 'GARDU' };
    return kirimSemua('fajar', [['inspeksi_rutin.hasil_koreksi', hasilId, { hasilId, ...isi, asetGarduId: baru }]]);
  },

  async 'the poles of a line'(lama, baru) {
    const { penyulang, penyulangKey, zona, segmen, statusOperasi, jenisJalur, urutanAwal, tiang } =
      server.state.jaringan.saluran.find(({ ulp }) => ulp === 'Lawaro Kota')!;
    const [pertama, kedua] = tiang;
    const isi = { penyulang, penyulangKey, zona, segmen, statusOperasi, jenisJalur, urutanAwal };
    const tempat = { asal: { penyulangKey, zona, segmen }, up3Key: 'LAWARO', ulpKey: 'LAWARO KOTA' };
    tiang.push({ ...kedua!, tiangId: lama });
    const body = { ...isi, ...tempat, tiang: [pertama, { ...kedua!, tiangId: baru }] };
    const jawaban = await (await signIn(server, 'eko'))('PUT /api/aset-jaringan/jtm/segmen', body);
    return (jawaban.body as { error?: string }).error ?? 'ok';
  },
};

test.each(Object.entries(KOREKSI))('%s may stay those of another unit, but not become so', async (nama, koreksi) => {
  const { jaringan, gardu } = server.state;
  const register = nama.includes('poles') ? jaringan.tiang : gardu;
  const [lama, lain] = [...register.values()].filter(({ ulp }) => ulp === 'Tompeha').map(({ id }) => id);
  expect(await koreksi(lama!, lama!)).toBe('ok');
  expect(await koreksi(lama!, lain!)).toMatch(/out of ulp scope|bukan di wilayah yang Anda kelola/);
});

test('photos come from those who may edit the report, also after its approval', async () => {
  const { laporan } = await (await pelapor(server, 'fajar', 'pengukuran-gardu')).buat();
  laporan.status = 'CLOSED';
  const hash = 'a'.repeat(64);
  server.state.foto.set(hash, { type: 'image/jpeg', bytes: Buffer.from('r') });
  const tempat = { resourceType: 'laporan_pengukuran_gardu', resourceId: laporan.id, group: 'r', index: 0 };
  const status = async (username: string) =>
    (await (await signIn(server, username))('POST /api/photos/attach-by-hash', { hash, ...tempat })).status;
  expect([await status('hadi'), await status('dewi'), await status('fajar'), await status('eko')]).toEqual([
    403, 403, 200, 200,
  ]);
});

test('a work order goes to a sub-ULP of its own ULP', async () => {
  const send = await signIn(server, 'eko');
  const isi = { catatan: 'Ukur', tenggat: null, prioritas: 'NORMAL', alasan: null, peranPenerima: 'YANTEK' };
  const buat = async (subUlp: string | null) => {
    const asetGarduIds = [garduDi('Lawaro Kota').id];
    return (await send('POST /api/work-order', { ...isi, modul: 'pengukuran_gardu', asetGarduIds, subUlp })).status;
  };
  expect([await buat('TOMPEHA BARAT'), await buat('LAWARO UTARA'), await buat(null)]).toEqual([400, 200, 200]);
});

/** Where somebody reads of a record, and whose roles do, by the first letters of the accounts. */
const BACAAN: [apa: string, siapa: string, di: (state: StandIn['state']) => [path: string, tanda?: string]][] = [
  ['work orders', 'abcdefhijk', () => ['work-order?jaringan=1', '"kode":"WO-']],
  ['a single work order', 'abcdefghijkl', ({ workOrder }) => [`work-order/${diKota(workOrder).id}`]],
  ['plans', 'abcdefhijk', () => ['rencana-kerja?from=2026-01-05&to=2026-01-05', '"kode":"RK-']],
  ['requests', 'ace', () => ['aset-gardu-update-request', '"idRequest"']],
  [
    'a single request',
    'ace',
    ({ pengajuanGardu }) => [`aset-gardu-create-request/${diKota(pengajuanGardu.create).id}`],
  ],
  [
    'an inspection to share',
    'abcdefgk',
    ({ inspeksiGardu }) => [`bagikan-wa?jenis=inspeksi-gardu&id=${diKota(inspeksiGardu).id}`],
  ],
  [
    'a patrol to share',
    'abcdefgk',
    ({ inspeksiRutin }) => [`bagikan-wa?jenis=inspeksi-rutin&id=${diKota(inspeksiRutin).id}`],
  ],
  [
    'the photo of an inspection',
    'abcdefgk',
    ({ inspeksiGardu }) => [
      `inspeksi-gardu/${diKota(inspeksiGardu, ({ komponen }) => !!komponen?.[0]?.fotoUrl).id}/foto/komponen:GARDU?w=20`,
    ],
  ],
  [
    'the photo of a patrol',
    'abcdefgk',
    ({ hasilInspeksiRutin }) => [
      `inspeksi-rutin-hasil/${diKota(hasilInspeksiRutin, ({ fotoUrl }) => !!fotoUrl).id}/foto/foto?w=20`,
    ],
  ],
  [
    'the photo of an outage',
    'abcdek',
    ({ gangguan }) => [
      `gangguan-penyulang/${diKota(gangguan, ({ fotoEvidenUrls }) => fotoEvidenUrls.length > 0).id}/foto/eviden?w=20`,
    ],
  ],
  [
    'the photo of a finding',
    'abcdefghijk',
    ({ temuan }) => [`temuan/${diKota(temuan, ({ fotoUrls }) => (fotoUrls as string[]).length > 0).id}/foto/0?w=20`],
  ],
  ['inspections in the search', 'abcdefgk', () => ['cari?q=IGD-', '"inspeksi-gardu-laporan"']],
  ['equipment in the search', 'abcdefghijk', () => ['cari?q=lawaro', '"peralatan"']],
  ['reports in the search', 'abcdefgjk', () => ['cari?q=ROW-', '"row"']],
  ['work orders in the search', 'abcdefghijkl', () => ['cari?q=WO-', '"work-order-gardu"']],
];

function diKota<Rekaman extends object>(semua: Map<string, Rekaman>, cocok: (satu: Rekaman) => boolean = () => true) {
  return [...semua.values()].find((satu) => 'ulp' in satu && satu.ulp === 'Lawaro Kota' && cocok(satu))!;
}

test('a role reads the same of a record wherever it may ask', async () => {
  const orang = await Promise.all(
    'adi budi citra dewi eko fajar gita hadi indra joko kiki lina'.split(' ').map(async (username) => ({
      huruf: username[0]!,
      send: await signIn(server, username),
    })),
  );
  const dibaca = await Promise.all(
    BACAAN.map(async ([apa, , di]) => {
      const [path, tanda = ''] = di(server.state);
      const boleh = orang.map(async ({ huruf, send }) => {
        // A photo is no JSON.
        const { status, body } = await send(`GET /api/${path}`).catch(() => ({ status: 200, body: 'foto' }));
        return status === 200 && JSON.stringify(body).includes(tanda) ? huruf : '';
      });
      return [apa, (await Promise.all(boleh)).join('')];
    }),
  );
  expect(dibaca).toEqual(BACAAN.map(([apa, siapa]) => [apa, siapa]));
});

test('after a change of role, one’s own requests stay readable, and the photos of one’s inspections still arrive', async () => {
  const { pengajuanGardu, inspeksiGardu, foto } = server.state;
  const milik = (username: string) => akun(username).id;
  const pengajuan = [...pengajuanGardu.update.values()].find(({ submittedBy }) => submittedBy === milik('eko'))!;
  const inspeksi = [...inspeksiGardu.values()].find(({ createdBy }) => createdBy === milik('fajar'))!;
  // The demo's findings are made when they are first read, by those who are inspectors then.
  void server.state.temuan;
  for (const username of ['eko', 'fajar']) akun(username).role = 'PEGAWAI';

  const eko = await signIn(server, 'eko');
  const { body } = await eko('GET /api/aset-gardu-update-request');
  const { request } = body as { request: { submittedBy: string }[] };
  expect([...new Set(request.map(({ submittedBy }) => submittedBy))]).toEqual([milik('eko')]);
  expect((await eko(`GET /api/aset-gardu-update-request/${pengajuan.id}`)).status).toBe(200);

  const hash = 'b'.repeat(64);
  foto.set(hash, { type: 'image/jpeg', bytes: Buffer.from('b') });
  const tempat = { resourceType: 'inspeksi_gardu', resourceId: inspeksi.id, group: 'komponen:GARDU', index: 0 };
  const fajar = await signIn(server, 'fajar');
  expect((await fajar('POST /api/photos/attach-by-hash', { hash, ...tempat })).status).toBe(200);
});
