import { asetJtmCache } from '@/features/aset-jtm/data/berkas';
import { useAuth } from '@/shared/auth/store';
import { testLine } from '@/testing/jtm';
import { setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { withStandIn } from '@/testing/stand-in';

import { asetTiangApi, asetTiangTulisApi } from './api';
import { badanTambah, ISIAN_KOSONG, isianDariTiang, type IsianTiang } from './form/isian';
import { buatSimpanTiangBaru, segarkanTiang, simpanPerubahan, sudahTersimpan } from './kirim';

const standIn = withStandIn({ data: 'demo', shared: true });
const UNIT = { up3Key: 'LAWARO', ulpKey: 'LAWARO KOTA' };
const ISIAN: IsianTiang = { ...ISIAN_KOSONG, longitude: '122.7912345678', ulpKey: UNIT.ulpKey };

let baris = 0;
/** An entry for a place of its own. */
const isianBaru = (beda: Partial<IsianTiang> = {}): IsianTiang => ({ ...ISIAN, latitude: `-0.87${++baris}`, ...beda });

const semua = () => [...standIn.server.state.jaringan.tiang.values()];
/** The answer of a proxy that lets nothing through. */
const KOSONG = { status: 200, body: null };
const PERAWATAN = { status: 200, body: { message: 'Sedang perawatan' } };
type Putus = 'drop-after' | 'gone-after' | 'drop-before' | 'html' | typeof KOSONG | typeof PERAWATAN;
const putus = (how: Putus) => standIn.server.fail({ path: '/api/aset-tiang', how });
const buka = () => {
  const simpan = buatSimpanTiangBaru(testQueryClient);
  return (isian: IsianTiang) => simpan(isian, UNIT).catch((failure: Error) => failure);
};

beforeEach(async () => {
  await emptyPhone();
  standIn.signIn('eko');
});

test.each([
  ['JTM', 'gone-after'],
  ['JTM', 'drop-before'],
  ['JTR', 'gone-after'],
  ['JTR', 'drop-before'],
  ['JTM', 'html'],
  ['JTM', KOSONG],
  ['JTM', PERAWATAN],
] as const)('a new %s pole whose save met %j is made once, as it stands in the form by then', async (kategori, how) => {
  const [simpan, isian, sebelum] = [buka(), isianBaru({ kategori, ukuranTiang: '9/200' }), semua().length];
  putus(how);
  expect(await simpan(isian)).toBeInstanceOf(Error);
  const id = await simpan({ ...isian, ukuranTiang: '11/200' });
  expect(semua()).toHaveLength(sebelum + 1);
  expect(semua().at(-1)).toMatchObject({ id, kategori, ukuranTiang: '11/200' });
});

test('a new pole of which only the answer was lost counts as saved', async () => {
  putus('drop-after');
  const id = await buka()(isianBaru({ ukuranTiang: '9/200' }));
  expect(semua().at(-1)).toMatchObject({ id, ukuranTiang: '9/200' });
});

test('a new pole is saved where the phone wrongly reports no internet; without one it isn’t sent, and needs no looking for later', async () => {
  const [catat, sebelum] = [jest.fn(), semua().length];
  const simpan = buatSimpanTiangBaru(testQueryClient, { takTerjawab: { baca: () => [], tulis: catat } });
  setSinyal(false);
  standIn.server.fail({ path: '/api/aset-tiang', method: 'GET', how: 'drop-before' });
  await expect(simpan(isianBaru(), UNIT)).rejects.toThrow('Tidak bisa terhubung ke server.');
  expect([semua().length, catat.mock.lastCall![0]]).toEqual([sebelum, []]);

  const id = (await simpan(isianBaru(), UNIT))!;
  const asli = await asetTiangApi.detail(id);
  await simpanPerubahan(testQueryClient, [asli], { ...isianDariTiang(asli), keterangan: 'Miring' }, () => {});
  expect(semua().slice(sebelum)).toMatchObject([{ id, keterangan: 'Miring' }]);
});

test('a pole is also found in a unit that has too many for one answer', async () => {
  jest.spyOn(asetTiangApi, 'titik').mockResolvedValue({ total: 9000, count: 5000, titik: [] });
  const [simpan, isian, sebelum] = [buka(), isianBaru({ kategori: 'JTR' }), semua().length];
  putus('gone-after');
  await simpan(isian);
  await simpan(isian);
  expect(semua()).toHaveLength(sebelum + 1);
});

test('what a colleague has changed meanwhile in a pole whose answer was lost stays', async () => {
  const [simpan, isian] = [buka(), isianBaru({ ukuranTiang: '9/200' })];
  putus('gone-after');
  await simpan(isian);
  const { id } = semua().at(-1)!;
  await asetTiangTulisApi.ubah(id, { ukuranTiang: '12/350', nomorTiang: '90001' });
  expect(await simpan({ ...isian, keterangan: 'Miring' })).toBe(id);
  expect(semua().at(-1)).toMatchObject({ ukuranTiang: '12/350', nomorTiang: '90001', keterangan: 'Miring' });
});

test.each<[string, milik: Partial<IsianTiang>, rekan: object, akhirnya: object]>([
  ['remark', { keterangan: 'Miring 5°' }, { keterangan: 'Sarang lebah' }, { keterangan: 'Miring 5°' }],
  ['place', { longitude: '122.8' }, { latitude: -0.99, longitude: 122.7 }, { longitude: 122.8 }],
])(
  'who changes the same %s as a colleague just did is told, and his second press saves',
  async (_, milik, rekan, akhir) => {
    const id = (await buka()(isianBaru())) as string;
    const asli = await asetTiangApi.detail(id);
    await asetTiangTulisApi.ubah(id, { ...rekan, ukuranTiang: '12/350' });
    let diServer: Parameters<typeof simpanPerubahan>[1] = [asli];
    const simpan = () =>
      simpanPerubahan(testQueryClient, diServer, { ...isianDariTiang(asli), ...milik }, (lain) => {
        diServer = [...diServer, lain];
      });
    await expect(simpan()).rejects.toThrow(/^Orang lain baru saja mengubah isian yang sama/);
    expect(semua().at(-1)).toMatchObject(rekan);
    expect(await simpan()).toBe(true);
    expect(semua().at(-1)).toMatchObject({ ...akhir, ukuranTiang: '12/350' });
  },
);

test('who takes his change back after such a clash leaves the colleague’s', async () => {
  const id = (await buka()(isianBaru())) as string;
  const asli = await asetTiangApi.detail(id);
  await asetTiangTulisApi.ubah(id, { keterangan: 'Sarang lebah' });
  let diServer: Parameters<typeof simpanPerubahan>[1] = [asli];
  const simpan = (milik: Partial<IsianTiang>) =>
    simpanPerubahan(testQueryClient, diServer, { ...isianDariTiang(asli), ...milik }, (lain) => {
      diServer = [...diServer, lain];
    });
  await expect(simpan({ keterangan: 'Miring', ukuranTiang: '12/350' })).rejects.toThrow(/^Orang lain/);
  await simpan({ ukuranTiang: '12/350' });
  expect(semua().at(-1)).toMatchObject({ keterangan: 'Sarang lebah', ukuranTiang: '12/350' });
});

test('a pole whose answer was lost, and that of its correction too, stays known when the next one is refused', async () => {
  const [simpan, isian, sebelum] = [buka(), isianBaru(), semua().length];
  putus('gone-after');
  await simpan(isian);
  const { id } = semua().at(-1)!;
  const dikoreksi = { ...isian, ukuranTiang: '11/200' };
  standIn.server.fail({ path: `/api/aset-tiang/${id}`, method: 'PATCH', how: 'drop-after' });
  await simpan(dikoreksi);
  const { nomorTiang } = semua().find(({ ulp }) => ulp === 'Lawaro Kota')!;
  expect(await simpan({ ...dikoreksi, nomorTiang })).toMatchObject({ status: 409 });
  expect(await simpan(dikoreksi)).toBe(id);
  expect(semua()).toHaveLength(sebelum + 1);
});

const SEBELUMNYA = /^Tiang sebelumnya sudah tersimpan sebagai LWK-\d+\. Kalau ini tiang lain, simpan sekali lagi\./;

test.each<[string, Partial<IsianTiang>]>([
  ['', {}],
  [' of another category', { kategori: 'JTR' }],
])(
  'the next pole%s after one whose answer was lost doesn’t move that, and is made by the press after',
  async (_, beda) => {
    const [simpan, isian, sebelum] = [buka(), isianBaru(), semua().length];
    putus('gone-after');
    await simpan(isian);
    const berikutnya = { ...isianBaru(), ...beda };
    expect(await simpan(berikutnya)).toMatchObject({ message: expect.stringMatching(SEBELUMNYA) });
    expect(semua()).toHaveLength(sebelum + 1);
    expect(await simpan(berikutnya)).toBe(semua().at(-1)!.id);
    expect(
      semua()
        .slice(sebelum)
        .map(({ latitude }) => latitude),
    ).toEqual([isian, berikutnya].map(({ latitude }) => Number(latitude)));
  },
);

test('a correction of which no answer came isn’t lost by going on to the next pole', async () => {
  const [simpan, isian] = [buka(), isianBaru()];
  putus('gone-after');
  await simpan(isian);
  const { id } = semua().at(-1)!;
  standIn.server.fail({ path: `/api/aset-tiang/${id}`, method: 'PATCH', how: 'drop-before' });
  expect(await simpan({ ...isian, ukuranTiang: '11/200' })).toBeInstanceOf(Error);
  expect(await simpan(isianBaru())).toMatchObject({ message: expect.stringMatching(SEBELUMNYA) });
  expect(semua().at(-1)).toMatchObject({ id, ukuranTiang: '11/200' });
});

test('the pole that was recorded before at the same position doesn’t pass for the one that got lost', async () => {
  const isian = isianBaru();
  const pertama = await buka()(isian);
  const simpan = buka();
  putus('drop-before');
  await simpan(isian);
  const kedua = await simpan(isian);
  expect(semua().slice(-2)).toMatchObject([{ id: pertama }, { id: kedua }]);
});

test('nor does it after the app has ended during a save', async () => {
  const isian = isianBaru();
  const catat = jest.fn();
  const simpan = buatSimpanTiangBaru(testQueryClient, { takTerjawab: { baca: () => [isian], tulis: catat } });
  const sebelum = await buka()(isianBaru());
  await simpan(isian, UNIT);
  expect(catat).toHaveBeenCalledWith([isian, isian], expect.arrayContaining([sebelum]));

  // Made by an earlier run of the app.
  const kembar = isianBaru();
  const id = (await asetTiangTulisApi.tambah(badanTambah(kembar, UNIT)))!;
  // A reading of the pole's photo belongs to the moment, and isn't in the draft.
  const draf = {
    ...kembar,
    takTerjawab: [{ ...kembar, ocrStatus: { state: 'success', message: 'Terbaca' } as const }],
  };
  expect(await sudahTersimpan({ ...draf, buatanLain: [] })).toMatch(
    /^Tiang terakhir Anda sudah tersimpan sebagai LWK-/,
  );
  expect(await sudahTersimpan({ ...draf, buatanLain: [id] })).toBe(false);
});

test('a pole that has arrived under another category is named, and the next save makes the right one once that is deleted', async () => {
  const [simpan, isian, sebelum] = [buka(), isianBaru(), semua().length];
  putus('gone-after');
  await simpan(isian);
  const jtr = { ...isian, kategori: 'JTR' } as const;
  expect(await simpan(jtr)).toMatchObject({
    message: expect.stringMatching(/sudah tersimpan sebagai LWK-\d+, Tiang JTM/),
  });
  await asetTiangTulisApi.hapus(semua().at(-1)!.id);
  await simpan(jtr);
  expect([semua().length, semua().at(-1)?.kategori]).toEqual([sebelum + 1, 'JTR']);
});

test('a change of a pole counts when the server has made it without a word, and not when it only says that it is under maintenance', async () => {
  const id = (await buka()(isianBaru())) as string;
  const ubah = async (how: 'no-content' | typeof PERAWATAN) => {
    const kini = await asetTiangApi.detail(id);
    standIn.server.fail({ path: `/api/aset-tiang/${id}`, method: 'PATCH', how });
    return simpanPerubahan(testQueryClient, [kini], { ...isianDariTiang(kini), keterangan: 'Miring' }, () => {});
  };
  await expect(ubah(PERAWATAN)).rejects.toThrow('tidak memberi jawaban');
  expect([await ubah('no-content'), semua().at(-1)?.keterangan]).toEqual([true, 'Miring']);
});

test('a pole counts as deleted when the server has done so without a word, and not when only a proxy has answered', async () => {
  const id = (await buka()(isianBaru())) as string;
  const hapus = (how: 'no-content' | typeof KOSONG) => {
    standIn.server.fail({ path: `/api/aset-tiang/${id}`, method: 'DELETE', how });
    return asetTiangTulisApi.hapus(id);
  };
  await expect(hapus(KOSONG)).rejects.toThrow('tidak memberi jawaban');
  await hapus('no-content');
  expect(semua().map((tiang) => tiang.id)).not.toContain(id);
});

test('the phone’s copy of the network follows a pole that has moved at once, and not an hour later', async () => {
  const { id } = useAuth.getState().user!;
  await asetJtmCache.tulis(id, [testLine('sebelum')]);
  segarkanTiang(testQueryClient);
  await asetJtmCache.tulis(id, [testLine('sesudah')]);
  expect((await asetJtmCache.baca(id))?.lines).toMatchObject([{ id: 'sesudah' }]);
});
