import { onlineManager } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react-native';

import { files } from '@/platform/files';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { Providers } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { bacaSalinanJawaban, pilihJawaban, tulisSalinanJawaban, type JenisJawaban } from './salinan-jawaban';
import { useDenganSalinan } from './use-dengan-salinan';

interface Buku {
  nama: string;
  garis: number[];
}
const JENIS: JenisJawaban<Buku> = {
  keluarga: 'buku-hp',
  folder: 'buku/',
  log: { tidakTerbaca: 'buku: salinan tidak terbaca', gagalDisimpan: 'buku: salinan gagal disimpan' },
  baca(isi) {
    if (typeof (isi as Buku | null)?.nama !== 'string') throw new Error('bukan buku');
    return isi as Buku;
  },
  untukSalinan: (buku) => ({ ...buku, garis: [] }),
};
/** The query waits a second before its second try. */
const buku = (nama: string): Buku => ({ nama, garis: [1] });
const berkas = (nama: string) => `${files.documents}buku/${nama}.json`;

test.each([
  ['the server’s answer wins', { server: 's', salinan: 'c', sebelumnya: 'p', berjalan: true }, 'server'],
  ['the copy wins over the previous choice', { salinan: 'c', sebelumnya: 'p', berjalan: true }, 'salinan'],
  ['the previous choice stays while a request runs', { sebelumnya: 'p', berjalan: true }, 'sebelumnya'],
  ['and goes when nothing runs', { sebelumnya: 'p', berjalan: false }, null],
])('%s', (_name, { server, salinan, sebelumnya, berjalan }: Record<string, unknown>, asal) => {
  const pada = (data: unknown) => (data ? { data, disimpan: 1 } : null);
  const bahan = { server: pada(server), salinan: pada(salinan), sebelumnya: sebelumnya ?? null, berjalan: !!berjalan };
  expect(pilihJawaban(bahan).asal).toBe(asal);
});

describe('the file', () => {
  beforeEach(emptyPhone);

  test('belongs to one user and choice, and has the answer as it is worth keeping', async () => {
    await tulisSalinanJawaban(JENIS, 'u-7', 'daftar|TAHUN_INI', { data: buku('a'), disimpan: 5 });
    expect(JSON.parse(await files.readText(berkas('u-7-daftar_TAHUN_INI')))).toEqual({
      versi: 1,
      kunci: 'daftar|TAHUN_INI',
      disimpan: 5,
      data: { nama: 'a', garis: [] },
    });
    expect(await bacaSalinanJawaban(JENIS, 'u-7', 'daftar|TAHUN_INI')).toMatchObject({ data: { nama: 'a' } });
    // Another choice with the same file name.
    expect(await bacaSalinanJawaban(JENIS, 'u-7', 'daftar/TAHUN_INI')).toBeNull();
  });

  test('of a whole answer stays when a later one has gaps, until there is a whole one again', async () => {
    const jenis = { ...JENIS, utuh: ({ nama }: Buku) => nama.endsWith('utuh') };
    const sesudah = async (nama: string) => {
      await tulisSalinanJawaban(jenis, 'u-7', 'a', { data: buku(nama), disimpan: 5 });
      return (await bacaSalinanJawaban(jenis, 'u-7', 'a'))?.data.nama;
    };
    expect([await sesudah('bolong'), await sesudah('utuh'), await sesudah('bolong')]).toEqual([
      'bolong',
      'utuh',
      'utuh',
    ]);
    expect(await sesudah('kembali utuh')).toBe('kembali utuh');
  });

  test('of the choice that was answered longest ago goes when there are too many', async () => {
    for (const kunci of ['a', 'b', 'a', 'c']) {
      await tulisSalinanJawaban({ ...JENIS, terbanyak: 2 }, 'u1', kunci, { data: buku(kunci), disimpan: 5 });
      await new Promise((lanjut) => setTimeout(lanjut, 10));
    }
    expect((await files.list(`${files.documents}buku/`)).sort()).toEqual(['u1-a.json', 'u1-c.json']);
  });

  test.each([
    '{"versi":1,"kunci":"a","disi',
    '{"versi":2,"kunci":"a","disimpan":1,"data":{"nama":"a"}}',
    '{"versi":1,"kunci":"a","disimpan":"1","data":{"nama":"a"}}',
    '{"versi":1,"kunci":"a","disimpan":1,"data":null}',
  ])('is no copy when it holds %s', async (isi) => {
    await files.writeText(berkas('u1-a'), isi);
    expect(await bacaSalinanJawaban(JENIS, 'u1', 'a')).toBeNull();
  });
});

