import {
  grupFotoUkur,
  jenisTolakanTujuan,
  percobaanTujuan,
  putuskanTujuanBelumAda,
  statusMutasiPenahan,
  tolakanHakFoto,
} from './tujuan-hilang';

test.each([
  ['phasa', true],
  ['r', true],
  ['fn', true],
  ['s_sesudah', true],
  ['sebelum', false],
  ['eviden', false],
  ['', false],
])('%j is a measurement: %s', (group, ukur) => expect(grupFotoUkur(group)).toBe(ukur));

test.each([
  ['laporan_pengukuran_gardu', 'phasa', ['pending', 'in_flight', 'conflict']],
  ['laporan_pengukuran_gardu', 'eviden_gardu', ['pending', 'in_flight']],
  ['temuan', 'phasa', ['pending', 'in_flight']],
])('a photo of %s, %s waits for %j', (resource, group, statuses) => {
  expect(statusMutasiPenahan(resource, group)).toEqual(statuses);
});

const induk = {
  status: 409,
  resource: 'laporan_pengukuran_gardu',
  group: 'phasa',
  parentChildId: null,
  body: { error: 'Ditolak', detail: 'Laporan diukur PER JURUSAN' },
};
const anak = { ...induk, status: 404, parentChildId: 'j1', body: undefined };

test.each([
  ['a part that is missing', anak, 'jurusan_belum_ada'],
  ['a part that is missing for an attach', { ...anak, status: 409, viaAttach: true }, 'jurusan_belum_ada'],
  ['an unknown hash', { ...anak, viaAttach: true }, null],
  ['a missing report', { ...anak, parentChildId: null }, null],
  ['a photo of the whole report', induk, 'mode_jurusan'],
  ['another conflict', { ...induk, body: 'per jurusan' }, null],
  ['a conflict of a part', { ...induk, parentChildId: 'j1' }, null],
  ['a report without circuits', { ...induk, resource: 'temuan' }, null],
  ['a photo that is no measurement', { ...induk, group: 'eviden_gardu' }, null],
])('%s', (_, penolakan, jenis) => expect(jenisTolakanTujuan(penolakan)).toBe(jenis));

test.each([
  [404, { category: 'rbac' }, 'inspeksi_gardu', true],
  [404, { category: 'rbac' }, 'temuan', false],
  [404, null, 'inspeksi_gardu', false],
  [403, { category: 'rbac' }, 'inspeksi_gardu', false],
])('%d with %j for %s lacks the right: %s', (status, body, resource, hak) => {
  expect(tolakanHakFoto({ status, body, resource })).toBe(hak);
});

test('a photo whose target stays missing is tried five times, in growing steps', () => {
  let lastError: string | null = 'Network Error (percobaan 4/5)';
  const jeda: number[] = [];
  for (;;) {
    const putusan = putuskanTujuanBelumAda({ jenis: 'jurusan_belum_ada', menunggu: false, lastError });
    if (putusan.aksi === 'gagal') {
      const alasan = 'Foto tanpa tujuan: baris jurusan tidak ada di server (mungkin sudah dihapus) — 5× ditolak';
      expect(putusan).toEqual({ aksi: 'gagal', percobaan: 5, alasan });
      break;
    }
    jeda.push(putusan.jedaMs);
    ({ lastError } = putusan);
  }
  expect(jeda).toEqual([5000, 15_000, 30_000, 60_000]);
  expect(lastError).toMatch(/^Tujuan foto belum ada \(percobaan 4\/5\): baris jurusan/);
});

test('while the report has changes on their way, the photo waits and the count begins again', () => {
  const lastError = 'Tujuan foto belum ada (percobaan 4/5): …';
  const putusan = putuskanTujuanBelumAda({ jenis: 'mode_jurusan', menunggu: true, lastError });
  expect(putusan).toEqual({
    aksi: 'tunggu',
    jedaMs: 5000,
    lastError: 'Tujuan foto belum ada (menunggu laporan tersinkron)',
  });
  expect(percobaanTujuan(putusan.aksi === 'tunggu' ? putusan.lastError : null)).toBe(0);
});
