import { useAuth } from '@/shared/auth/store';
import { useDialogs } from '@/shared/ui/dialog/dialog';
import { testSegmen, testTiang } from '@/testing/jtm';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { withStandIn } from '@/testing/stand-in';

import { asetJtmApi, asetJtmTulisApi } from '../api';
import { asetJtmCache } from '../data/berkas';
import type { JtmLine } from '../rekaman';
import type { JtmTiang, TiangBingkai } from '../rekaman-segmen';
import { ringkasRiwayat } from '../rincian';
import { gabungLine, namaBentrok } from './gabung';
import { badanLine, galatLine, muatLine, nomorAwal, peringatanLine, ukurBentang, uraianBaris } from './isian';
import { jalurSampai } from './jalur-bersama';
import {
  badanEditor,
  belumDisimpan,
  buatEditor,
  yangAkanHilang,
  type BadanEditor,
  type Editor,
  type KeadaanEditor,
} from './keadaan';
import { buatTiang, hapusTiangBaru, simpanLine, tambahSegmen } from './kirim';
import { snapTerdekat } from './panel';
import { bingkaiDari, pandanganAwal, tiangLebihDekat } from './peta';
import { balik, buang, geser, ubahBaris, type Susunan } from './susunan';

const kond = (jenisKonduktor: string | null, luasPenampang: number | null = null) => ({
  jenisKonduktor,
  luasPenampang,
});
const segmenDari = (...tiang: Partial<JtmTiang>[]) =>
  testSegmen({ tiang: tiang.map((beda, ke) => testTiang(ke + 1, beda)) });
const tiangBingkai = (n: number, beda: Partial<TiangBingkai> = {}): TiangBingkai => ({
  ...testTiang(n),
  id: `t${n}`,
  saluran: [],
  ...beda,
});

function bentang(editor: Editor): string[] {
  const { tiang } = badanLine(editor.baca(), editor.baca().awal);
  return tiang.map(({ tiangId, jenisKonduktor }) => `${tiangId}:${jenisKonduktor ?? '-'}`);
}
const urutan = (editor: Editor) =>
  editor
    .baca()
    .jalur.map(({ tiangId }) => tiangId)
    .join(' ');
/** The answer of a proxy that lets nothing through. */
const KOSONG = { status: 200, body: null };
const dialog = () => useDialogs.getState().waiting.map(({ title }) => title);

beforeEach(() => useDialogs.setState({ waiting: [] }));

describe('a loaded line', () => {
  test('takes the most frequent conductor after the first pole, and of equals the first', () => {
    const { kondJenis, kondLuas, jalur } = muatLine(
      segmenDari(
        kond('MVTIC', 35),
        kond(' AAAC', 70),
        kond('MVTIC', 35),
        kond('aaac', 70),
        kond(null),
        kond('MVTIC', 35),
      ),
    );
    expect([kondJenis, kondLuas]).toEqual(['AAAC', '70']);
    const uraian = jalur.map((tiang) => uraianBaris(tiang, null));
    expect(uraian).toEqual(['—', '—', 'MVTIC 35 mm²', '—', 'konduktor dikosongkan', 'MVTIC 35 mm²']);
  });

  test('goes back with what the editor doesn’t show', () => {
    const awal = {
      ...segmenDari({ ...kond('MVTIC', 35), keterangan: 'miring' }, kond('AAAC', 70)),
      urutanAwal: 0,
      penyulangKey: 'MWR',
    };
    expect(badanLine(muatLine(awal), awal)).toMatchObject({
      penyulangKey: 'MWR',
      urutanAwal: 0,
      tiang: [{ ...kond('MVTIC', 35), keterangan: 'miring' }, kond('AAAC', 70)],
    });
  });

  test('keeps the remark of a pole that is taken out and put back', () => {
    const editor = buatEditor(segmenDari({}, {}, { keterangan: 'miring' }));
    editor.ubah((kini) => buang(kini, 't3'));
    editor.pilihTiang(tiangBingkai(3));
    expect(badanLine(editor.baca(), editor.baca().awal).tiang[2]).toMatchObject({
      tiangId: 't3',
      keterangan: 'miring',
    });
  });

  test.each([
    ['a span', segmenDari({}, kond('AAAC', 70), kond('AAAC', 70.5))],
    ['the default', segmenDari({}, kond('AAAC', 70.5))],
  ])('has an error when the cross-section of %s isn’t whole', (_, awal) => {
    expect(galatLine(muatLine(awal))).toEqual([expect.stringContaining('bilangan bulat')]);
  });

  test('measures a span over a pole without a position', () => {
    const { jalur } = muatLine(segmenDari({}, { latitude: null }, { latitude: null }, {}, {}));
    expect(ukurBentang(jalur).map((meter) => meter && Math.round(meter))).toEqual([null, null, null, 167, 56]);
    expect(peringatanLine(jalur)).toEqual([
      '1 bentang lebih dari 150 m — periksa urutannya. Tetap bisa disimpan.',
      '2 tiang tanpa koordinat — garis melompatinya.',
    ]);
  });
});

