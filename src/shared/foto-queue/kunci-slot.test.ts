import { fileKey, kunciSalinan, parseFotoProxyUrl, resolveOfflineFoto } from './kunci-slot';

const HOST = 'https://server.example';

test.each([
  [`${HOST}/foto/2026/a.jpg?v=1#x`, 'file:/foto/2026/a.jpg'],
  ['/foto/a.jpg', 'file:/foto/a.jpg'],
  [`${HOST}/api/temuan/t1/foto/2`, ''],
  ['https://server.example', ''],
  [`${HOST}/v1.2/foto`, ''],
  ['', ''],
])('the file key of %s is %j', (url, key) => expect(fileKey(url)).toBe(key));

test.each([
  ['laporan-eksekusi-row/l1/foto/sebelum/3', ['laporan_eksekusi_row', 'l1', 'sebelum', 3, '']],
  ['laporan-eksekusi-row/l1/foto/sebelum?index=2', ['laporan_eksekusi_row', 'l1', 'sebelum', 2, '']],
  ['laporan-eksekusi-row/l1/foto/sebelum?index=-1', ['laporan_eksekusi_row', 'l1', 'sebelum', 0, '']],
  ['laporan-eksekusi-row/l1/foto/sebelum?jurusanId=j1', ['laporan_eksekusi_row', 'l1', 'sebelum', 0, '']],
  [
    'laporan-pengukuran-gardu/l1/foto/r?x=1&jurusanId=j%201',
    ['laporan_pengukuran_gardu', 'l1', 'r', 0, '/jurusan/j 1'],
  ],
  // Never encoded, so it doesn't decode.
  ['laporan-pengukuran-gardu/l1/foto/r?jurusanId=50%', ['laporan_pengukuran_gardu', 'l1', 'r', 0, '/jurusan/50%']],
  [
    'laporan-penyeimbangan-gardu/l1/eviden/e1/foto/r?jurusanId=j1',
    ['laporan_penyeimbangan_gardu', 'l1', 'r', 0, '/eviden/e1'],
  ],
  ['temuan/t1/foto/2?grup=eviden', ['temuan', 't1', 'eviden', 2, '']],
  ['temuan/t1/foto/2', ['temuan', 't1', 'kondisi', 2, '']],
  ['work-order/w1/foto/2?w=400', ['work_order', 'w1', 'rujukan', 2, '']],
  ['temuan/t1/foto/thumbnail', null],
  ['temuan/t1/foto', null],
  ['temuan/t1/x/foto/2', null],
])('%s is read as %j', (path, alamat) => {
  const terbaca = parseFotoProxyUrl(`${HOST}/api/${path}`);
  expect(terbaca && Object.values(terbaca)).toEqual(alamat);
});

describe('a photo of the server is shown from the copy on the phone', () => {
  const row: Parameters<typeof kunciSalinan>[0] = {
    resource: 'laporan_penyeimbangan_gardu',
    resource_client_id: 'l1',
    foto_group: 'phasa',
    photo_index: 0,
    phasa: 'r',
    when_slot: 'sesudah',
    parent_child_id: 'j1',
    sub_path: null,
    server_url: null,
  };
  const eksekusi: typeof row = {
    ...row,
    resource: 'laporan_eksekusi_row',
    phasa: null,
    when_slot: null,
    parent_child_id: null,
  };

  test.each<[string, typeof row, string, boolean]>([
    ['by its place', row, 'laporan-penyeimbangan-gardu/l1/foto/r_sesudah?jurusanId=j1', true],
    ['not for another circuit', row, 'laporan-penyeimbangan-gardu/l1/foto/r_sesudah?jurusanId=j2', false],
    ['by its file', { ...row, server_url: '/api/foto/a.jpg' }, 'foto/a.jpg?v=2', true],
    ['for the whole report', { ...eksekusi, foto_group: 'sesudah' }, 'laporan-eksekusi-row/l1/foto/thumbnail', true],
    ['not by a trunk', { ...eksekusi, foto_group: 'batang' }, 'laporan-eksekusi-row/l1/foto/thumbnail', false],
  ])('%s', (_, baris, path, ada) => {
    const salinan = new Map(kunciSalinan(baris).map((kunci) => [kunci, 'file:///a.jpg']));
    expect(resolveOfflineFoto(salinan, `${HOST}/api/${path}`)).toBe(ada ? 'file:///a.jpg' : null);
    expect(resolveOfflineFoto(salinan, `/api/${path}`)).toBeNull();
  });
});

test('of several copies, the joined picture stands for the report', () => {
  const salinan = new Map(
    ['sebelum', 'collage', 'sesudah'].map((group) => [`slot:laporan_eksekusi_p0|l1|${group}|0|`, group]),
  );
  const url = `${HOST}/api/laporan-eksekusi-p0/l1/foto/thumbnail`;
  expect(resolveOfflineFoto(salinan, url)).toBe('collage');
  salinan.delete('slot:laporan_eksekusi_p0|l1|collage|0|');
  expect(resolveOfflineFoto(salinan, url)).toBe('sesudah');
});
