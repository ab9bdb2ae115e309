import { v7 as uuidv7 } from 'uuid';

import { materialDari } from '@/components/laporan/form/rincian/baris';
import { isianGarduBaru } from '@/features/gardu/form/isian';
import { ulangiMutasi } from '@/features/sync-status/perbaikan/antrean';
import { newPhoto, photosAt } from '@/shared/form/photos';
import { bacaTerbaru } from '@/shared/laporan/baca-terbaru';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { GIVEN_UP } from '@/shared/mutation-queue/row';
import { tickSekali as kirimPerubahan } from '@/shared/mutation-queue/worker/worker';
import { photoHash } from '@/shared/offline/record-photos';
import { MINUTE_MS } from '@/shared/util/durasi';
import { fotoBernama, fotoKirim, kirimSemua, setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';

import { pelapor } from '../../../../server/testing/laporan';
import { penyeimbanganGarduApi, type RekamanSeimbang } from '../data';
import { muatIsian } from '../form/dari-rekaman';
import { isianBaru, MODEL_JURUSAN, type IsianSeimbang } from '../form/isian';
import { createPenyeimbanganGarduV2 } from './buat';
import { ubahPenyeimbangan } from './ubah';

const standIn = withStandIn();

beforeEach(async () => {
  await emptyPhone();
  standIn.signIn('indra');
  setSinyal(false);
});

const SET = {
  sebelum: { r: '100', s: '50,5', t: '29.5', n: '40', ff: '400', fn: '230' },
  sesudah: { r: '60', s: '60', t: '60', n: '', ff: '380', fn: '220' },
};
const KOSONG = isianBaru(isianGarduBaru(null, { kind: 'new' }, { asetGarduId: '', workOrderId: '' }), '2026-01-05');
const MATERIAL = [{ kategori: 'Kabel', item: 'NYY', jumlah: '1,5', satuan: 'm' }, { jumlah: '3' }];
const JURUSAN = [true, false, false].map((diseimbangkan) => ({ ...MODEL_JURUSAN.baru(), ...SET, diseimbangkan }));
const asal = (id: string) => ({ id, draftId: null, progress() {} });

/** The name makes the picture. */
const foto = (...nama: string[]) =>
  Promise.all(
    nama.map(async (satu) => newPhoto({ uri: (await fotoKirim(satu)).uri, width: 4, height: 3, source: 'gallery' })),
  );

function buat(beda: Partial<IsianSeimbang>): Promise<string> {
  const gardu = { up3: 'Lawaro', ulp: 'Lawaro Kota ', kodeGardu: 'LWK0001', garduSnapshot: { id: 'g1', fasa: 3 } };
  const isian = { ...KOSONG, ...gardu, induk: SET, jurusan: JURUSAN, ...beda };
  return createPenyeimbanganGarduV2(isian, { asal: asal(uuidv7()), role: 'HAR_KONSTRUKSI', master: [] });
}

/** The report as the phone shows it. */
const baca = async (id: string) => (await bacaTerbaru(penyeimbanganGarduApi, id)).data!;

async function ubah(id: string, cara: (isian: IsianSeimbang) => Partial<IsianSeimbang>, asli?: RekamanSeimbang) {
  asli ??= await baca(id);
  const isian = { ...KOSONG, ...((await muatIsian(asli)) as Partial<IsianSeimbang>) };
  setSinyal(false);
  await ubahPenyeimbangan({ ...isian, ...cara(isian) }, { asal: asal(id), asli, master: [] });
}

async function diServer(id: string): Promise<RekamanSeimbang> {
  setSinyal(true);
  await kirimSemua();
  return penyeimbanganGarduApi.get(id);
}

/** An officer may correct a report only while it isn't with the approver. */
function tolak(id: string): void {
  standIn.server.state.laporan['penyeimbangan-gardu'].get(id)!.status = 'REJECT';
}

/** Lets the server have the report and send it back, while its photos still wait on the phone. Returns the phone's copy. */
async function ditolakSebelumFoto(id: string): Promise<RekamanSeimbang> {
  const salinan = await baca(id);
  setSinyal(true);
  await kirimPerubahan();
  tolak(id);
  return salinan;
}

const payload = (aksi: string) =>
  standIn.server.ledger.applied.filter(({ type }) => type.endsWith(aksi)).at(-1)!.payload as {
    laporan: object;
    changes: object;
    fotoRefs: object[];
  };

test('a report at the busbar arrives with its photos, and without the directions that were typed before', async () => {
  const photos = {
    s_sebelum: await foto('s'),
    r_sesudah: await foto('r'),
    [`${JURUSAN[0]!.id}|r_sebelum`]: await foto('jurusan'),
    eviden_gardu: await foto('g1', 'g2'),
    eviden_pekerjaan: await foto('p'),
  };
  const id = await buat({ photos, materials: materialDari(MATERIAL) });
  expect(await baca(id)).toMatchObject({
    laporan: { fotoRSesudahUrl: expect.stringMatching(/^file:/) as string, fotoEvidenGarduUrls: { length: 2 } },
    materials: [{ id: 'lokal-1', item: 'NYY' }],
  });

  const { laporan, materials } = await diServer(id);
  expect(laporan).toMatchObject({ status: 'PENDING', ulp: 'Lawaro Kota', sSebelum: 50.5, nSesudah: null, jurusan: [] });
  expect(laporan).toMatchObject({ fotoEvidenGarduUrls: { length: 2 }, fotoEvidenPekerjaanUrls: { length: 1 } });
  expect(materials).toMatchObject([{ item: 'NYY', jumlah: 1.5, pemilik: 'JMK' }]);
  expect(payload('create').laporan).not.toHaveProperty('mode');
  expect(payload('create').fotoRefs).toEqual([
    { group: 'phasa', phasa: 'r', when: 'sesudah', hash: /[\da-f]{64}/.exec(laporan.fotoRSesudahUrl!)![0] },
    { group: 'phasa', phasa: 's', when: 'sebelum', hash: /[\da-f]{64}/.exec(laporan.fotoSSebelumUrl!)![0] },
  ]);
});

test('a report by direction sends its totals, and previews the kVA that the server works out', async () => {
  const id = await buat({ modeUkur: 'JURUSAN', photos: { [`${JURUSAN[1]!.id}|ff_sesudah`]: await foto('ff') } });
  const pratinjau = (await baca(id)).laporan;
  expect(pratinjau.jurusan![1]!.fotoFfSesudahUrl).toMatch(/^file:/);

  const { laporan } = await diServer(id);
  expect(laporan).toMatchObject({ mode: 'JURUSAN', rSebelum: 300, sSebelum: 151.5, ffSebelum: 400, nSesudah: null });
  expect(laporan.jurusan!.map((satu) => [satu.nomor, satu.diseimbangkan, !!satu.fotoFfSesudahUrl])).toEqual([
    [1, true, false],
    [2, false, true],
    [3, false, false],
  ]);
  expect(pratinjau.kvaSebelum).toBeCloseTo(laporan.kvaSebelum!, 2);
  expect(pratinjau.kvaSesudah).toBeCloseTo(laporan.kvaSesudah!, 2);
});

describe('an edit', () => {
  test('of the note alone leaves totals that the server has worked out otherwise', async () => {
    const id = await buat({ modeUkur: 'JURUSAN' });
    await diServer(id);
    tolak(id);
    Object.assign(standIn.server.state.laporan['penyeimbangan-gardu'].get(id)!, { rSebelum: 299, nSesudah: 2 });
    await ubah(id, () => ({ keterangan: 'Dua pelanggan dipindah' }));
    expect((await diServer(id)).laporan).toMatchObject({
      keterangan: 'Dua pelanggan dipindah',
      rSebelum: 299,
      nSesudah: 2,
    });
    await ubah(id, ({ jurusan: [pertama, ...lain] }) => ({
      jurusan: [{ ...pertama!, sebelum: { ...SET.sebelum, r: '90' } }, ...lain],
    }));
    expect((await diServer(id)).laporan).toMatchObject({ rSebelum: 290, sSebelum: 151.5, nSesudah: 2 });
  });

  test('sends the materials only when they differ, and takes stored evidence out by its address', async () => {
    const id = await buat({ photos: { eviden_gardu: await foto('g1', 'g2') }, materials: materialDari(MATERIAL) });
    const [dibuang, tetap] = (await diServer(id)).laporan.fotoEvidenGarduUrls as string[];
    tolak(id);
    const [baru, r] = [await foto('g3'), await foto('r')];
    await ubah(id, (isian) => ({
      photos: { r_sebelum: r, eviden_gardu: [photosAt(isian, 'eviden_gardu')[1]!, ...baru] },
    }));
    expect((await baca(id)).laporan.fotoRSebelumUrl).toMatch(/^file:/);

    const { laporan } = await diServer(id);
    expect(laporan.fotoEvidenGarduUrls).toEqual([tetap, expect.not.stringContaining(dibuang!)]);
    expect(laporan.fotoRSebelumUrl).toMatch(/^http/);
    expect(Object.keys(payload('edit').changes).filter((nama) => !/Sebelum|Sesudah/.test(nama))).toEqual([
      'tanggal',
      'latitude',
      'longitude',
      'keterangan',
      'fotoEvidenGarduHapus',
    ]);

    await ubah(id, () => ({ materials: [] }));
    expect((await diServer(id)).materials).toEqual([]);
  });

  test.each([
    ['of the direction that it removes', { jurusan: JURUSAN.slice(1) }, 2],
    ['of all directions when it goes to the busbar', { modeUkur: 'INDUK', induk: SET }, 0],
  ] as const)('drops the queued photos %s', async (_, beda, sisa) => {
    const slot = await Promise.all(JURUSAN.map(async ({ id }) => [`${id}|r_sebelum`, await foto(id)] as const));
    const id = await buat({ modeUkur: 'JURUSAN', photos: Object.fromEntries(slot) });
    await ubah(id, () => beda, await ditolakSebelumFoto(id));

    const { laporan } = await diServer(id);
    expect(laporan.jurusan!.map(({ nomor, fotoRSebelumUrl }) => [nomor, !!fotoRSebelumUrl])).toEqual(
      Array.from({ length: sisa }, (_, ke) => [ke + 1, true]),
    );
    expect(standIn.server.ledger.received.filter(({ path }) => path === '/api/photos/upload')).toHaveLength(sisa);
  });

  test('of a report that has arrived before its photos has them all, and can take one out and add others twice', async () => {
    const { foto, namaDari } = fotoBernama();
    const id = await buat({ photos: { n_sesudah: await foto('n'), eviden_gardu: await foto('g1', 'g2') } });
    await ditolakSebelumFoto(id);
    const [g3, g4] = [await foto('g3'), await foto('g4')];
    await ubah(id, ({ photos }) => {
      expect(photos).toMatchObject({ n_sesudah: { length: 1 }, eviden_gardu: { length: 2 } });
      return { photos: { ...photos, eviden_gardu: [photos.eviden_gardu![1]!, ...g3] } };
    });
    await ubah(id, ({ photos }) => ({ photos: { ...photos, eviden_gardu: [...photos.eviden_gardu!, ...g4] } }));
    expect((await baca(id)).laporan.fotoEvidenGarduUrls).toHaveLength(3);

    await diServer(id);
    await kirimSemua();
    const laporan = standIn.server.state.laporan['penyeimbangan-gardu'].get(id)!;
    expect(namaDari(laporan.fotoEvidenGarduUrls).sort()).toEqual(['g2', 'g3', 'g4']);
    expect(namaDari([laporan.fotoNSesudahUrl])).toEqual(['n']);
  });

  test.each([
    ['still waits', false],
    ['was uploaded meanwhile', true],
  ])('takes out queued evidence that %s, but not a picture that the report has once more', async (_, terunggah) => {
    const eviden = await foto('sama', 'lain');
    const id = await buat({ photos: { eviden_gardu: [...eviden, ...(await foto('sama'))] } });
    const salinan = await ditolakSebelumFoto(id);
    if (terunggah) await kirimSemua();
    await ubah(id, (isian) => ({ photos: { eviden_gardu: photosAt(isian, 'eviden_gardu').slice(2) } }), salinan);

    const [hashSama] = Object.values(salinan.laporan.fotoEvidenAntrean as Record<string, string>);
    expect((await diServer(id)).laporan.fotoEvidenGarduUrls).toEqual([expect.stringContaining(hashSama!)]);
  });

  test('of a report that was read before its photos arrived has them without a signal, and can take one out', async () => {
    const { foto, namaDari } = fotoBernama();
    const id = await buat({ photos: { r_sebelum: await foto('r'), eviden_gardu: await foto('g1', 'g2') } });
    await ditolakSebelumFoto(id);
    await baca(id);
    await kirimSemua();
    setSinyal(false);
    await ubah(id, ({ photos }) => {
      expect(photos).toMatchObject({ r_sebelum: { length: 1 }, eviden_gardu: { length: 2 } });
      return { photos: { ...photos, eviden_gardu: photos.eviden_gardu!.slice(1) } };
    });
    await diServer(id);
    const { fotoEvidenGarduUrls } = standIn.server.state.laporan['penyeimbangan-gardu'].get(id)!;
    expect(namaDari(fotoEvidenGarduUrls)).toEqual(['g2']);
  });

  test('that was refused still takes its evidence out when it is retried after another one that took out some', async () => {
    const { foto, namaDari, namaPerHash } = fotoBernama();
    const id = await buat({ photos: { eviden_gardu: await foto('g1', 'g2', 'g3') } });
    await diServer(id);
    await kirimSemua();
    tolak(id);
    const tanpaFoto = (nama: string) => (isian: IsianSeimbang) => {
      const tetap = photosAt(isian, 'eviden_gardu').filter(({ uri }) => namaPerHash.get(photoHash(uri)!) !== nama);
      return { photos: { ...isian.photos, eviden_gardu: tetap } };
    };
    await ubah(id, (isian) => ({ ...tanpaFoto('g1')(isian), keterangan: 'petugas' }));
    const laporan = standIn.server.state.laporan['penyeimbangan-gardu'].get(id)!;
    Object.assign(laporan, { keterangan: 'rekan', updatedAt: new Date(Date.now() + 1000).toISOString() });
    await diServer(id);
    const [ditolak] = await getMutations({ status: GIVEN_UP });
    await ubah(id, tanpaFoto('g2'));
    await diServer(id);
    expect(namaDari(laporan.fotoEvidenGarduUrls)).toHaveLength(2);
    await ulangiMutasi(ditolak!.id);
    await diServer(id);
    expect([laporan.keterangan, namaDari(laporan.fotoEvidenGarduUrls)]).toEqual(['petugas', ['g3']]);
  });

  test('takes out evidence for good that had arrived only minutes before', async () => {
    const id = await buat({ photos: { eviden_gardu: await foto('g1', 'g2') } });
    const [, tetap] = (await diServer(id)).laporan.fotoEvidenGarduUrls as string[];
    tolak(id);
    await ubah(id, ({ photos }) => ({ photos: { ...photos, eviden_gardu: photos.eviden_gardu!.slice(1) } }));
    await diServer(id);
    // By now the phone looks whether its photos are still where they went.
    const kini = performance.now() + 3 * MINUTE_MS;
    const jam = jest.spyOn(performance, 'now').mockReturnValue(kini);
    await kirimSemua();
    jam.mockRestore();
    expect((await diServer(id)).laporan.fotoEvidenGarduUrls).toEqual([tetap]);
  });

  test.each([
    ['heard', 0],
    ['not heard', 1],
  ])('by a colleague takes out evidence for good of whose delivery the phone has %s', async (_, times) => {
    const { foto, namaDari } = fotoBernama();
    const id = await buat({ photos: { eviden_gardu: await foto('g1', 'g2') } });
    await ditolakSebelumFoto(id);
    standIn.server.fail({ path: '/api/photos/upload', how: 'drop-after', times });
    await kirimSemua();
    const laporan = standIn.server.state.laporan['penyeimbangan-gardu'].get(id)!;
    const [dibuang, tetap] = laporan.fotoEvidenGarduUrls as string[];
    const rekan = await pelapor(standIn.server, 'eko', 'penyeimbangan-gardu');
    await rekan.ubah(id, { fotoEvidenGarduHapus: [dibuang] });

    const [kini, jam] = [performance.now() + 30 * MINUTE_MS, Date.now() + 30 * MINUTE_MS];
    jest.spyOn(performance, 'now').mockReturnValue(kini);
    jest.spyOn(Date, 'now').mockReturnValue(jam);
    await kirimSemua();
    await kirimSemua();
    jest.restoreAllMocks();
    expect(namaDari(laporan.fotoEvidenGarduUrls)).toEqual(namaDari([tetap]));
  });

  test.each([
    ['with a signal', { sinyal: true, terbaca: true }],
    ['without a signal', { sinyal: false, terbaca: true }],
    ['before the phone has read the report again', { sinyal: false, terbaca: false }],
  ])(
    'of a report whose photo arrived without an answer has it once, %s, and can take it out',
    async (_, { sinyal, terbaca }) => {
      const id = await buat({ photos: { eviden_gardu: await foto('g1') } });
      await ditolakSebelumFoto(id);
      standIn.server.fail({ path: '/api/photos/upload', how: 'drop-after' });
      await kirimSemua();
      if (terbaca) await baca(id);
      setSinyal(sinyal);
      await ubah(id, ({ photos }) => {
        expect(photos.eviden_gardu).toHaveLength(1);
        return { photos: {} };
      });
      expect((await diServer(id)).laporan.fotoEvidenGarduUrls).toEqual([]);
    },
  );
});