test('a line that only moves to another unit isn’t saved yet', () => {
  const editor = buatEditor(segmenDari({}, {}));
  const { penyulang, zona, segmen } = editor.baca();
  expect(belumDisimpan(editor.baca())).toBe(false);
  editor.pilihTingkat('ulpKey', 'PANTAI');
  editor.ubah({ penyulang, zona, segmen });
  expect(belumDisimpan(editor.baca())).toBe(true);
});

describe('the order of poles', () => {
  const buka = () => buatEditor(segmenDari({}, kond('B'), kond('A'), kond('A'), kond('C')));

  test.each<[string, (susunan: Susunan) => Susunan, string[]]>([
    ['reversed', balik, ['t5:-', 't4:C', 't3:A', 't2:A', 't1:B']],
    ['without its first pole', (kini) => buang(kini, 't1'), ['t2:-', 't3:A', 't4:A', 't5:C']],
    ['with its second pole moved up', (kini) => geser(kini, 't2', -1), ['t2:-', 't1:B', 't3:A', 't4:A', 't5:C']],
    [
      'with its first pole moved down and up again',
      (kini) => geser(geser(kini, 't1', 1), 't1', -1),
      ['t1:-', 't2:B', 't3:A', 't4:A', 't5:C'],
    ],
  ])('%s keeps each conductor on its span', (_, ubah, diharapkan) => {
    const editor = buka();
    editor.ubah(ubah);
    expect(bentang(editor)).toEqual(diharapkan);
    expect(editor.baca().jalur[0]?.khusus).toBeNull();
  });

  test('takes picks after the insertion point, which follows its pole', () => {
    const editor = buka();
    editor.alihSisip('t2');
    for (const n of [6, 7, 6]) editor.pilihTiang(tiangBingkai(n));
    expect([urutan(editor), editor.baca().terbuka]).toEqual(['t1 t2 t6 t7 t3 t4 t5', 't6']);

    editor.ubah(balik);
    editor.ubah((kini) => buang(kini, 't7'));
    editor.pilihTiang(tiangBingkai(8));
    expect(urutan(editor)).toBe('t5 t4 t3 t8 t6 t2 t1');
  });

  test.each([
    [{ saluran: [], urutanMaks: 5 }, 'percabangan', 1],
    [{ saluran: ['X|1|A'], urutanMaks: 5 }, null, 0],
    [{ saluran: ['X|1|A'], urutanMaks: 1 }, null, 1],
    [{ saluran: ['X|1|A'], urutanMaks: 5 }, 'rise_pole', 1],
  ] as const)('starts at %j, called %s, with the number %i', (pertama, jenisAwal, nomor) => {
    const editor = buatEditor(null);
    editor.pilihTiang(tiangBingkai(1, pertama));
    editor.ubah({ jenisAwal });
    expect(nomorAwal(editor.baca())).toBe(nomor);
  });
});

test('a searched segment is taken only inside the user’s areas', () => {
  const editor = buatEditor(null);
  editor.ubah({ daftarWilayah: ['KOTA', 'DESA'].map((ulpKey) => ({ up3Key: 'U', ulpKey, ulp: null })) });
  const nama = { up3: 'U', penyulang: 'Mawar', zona: '1' };
  editor.pilihDariCari({ ...nama, ulp: 'ULP Kota', segmen: 'A' });
  editor.pilihDariCari({ ...nama, ulp: 'Pantai', segmen: 'B' });
  expect([editor.baca().ulpKey, editor.baca().segmen, dialog()]).toEqual(['KOTA', 'A', ['Di luar wilayah Anda']]);
});

test.each([
  ['ulpKey', { penyulang: '', zona: '', segmen: '' }],
  ['penyulang', { penyulang: 'baru', zona: '', segmen: '' }],
  ['zona', { penyulang: 'Mawar', zona: 'baru', segmen: '' }],
] as const)('another choice of %s empties what lies below it', (tingkat, expected) => {
  const editor = buatEditor(null);
  editor.ubah({ ulpKey: 'KOTA', penyulang: 'Mawar', zona: '1', segmen: 'A' });
  editor.pilihTingkat(tingkat, 'baru');
  expect(editor.baca()).toMatchObject(expected);
});

test('the first view has a lone point in the middle of what the panel leaves free', () => {
  const ukuran = { width: 400, height: 800 };
  const pandangan = pandanganAwal(
    [
      [-0.5, 117],
      [NaN, 1],
    ],
    ukuran,
    400,
  );
  const { barat, timur, utara, selatan, zoom } = bingkaiDari(pandangan, ukuran);
  expect(zoom).toBe(17);
  expect((barat + timur) / 2).toBeCloseTo(117, 7);
  expect(utara - (utara - selatan) / 4).toBeCloseTo(-0.5, 7);
  expect(pandanganAwal([], ukuran, 0)).toEqual({ center: [118, -2.5], zoom: 4 });
});

test.each([
  [0.0002, undefined],
  [0.0004, 't1'],
])('a tap %f degrees from a point of the line towards the next pole picks %s', (geseran, id) => {
  const sekitar = { tiang: [tiangBingkai(0), tiangBingkai(1)], zoom: 16 };
  expect(tiangLebihDekat({ lat: -0.5, lng: 117.15 + geseran }, { lat: -0.5, lng: 117.15 }, sekitar)?.id).toBe(id);
});