describe('a screen', () => {
  const jawab = jest.fn<Promise<unknown>, [string]>();
  const buka = () =>
    renderHook(
      (pilihan: string) =>
        useDenganSalinan(JENIS, {
          kunci: [pilihan],
          ambil: async () => JENIS.baca(await jawab(pilihan)),
          // "a besok" is the same choice on the next day.
          kunciSalinan: pilihan.replace(' besok', ''),
          bolehTetap: ([lama]) => lama !== 'rahasia',
        }),
      { initialProps: 'a', wrapper: Providers },
    );
  const simpan = (pilihan: string) => tulisSalinanJawaban(JENIS, 'u1', pilihan, { data: buku('lama'), disimpan: 5 });
  /** What stands in the file of that choice once all writes are done. */
  const isiSalinan = async (pilihan: string) => {
    await tulisSalinanJawaban(JENIS, 'u1', 'lain', { data: buku(''), disimpan: 0 });
    return (await bacaSalinanJawaban(JENIS, 'u1', pilihan)) ?? null;
  };

  beforeEach(async () => {
    await emptyPhone();
    signIn('u1');
    jawab.mockReset();
  });
  afterEach(() => onlineManager.setOnline(true));

  test('has the copy until the server answers, and the answer becomes the copy with the time of its arrival', async () => {
    await simpan('a');
    let sampai = (_: Buku) => {};
    jawab.mockReturnValue(new Promise((selesai) => (sampai = selesai)));
    const { result } = buka();
    expect(result.current).toMatchObject({ data: null, memuat: true });
    await waitFor(() => expect(result.current).toMatchObject({ asal: 'salinan', disimpan: 5, berjalan: true }));

    sampai(buku('baru'));
    await waitFor(() => expect(result.current).toMatchObject({ asal: 'server', data: buku('baru') }));
    const { disimpan } = result.current;
    expect(await isiSalinan('a')).toEqual({ data: { nama: 'baru', garis: [] }, disimpan });
  });

  test('offline has the copy with its age and the failure, and without a copy is no longer loading', async () => {
    await simpan('a');
    onlineManager.setOnline(false);
    const galat = new Error('tidak ada sinyal');
    jawab.mockRejectedValue(galat);
    const { result, rerender, unmount } = buka();
    await waitFor(() => expect(result.current).toMatchObject({ asal: 'salinan', berjalan: false, galat }));
    rerender('b');
    await waitFor(() => expect(result.current).toMatchObject({ data: null, memuat: false, galat }));
    unmount();
  });

  test('offline has its last answer also when midnight has changed the days that it asks for', async () => {
    jawab.mockResolvedValueOnce(buku('kemarin')).mockRejectedValue(new Error('tidak ada sinyal'));
    const { result, rerender, unmount } = buka();
    await waitFor(() => expect(result.current.asal).toBe('server'));
    onlineManager.setOnline(false);
    rerender('a besok');
    const salinan = { asal: 'salinan', data: { nama: 'kemarin' }, berjalan: false };
    await waitFor(() => expect(result.current).toMatchObject(salinan));
    unmount();
  });

  test('keeps the previous answer only where it may, never writes it under the new choice, nor an unfit answer', async () => {
    jawab.mockImplementation((pilihan) =>
      pilihan === 'b' ? Promise.resolve('<html>masuk</html>') : Promise.resolve(buku(pilihan)),
    );
    const { result, rerender } = buka();
    await waitFor(() => expect(result.current.asal).toBe('server'));
    rerender('b');
    expect(result.current).toMatchObject({ asal: 'sebelumnya', data: buku('a'), memperbarui: true });
    await waitFor(() => expect(result.current).toMatchObject({ data: null, galat: expect.any(Error) as Error }));
    expect(await isiSalinan('b')).toBeNull();

    rerender('rahasia');
    await waitFor(() => expect(result.current.data).toEqual(buku('rahasia')));
    rerender('c');
    expect(result.current.data).toBeNull();
    await act(() => isiSalinan('c'));
  });

  test('never shows one user the answer to another', async () => {
    jawab.mockResolvedValueOnce(buku('milik u1')).mockReturnValue(new Promise(() => {}));
    const { result } = buka();
    await waitFor(() => expect(result.current.asal).toBe('server'));
    act(() => {
      testQueryClient.clear();
      signIn('u2');
    });
    expect(result.current.data).toBeNull();
    act(() => signIn(null));
    expect(result.current).toMatchObject({ data: null, memuat: false, berjalan: false });
    await act(() => isiSalinan('a'));
  });

  test('offline has no figures of the unit that the user has left, and has the new unit’s once they were read', async () => {
    signIn({ ulp: 'Kota' });
    jawab.mockResolvedValueOnce(buku('Kota')).mockRejectedValue(new Error('tidak ada sinyal'));
    const pertama = buka();
    await waitFor(() => expect(pertama.result.current.asal).toBe('server'));
    await act(() => isiSalinan('a'));
    onlineManager.setOnline(false);
    act(() => signIn({ ulp: 'Pantai' }));
    await waitFor(() => expect(pertama.result.current).toMatchObject({ data: null, memuat: false }));
    pertama.unmount();

    const kedua = buka();
    await waitFor(() => expect(kedua.result.current).toMatchObject({ data: null, memuat: false }));
    await simpan('a');
    kedua.unmount();
    const ketiga = buka();
    await waitFor(() => expect(ketiga.result.current).toMatchObject({ asal: 'salinan', data: { nama: 'lama' } }));
    ketiga.unmount();
  });
});