test.each([
  [600, -5000, 'penuh'],
  [590, 0, 'minim'],
  [150, 0, 'sedang'],
])('a panel let go at %i with the speed %i rests at %s', (letak, laju, snap) => {
  expect(snapTerdekat(letak, laju, { penuh: 0, sedang: 300, minim: 600 })).toBe(snap);
});

describe('two people at one line', () => {
  const AWAL = segmenDari({}, kond('A'), kond('A'), kond('A'));
  type Ubahan = (editor: Editor) => void;
  const susun = (ubah: (susunan: Susunan) => Susunan) => (editor: Editor) => editor.ubah(ubah);
  const tambah =
    (...nomor: number[]) =>
    (editor: Editor) =>
      nomor.forEach((n) => editor.pilihTiang(tiangBingkai(n)));
  const sisip = (setelah: string, n: number) => (editor: Editor) => {
    editor.alihSisip(setelah);
    editor.pilihTiang(tiangBingkai(n));
  };
  const tipe = (id: string, konstruksi: string) => susun((kini) => ubahBaris(kini, id, { konstruksi }));
  const konduktor = (kondJenis: string) => (editor: Editor) => editor.ubah({ kondJenis });

  function badan(...ubahan: Ubahan[]) {
    const editor = buatEditor(AWAL);
    for (const ubah of ubahan) ubah(editor);
    return badanEditor(editor.baca());
  }
  /** Each pole with its construction and the conductor that arrives at it. */
  const tertulis = ({ tiang }: BadanEditor) =>
    tiang
      .map(({ tiangId, konstruksi, jenisKonduktor }) => `${tiangId}${konstruksi ?? ''}:${jenisKonduktor ?? '-'}`)
      .join(' ');

  test.each<[string, Ubahan, Ubahan, string, string[]?]>([
    ['one adds poles, the other changes the conductor', tambah(5, 6), konduktor('B'), 't1:- t2:B t3:B t4:B t5:A t6:A'],
    ['they correct two poles', tipe('t2', 'x'), tipe('t3', 'y'), 't1:- t2x:A t3y:A t4:A'],
    ['one turns the line around', susun(balik), sisip('t2', 5), 't4:- t3:A t5:A t2:A t1:A'],
    [
      'one moves a pole, the other takes one out and adds one',
      susun((kini) => geser(kini, 't2', 1)),
      (editor) => [susun((kini) => buang(kini, 't3')), tambah(5)].forEach((ubah) => ubah(editor)),
      't1:- t2:A t4:A t5:A',
    ],
    [
      'one changes the first two, the other the conductor',
      susun((kini) => geser(kini, 't2', -1)),
      konduktor('B'),
      't2:- t1:B t3:B t4:B',
    ],
    ['they pick the same pole', tambah(5), tambah(5), 't1:- t2:A t3:A t4:A t5:A'],
    [
      'one takes out the pole that the other corrects',
      susun((kini) => buang(kini, 't2')),
      tipe('t2', 'x'),
      't1:- t3:A t4:A',
    ],
    ['they correct one pole', tipe('t2', 'x'), tipe('t2', 'y'), 't1:- t2x:A t3:A t4:A', ['tiang T2']],
    [
      'they put new poles in one place',
      sisip('t2', 5),
      sisip('t2', 6),
      't1:- t2:A t6:A t5:A t3:A t4:A',
      ['tiang baru di sebelah tiang T2'],
    ],
    [
      'they move poles',
      susun((kini) => geser(kini, 't2', 1)),
      susun((kini) => geser(kini, 't3', 1)),
      't1:- t3:A t2:A t4:A',
      ['urutan tiang'],
    ],
  ])('%s', (_, saya, rekan, jalur, bentrok = []) => {
    const versi = { seen: badan(), mine: badan(saya), theirs: badan(rekan) };
    const hasil = gabungLine(versi, null);
    expect([tertulis(hasil.badan), namaBentrok(hasil.bentrok, buatEditor(AWAL).baca().jalur)]).toEqual([
      jalur,
      bentrok,
    ]);
    // The next press saves, whatever clashed.
    expect(gabungLine(versi, hasil.diberitahu)).toMatchObject({ badan: hasil.badan, bentrok: [] });
  });

  test('who got no answer can go on moving poles of a line that a colleague has turned around since', () => {
    const pindah = susun((kini) => geser(kini, 't2', 1));
    const [seen, sent, theirs] = [badan(), badan(pindah), badan(pindah, susun(balik))];
    const tiang = jalurSampai({ seen: seen.tiang, sent: sent.tiang, theirs: theirs.tiang });
    const mine = badan(
      pindah,
      susun((kini) => geser(kini, 't4', -1)),
    );
    const { badan: hasil, bentrok } = gabungLine({ seen: { ...seen, tiang }, mine, theirs }, null);
    expect([tertulis(hasil), bentrok]).toEqual(['t2:- t4:A t3:A t1:A', []]);
  });

  test('the number of the first pole comes from whoever has put that pole there', () => {
    const cabang = badan((editor) => {
      editor.pilihTiang(tiangBingkai(5, { saluran: ['X|1|A'] }));
      editor.ubah(balik);
      editor.ubah({ jenisAwal: 'percabangan' });
    });
    const [seen, lain] = [badan(), badan(susun(balik), tipe('t2', 'x'))];
    for (const versi of [
      { mine: cabang, theirs: lain },
      { mine: lain, theirs: cabang },
    ]) {
      const { badan: hasil } = gabungLine({ seen, ...versi }, null);
      expect([tertulis(hasil), hasil.urutanAwal]).toEqual(['t5:- t4:A t3:A t2x:A t1:A', 0]);
    }
  });
});

describe('against the server', () => {
  const standIn = withStandIn({ data: 'demo' });
  const KUNCI = { penyulangKey: 'ANGGREK', zona: 'Zona 1', segmen: 'Sekolah Kenari' };

  async function buka(): Promise<Editor> {
    await emptyPhone();
    standIn.signIn('eko');
    const editor = buatEditor(await asetJtmApi.segmen(KUNCI));
    editor.ubah({ daftarWilayah: await asetJtmTulisApi.wilayahTulis() });
    return editor;
  }

  async function taruhTiang(editor: Editor): Promise<string> {
    editor.ubah({ calon: { lat: -0.87, lng: 122.79 } });
    await buatTiang(editor, testQueryClient);
    return editor.baca().jalur.at(-1)!.tiangId;
  }

  test('a line that is opened and saved stays the same', async () => {
    const editor = await buka();
    const { tiang } = editor.baca().awal!;
    const kunciTiang = ['aset-tiang', 'detail', 't1'];
    const kunciDetail = ['aset-jtm', 'segmen', 'ANGGREK|Zona 1|Sekolah Kenari'];
    for (const kunci of [kunciTiang, kunciDetail]) testQueryClient.setQueryData(kunci, {});
    const id = await simpanLine(editor, testQueryClient);
    expect(testQueryClient.getQueryData(kunciDetail)).toBeUndefined();
    expect(testQueryClient.getQueryState(kunciTiang)?.isInvalidated).toBe(true);
    expect((await asetJtmApi.segmen(KUNCI))?.tiang).toEqual(tiang);
    expect(ringkasRiwayat((await asetJtmApi.riwayat(id!))[0]!).judul).toBe('Disimpan tanpa perubahan');
  });

  test('the phone’s copy of the network follows a saved line at once, and not an hour later', async () => {
    const editor = await buka();
    const { id } = useAuth.getState().user!;
    const [ditanya, sebelum] = [Date.now(), await asetJtmApi.lines()];
    await asetJtmCache.tulis(id, sebelum);
    editor.ubah({ segmen: 'UJUNG' });
    await simpanLine(editor, testQueryClient);
    // A long list that was asked for after the save before this one.
    await asetJtmCache.tulis(id, sebelum, ditanya);
    await asetJtmCache.tulis(id, await asetJtmApi.lines());
    expect((await asetJtmCache.baca(id))?.lines.map(({ segmen }) => segmen)).toContain('UJUNG');
  });

  test('the lists on the screen have the saved line as the server will list it, also when the signal then goes', async () => {
    const editor = await buka();
    const kunci = ['aset-jtm', 'lines', 'server', useAuth.getState().user!.id];
    testQueryClient.setQueryData(kunci, { lines: await asetJtmApi.lines(), disimpan: 1 });
    editor.ubah({ segmen: 'UJUNG' });
    await taruhTiang(editor);
    await simpanLine(editor, testQueryClient);

    // Distances along the feeder are left to the server, and it measures a little differently.
    const ringkas = (lines: readonly JtmLine[] = []) =>
      lines
        .map(({ dariPangkalMeter: _, sampaiPangkalMeter: __, panjangMeter, ...line }) => ({
          ...line,
          panjang: Math.round(panjangMeter / 100),
        }))
        .sort((a, b) => a.id.localeCompare(b.id));
    const termuat = testQueryClient.getQueryData<{ lines: JtmLine[] }>(kunci);
    expect(ringkas(termuat?.lines)).toEqual(ringkas(await asetJtmApi.lines()));
  });

  test('a renamed line is still one line, and what was changed during its save waits for the next', async () => {
    const editor = await buka();
    const sebelum = (await asetJtmApi.lines()).length;
    editor.ubah({ segmenBaru: 'ujung' });
    await tambahSegmen(editor, testQueryClient);

    const simpan = [simpanLine(editor, testQueryClient), simpanLine(editor, testQueryClient)];
    editor.ubah({ statusOperasi: 'TIDAK OPERASI' });
    expect(await Promise.all(simpan)).toEqual(['ANGGREK|Zona 1|UJUNG', undefined]);
    expect(belumDisimpan(editor.baca())).toBe(true);

    await simpanLine(editor, testQueryClient);
    const lines = await asetJtmApi.lines();
    expect([lines.length, lines.find(({ segmen }) => segmen === 'UJUNG')?.statusOperasi]).toEqual([
      sebelum,
      'TIDAK OPERASI',
    ]);
  });

  test.each([
    ['renamed', 'gone-after', 0],
    ['new', 'gone-after', 1],
    ['new', 'drop-before', 1],
    ['renamed', KOSONG, 0],
    ['new', KOSONG, 1],
  ] as const)('a %s line whose save met %j is stored once by the next try', async (jenis, how, tambahan) => {
    const editor = await buka();
    const { jaringan } = standIn.server.state;
    const sebelum = jaringan.saluran.length;
    editor.ubah({ segmen: 'UJUNG', ...(jenis === 'new' && { awal: null, tersimpan: { kunci: null, sidik: '' } }) });
    standIn.server.fail({ path: '/api/aset-jaringan/jtm/segmen', method: 'PUT', how });
    expect(await simpanLine(editor, testQueryClient)).toBeUndefined();

    editor.ubah({ segmen: 'PASAR' });
    expect(await simpanLine(editor, testQueryClient)).toBe('ANGGREK|Zona 1|PASAR');
    expect(jaringan.saluran).toHaveLength(sebelum + tambahan);
  });

  test.each(['renamed', 'new'] as const)(
    'a %s line whose answer was lost, and to which a colleague has added a pole since, is saved by the next press',
    async (jenis) => {
      const editor = await buka();
      editor.ubah({ segmen: 'UJUNG', ...(jenis === 'new' && { awal: null, tersimpan: { kunci: null, sidik: '' } }) });
      standIn.server.fail({ path: '/api/aset-jaringan/jtm/segmen', method: 'PUT', how: 'gone-after' });
      await simpanLine(editor, testQueryClient);

      const rekan = buatEditor(await asetJtmApi.segmen({ ...KUNCI, segmen: 'UJUNG' }));
      rekan.ubah({ daftarWilayah: editor.baca().daftarWilayah });
      const tiang = await taruhTiang(rekan);
      await simpanLine(rekan, testQueryClient);

      editor.ubah({ statusOperasi: 'TIDAK OPERASI' });
      expect(await simpanLine(editor, testQueryClient)).toBe('ANGGREK|Zona 1|UJUNG');
      const line = await asetJtmApi.segmen({ ...KUNCI, segmen: 'UJUNG' });
      expect([line!.statusOperasi, line!.tiang.at(-1)!.tiangId]).toEqual(['TIDAK OPERASI', tiang]);
    },
  );

  test('who adds a pole and who changes the status of one line keep each other’s change, whoever saves last', async () => {
    const saya = await buka();
    const rekan = buatEditor(saya.baca().awal);
    rekan.ubah({ daftarWilayah: saya.baca().daftarWilayah });
    const tiang = await taruhTiang(rekan);
    await simpanLine(rekan, testQueryClient);
    saya.ubah({ statusOperasi: 'TIDAK OPERASI' });
    await simpanLine(saya, testQueryClient);
    // The next save of an editor that doesn't show the colleague's change leaves that alone too.
    saya.ubah({ jenisJalur: 'PERCABANGAN' });
    await simpanLine(saya, testQueryClient);
    await simpanLine(rekan, testQueryClient);
    const line = await asetJtmApi.segmen(KUNCI);
    expect(line).toMatchObject({ statusOperasi: 'TIDAK OPERASI', jenisJalur: 'PERCABANGAN' });
    expect([line!.tiang.at(-1)!.tiangId, dialog()]).toEqual([tiang, []]);
  });

  /** Two people at the line whose second pole the colleague has just changed, with its status and a new pole. */
  async function bukaBerdua() {
    const saya = await buka();
    const rekan = buatEditor(saya.baca().awal);
    const { tiangId, nomorTiang } = saya.baca().jalur[1]!;
    const konstruksi = (editor: Editor, tipe: string) =>
      editor.ubah((kini) => ubahBaris(kini, tiangId, { konstruksi: tipe }));
    rekan.ubah({ daftarWilayah: saya.baca().daftarWilayah, statusOperasi: 'TIDAK OPERASI' });
    konstruksi(rekan, 'TM-5');
    const tiang = await taruhTiang(rekan);
    await simpanLine(rekan, testQueryClient);
    const diServer = async () => {
      const line = await asetJtmApi.segmen(KUNCI);
      return [line!.tiang[1]!.konstruksi, line!.statusOperasi, line!.tiang.at(-1)!.tiangId];
    };
    return { saya, tiang, nomorTiang, diServer, ubah: (tipe: string) => konstruksi(saya, tipe) };
  }

  test('who changes the same pole as somebody else is told which, and his second press saves only that', async () => {
    const { saya, tiang, nomorTiang, diServer, ubah } = await bukaBerdua();
    ubah('TM-10');
    expect(await simpanLine(saya, testQueryClient)).toBeUndefined();
    expect(useDialogs.getState().waiting[0]?.message).toBe(
      `Orang lain baru saja mengubah isian yang sama: tiang ${nomorTiang}. Simpan sekali lagi bila perubahan Anda yang benar.`,
    );
    await simpanLine(saya, testQueryClient);
    expect(await diServer()).toEqual(['TM-10', 'TIDAK OPERASI', tiang]);
  });

  test.each([
    ['such a message', false],
    ['such a message and a save without an answer', true],
  ])('who puts the pole back as it was after %s leaves the other’s change', async (_, tanpaJawaban) => {
    const { saya, tiang, diServer, ubah } = await bukaBerdua();
    const semula = saya.baca().jalur[1]!.konstruksi;
    ubah('TM-10');
    expect(await simpanLine(saya, testQueryClient)).toBeUndefined();
    if (tanpaJawaban) {
      standIn.server.fail({ path: '/api/aset-jaringan/jtm/segmen', method: 'PUT', how: 'gone-after' });
      await simpanLine(saya, testQueryClient);
    }
    ubah(semula);
    for (const jenisJalur of ['PERCABANGAN', 'MAINLINE'] as const) {
      saya.ubah({ jenisJalur });
      await simpanLine(saya, testQueryClient);
      expect(await diServer()).toEqual(['TM-5', 'TIDAK OPERASI', tiang]);
    }
  });

  test.each(['no-content', 'drop-after'] as const)('a line whose save met %s counts as saved', async (how) => {
    const editor = await buka();
    const simpan = (isi: Partial<KeadaanEditor>) => {
      editor.ubah(isi);
      standIn.server.fail({ path: '/api/aset-jaringan/jtm/segmen', method: 'PUT', how });
      return simpanLine(editor, testQueryClient);
    };
    expect(await simpan({ statusOperasi: 'TIDAK OPERASI' })).toBe('ANGGREK|Zona 1|Sekolah Kenari');
    expect(await simpan({ segmen: 'UJUNG' })).toBe('ANGGREK|Zona 1|UJUNG');
    expect(dialog()).toEqual([]);
  });

  test.each(['gone-after', 'drop-before', KOSONG] as const)(
    'changes whose save met %j can be taken back, also when a colleague has changed another pole since',
    async (how) => {
      const editor = await buka();
      const { jalur, statusOperasi, daftarWilayah } = editor.baca();
      const [pertama, kedua, ketiga] = jalur.map(({ tiangId }) => tiangId) as [string, string, string];
      editor.ubah({ statusOperasi: 'TIDAK OPERASI' });
      editor.ubah((kini) => balik(buang(ubahBaris(kini, kedua, { konstruksi: 'TM-10' }), pertama)));
      standIn.server.fail({ path: '/api/aset-jaringan/jtm/segmen', method: 'PUT', how });
      await simpanLine(editor, testQueryClient);

      const rekan = buatEditor(await asetJtmApi.segmen(KUNCI));
      rekan.ubah({ daftarWilayah });
      rekan.ubah((kini) => ubahBaris(kini, ketiga, { konstruksi: 'TM-5' }));
      await simpanLine(rekan, testQueryClient);

      editor.ubah({ jalur, statusOperasi });
      await simpanLine(editor, testQueryClient);
      const line = await asetJtmApi.segmen(KUNCI);
      const konstruksi = jalur.map((tiang) => (tiang.tiangId === ketiga ? 'TM-5' : tiang.konstruksi));
      expect([line?.statusOperasi, line?.tiang.map((tiang) => tiang.konstruksi ?? '')]).toEqual([
        'OPERASI',
        konstruksi,
      ]);
    },
  );

  test.each([
    ['drop-after', []],
    ['no-content', []],
    ['gone-after', ['Tiang gagal dibuat']],
  ] as const)(
    'a pole whose creation met a %s is made once and taken into the line, at the latest by the next try',
    async (how, gagal) => {
      const editor = await buka();
      const { tiang } = standIn.server.state.jaringan;
      const sebelum = tiang.size;
      standIn.server.fail({ path: '/api/aset-jaringan/jtm/tiang', how });
      await taruhTiang(editor);
      expect(dialog()).toEqual(gagal);
      const pastiGagal = useDialogs
        .getState()
        .waiting.filter(({ message }) => !message?.includes('mungkin sudah tersimpan'));
      expect(pastiGagal).toEqual([]);
      if (gagal.length > 0) await buatTiang(editor, testQueryClient);
      expect([tiang.size, editor.baca().dibuat.length, editor.baca().jalur.at(-1)?.baru]).toEqual([
        sebelum + 1,
        1,
        true,
      ]);
    },
  );

  test('a new pole that a colleague has taken into his line before the lost answer was made up for isn’t made again', async () => {
    const editor = await buka();
    const { jaringan } = standIn.server.state;
    standIn.server.fail({ path: '/api/aset-jaringan/jtm/tiang', how: 'gone-after' });
    await taruhTiang(editor);
    const [tiang, sebelum] = [[...jaringan.tiang.values()].at(-1)!, jaringan.tiang.size];
    const rekan = buatEditor(await asetJtmApi.segmen({ ...KUNCI, segmen: 'Jl. Merdeka' }));
    rekan.ubah({ daftarWilayah: editor.baca().daftarWilayah });
    rekan.pilihTiang({ ...tiangBingkai(1), id: tiang.id });
    await simpanLine(rekan, testQueryClient);

    await buatTiang(editor, testQueryClient);
    expect([jaringan.tiang.size, editor.baca().jalur.at(-1)?.tiangId]).toEqual([sebelum, tiang.id]);
  });

  test('what was corrected in a new pole after a lost answer is stored too', async () => {
    const editor = await buka();
    editor.ubah(({ tiangBaru }) => ({ tiangBaru: { ...tiangBaru, ukuran: '9/200' } }));
    standIn.server.fail({ path: '/api/aset-jaringan/jtm/tiang', how: 'gone-after' });
    await taruhTiang(editor);
    editor.ubah(({ tiangBaru }) => ({ tiangBaru: { ...tiangBaru, ukuran: '11/200', nomor: '90007' } }));
    await buatTiang(editor, testQueryClient);
    const isi = { ukuranTiang: '11/200', nomorTiang: '90007' };
    expect([...standIn.server.state.jaringan.tiang.values()].at(-1)).toMatchObject(isi);
    expect(editor.baca().dibuat).toMatchObject([isi]);
  });

  test.each([true, false])(
    'the next pole after one whose answer was lost doesn’t move that, which is taken in as if it had come (into the line: %s)',
    async (masukkan) => {
      const editor = await buka();
      const { tiang } = standIn.server.state.jaringan;
      const [sebelum, line] = [tiang.size, urutan(editor)];
      editor.ubah(({ tiangBaru }) => ({ tiangBaru: { ...tiangBaru, masukkan, nomor: '90011' } }));
      standIn.server.fail({ path: '/api/aset-jaringan/jtm/tiang', how: 'gone-after' });
      await taruhTiang(editor);
      const [id] = [...tiang.keys()].slice(-1);
      useDialogs.setState({ waiting: [] });

      const calon = { lat: -0.871, lng: 122.79 };
      editor.taruhCalon(calon);
      editor.ubah({ calon });
      await buatTiang(editor, testQueryClient);
      expect(useDialogs.getState().waiting).toMatchObject([
        { message: expect.stringMatching(/^Tiang sebelumnya sudah tersimpan sebagai LWK-/) },
      ]);
      expect([tiang.size, tiang.get(id!)?.latitude]).toEqual([sebelum + 1, -0.87]);
      expect(editor.baca()).toMatchObject({ dibuat: [{ id }], calon, tiangBaru: { nomor: '' } });
      expect(urutan(editor)).toBe(masukkan ? `${line} ${id}` : line);

      await buatTiang(editor, testQueryClient);
      expect([...tiang.values()].slice(sebelum)).toMatchObject([{ latitude: -0.87 }, { latitude: -0.871 }]);
      expect(editor.baca()).toMatchObject({ dibuat: [{ id }, { latitude: -0.871 }], calon: null });
    },
  );

  test('a line that a colleague renames meanwhile is saved under its new name', async () => {
    const saya = await buka();
    const rekan = buatEditor(saya.baca().awal);
    rekan.ubah({ daftarWilayah: saya.baca().daftarWilayah, segmen: 'UJUNG' });
    await simpanLine(rekan, testQueryClient);
    const sebelum = (await asetJtmApi.lines()).length;
    saya.ubah({ statusOperasi: 'TIDAK OPERASI' });
    expect([await simpanLine(saya, testQueryClient), dialog()]).toEqual(['ANGGREK|Zona 1|UJUNG', []]);
    saya.ubah({ jenisJalur: 'PERCABANGAN' });
    await simpanLine(saya, testQueryClient);
    const isi = { statusOperasi: 'TIDAK OPERASI', jenisJalur: 'PERCABANGAN' };
    expect(await asetJtmApi.segmen({ ...KUNCI, segmen: 'UJUNG' })).toMatchObject(isi);
    expect(await asetJtmApi.lines()).toHaveLength(sebelum);
  });

  test('a new line whose answer was lost, and that a colleague has renamed since, isn’t made again', async () => {
    const editor = await buka();
    const { jaringan } = standIn.server.state;
    editor.ubah({ segmen: 'UJUNG', awal: null, tersimpan: { kunci: null, sidik: '' }, jalur: [] });
    for (const lat of [-0.871, -0.872, -0.873]) {
      editor.ubah({ calon: { lat, lng: 122.79 } });
      await buatTiang(editor, testQueryClient);
    }
    standIn.server.fail({ path: '/api/aset-jaringan/jtm/segmen', method: 'PUT', how: 'gone-after' });
    await simpanLine(editor, testQueryClient);
    const jumlah = jaringan.saluran.length;

    const rekan = buatEditor(await asetJtmApi.segmen({ ...KUNCI, segmen: 'UJUNG' }));
    rekan.ubah({ daftarWilayah: editor.baca().daftarWilayah, segmen: 'PASAR' });
    await simpanLine(rekan, testQueryClient);
    editor.ubah({ statusOperasi: 'TIDAK OPERASI' });
    expect(await simpanLine(editor, testQueryClient)).toBe('ANGGREK|Zona 1|PASAR');
    expect([jaringan.saluran.length, jaringan.saluran.at(-1)?.statusOperasi]).toEqual([jumlah, 'TIDAK OPERASI']);
  });

  test('a pole of the unsaved line that a colleague has deleted is named, and without it the line is saved', async () => {
    const editor = await buka();
    const id = await taruhTiang(editor);
    await taruhTiang(editor);
    const { nomorTiang } = editor.baca().dibuat[0]!;
    await asetJtmTulisApi.hapusTiang(id);
    expect(await simpanLine(editor, testQueryClient)).toBeUndefined();
    expect(useDialogs.getState().waiting[0]?.message).toMatch(new RegExp(`^Tiang ${nomorTiang} sudah dihapus`));
    editor.ubah((kini) => buang(kini, id));
    expect(await simpanLine(editor, testQueryClient)).toBe('ANGGREK|Zona 1|Sekolah Kenari');
  });

  test('a pole that a colleague has taken out of the line and deleted isn’t blamed for a refusal', async () => {
    const editor = await buka();
    const rekan = buatEditor(editor.baca().awal);
    const { tiangId } = editor.baca().jalur.find(({ saluranLain }, ke) => ke > 0 && saluranLain.length === 0)!;
    rekan.ubah({ daftarWilayah: editor.baca().daftarWilayah });
    rekan.ubah((kini) => buang(kini, tiangId));
    await simpanLine(rekan, testQueryClient);
    await asetJtmTulisApi.hapusTiang(tiangId);
    editor.ubah({ segmen: 'Jl. Merdeka' });
    await simpanLine(editor, testQueryClient);
    expect(useDialogs.getState().waiting[0]?.message).toBe('Segmen ini sudah punya line JTM');
  });

  test.each([
    ['pole', { calon: { lat: -0.87, lng: 122.79 } }, { calon: null }],
    ['segment', { segmenBaru: 'ujung' }, { segmenBaru: null }],
  ])('neither a save nor a way out takes a new %s along that is still being filled in', async (_, mengisi, batal) => {
    const editor = await buka();
    editor.ubah({ ...mengisi, snap: 'minim' });
    expect([await simpanLine(editor, testQueryClient), dialog()]).toEqual([undefined, ['Line JTM belum lengkap']]);
    expect(editor.baca().snap).not.toBe('minim');
    // The line itself is as it was stored, and its user is told nothing else.
    expect(yangAkanHilang(editor.baca())).toBe('tiang atau segmen yang sedang diisi');
    editor.ubah(batal);
    expect(yangAkanHilang(editor.baca())).toBeNull();
    expect(await simpanLine(editor, testQueryClient)).toBeDefined();
  });

  test('a new master segment whose answer was lost is added once', async () => {
    const editor = await buka();
    const tambah = jest.spyOn(asetJtmTulisApi, 'tambahSegmenMaster');
    editor.ubah({ segmenBaru: 'ujung' });
    standIn.server.fail({ path: '/api/master-penyulang', method: 'POST', how: 'gone-after' });
    await tambahSegmen(editor, testQueryClient);
    await tambahSegmen(editor, testQueryClient);
    expect([tambah.mock.calls.length, editor.baca().segmen, editor.baca().segmenBaru]).toEqual([1, 'UJUNG', null]);
  });

  test('a colleague’s new line doesn’t pass for one’s own of the same name, whose save got lost', async () => {
    const saya = await buka();
    const baru = { segmen: 'UJUNG', awal: null, tersimpan: { kunci: null, sidik: '' } };
    saya.ubah(baru);
    standIn.server.fail({ path: '/api/aset-jaringan/jtm/segmen', method: 'PUT', how: 'drop-before' });
    await simpanLine(saya, testQueryClient);

    const rekan = buatEditor(saya.baca().awal);
    const { jalur, daftarWilayah, ulpKey, penyulang, zona } = saya.baca();
    rekan.ubah({ ...baru, jalur: jalur.slice(1), daftarWilayah, ulpKey, penyulang, zona });
    standIn.signIn('adi');
    await simpanLine(rekan, testQueryClient);
    standIn.signIn('eko');
    useDialogs.setState({ waiting: [] });
    expect(await simpanLine(saya, testQueryClient)).toBeUndefined();
    expect([dialog(), belumDisimpan(saya.baca())]).toEqual([['Line JTM gagal disimpan'], true]);
  });

  test("a gateway's 404 does not count as a deleted pole", async () => {
    const editor = await buka();
    const id = await taruhTiang(editor);
    standIn.server.fail({
      path: `/api/aset-jaringan/jtm/tiang/${id}`,
      how: { status: 404, body: '<h1>Not Found</h1>' },
    });
    await hapusTiangBaru(editor, testQueryClient, id);
    expect([dialog(), urutan(editor).includes(id)]).toEqual([['Tiang gagal dihapus'], true]);
  });

  test('a new pole can be deleted until a saved line uses it, and a failed save loses nothing', async () => {
    const editor = await buka();
    const { tiang } = standIn.server.state.jaringan;
    const salah = await taruhTiang(editor);
    standIn.server.fail({ path: `/api/aset-jaringan/jtm/tiang/${salah}`, how: 'gone-after' });
    await hapusTiangBaru(editor, testQueryClient, salah);
    expect([dialog(), urutan(editor).includes(salah)]).toEqual([['Tiang gagal dihapus'], true]);
    await hapusTiangBaru(editor, testQueryClient, salah);
    expect([tiang.has(salah), urutan(editor).includes(salah)]).toEqual([false, false]);
    useDialogs.setState({ waiting: [] });

    const benar = await taruhTiang(editor);
    standIn.server.fail({ path: '/api/aset-jaringan/jtm/segmen', method: 'PUT', how: 'drop-before' });
    await simpanLine(editor, testQueryClient);
    expect([dialog(), editor.baca().jalur.at(-1)?.baru]).toEqual([['Line JTM gagal disimpan'], true]);

    await simpanLine(editor, testQueryClient);
    await hapusTiangBaru(editor, testQueryClient, benar);
    expect([dialog().length, editor.baca().jalur.at(-1)?.baru, tiang.has(benar)]).toEqual([1, false, true]);
  });
});
