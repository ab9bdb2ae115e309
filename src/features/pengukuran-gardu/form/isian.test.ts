/*
 * Checks the values of the measurement form through their whole life: begun from a link or a work
 * order, checked before sending, changed, kept as a draft, and filled from a stored report. Two
 * complete measurements, one at the busbar and one by direction, serve as the base, and a case
 * spreads its differences over one of them. Photos hang on places named after the direction's id
 * and the phase, so the tests on removal, drafts and edits also prove that photos stay with their
 * direction.
 */
import { fotoDitunggu } from '@/components/laporan/form/periksa';
import { isianGarduBaru } from '@/features/gardu/form/isian';
import { normalisasiWorkOrder } from '@/features/work-order/rekaman';
import { tautanAwalDariParam } from '@/features/work-order/tautan';
import { startOf } from '@/shared/form/edit-start';
import type { EditMode } from '@/shared/form/opening';
import { allPhotos, newPhoto, photosAt, type Photos } from '@/shared/form/photos';
import type { FotoAntrean } from '@/shared/foto-queue/queue/hitung';
import type { PengukuranGardu } from '@/shared/schemas/pengukuran-gardu';
import type { PlainObject } from '@/shared/util/json';

import { FASE_KEYS, nilaiKosong, type NilaiSisi } from '../aturan/fase';
import { isianDariLaporan } from './dari-rekaman';
import { DRAF_UKUR } from './draf';
import {
  adaIsian,
  bacaMulaiUkur,
  FOTO_UKUR,
  isianBaru,
  lanjutkanDariWo,
  MODEL_JURUSAN,
  periksaUkur,
  tempatFotoUkur,
  susunJurusanPayload,
  ukuranTampil,
  type IsianUkur,
} from './isian';
import { EDIT_JURUSAN, hapusJurusan, jurusanTerisi, tempatFoto } from './jurusan';
import { slotTampil } from './slot-foto';

/**
 * Readings are texts as typed, with a decimal comma; '12,5' becomes 12.5 only when it is checked
 * or sent.
 */
const NILAI: NilaiSisi = { r: '10', s: '12,5', t: '11', n: '2', ff: '400', fn: '230' };

/**
 * A null id means the busbar, whose places are the bare phases, such as 'r'; those of direction b
 * read 'b|r'.
 */
function foto(jurusanId: string | null, fase: readonly string[] = FASE_KEYS): Photos {
  const tempat = fase.map((satu) => tempatFoto(jurusanId, satu));
  return Object.fromEntries(
    tempat.map((satu) => [satu, [newPhoto({ uri: `file:///${satu}.jpg`, width: 3, height: 4, source: 'gallery' })]]),
  );
}

/**
 * Takes the same path as a real start, from the link's parameters to the values. Without
 * parameters it gives an empty form in busbar mode with no time chosen.
 */
function baru(params = {}): IsianUkur {
  const mulai = bacaMulaiUkur(params);
  return isianBaru(isianGarduBaru({ up3: 'Lawaro', ulp: 'Kota' }, { kind: 'new' }, mulai), '2026-01-05', mulai);
}

/**
 * Passes every rule as it stands, so a message in a case below comes from that case's own changes.
 */
const INDUK: IsianUkur = {
  ...baru({ waktu: 'Malam' }),
  asetGarduId: 'g1',
  kodeGardu: 'LWK1',
  garduSnapshot: { id: 'g1', fasa: 3 },
  nilai: NILAI,
  photos: foto(null),
};
/**
 * The neutral current is left empty because a direction may lack it, though the busbar may not.
 * There are 20 photos: two left over from the busbar and six for each of the three directions.
 */
const JURUSAN: IsianUkur = {
  ...INDUK,
  modeUkur: 'JURUSAN',
  jurusan: ['a', 'b', 'c'].map((id) => ({ id, nilai: { ...NILAI, n: '' } })),
  photos: { ...foto(null, ['r', 's']), ...foto('a'), ...foto('b'), ...foto('c') },
};

const nilai = (beda: Partial<NilaiSisi>) => ({ nilai: { ...NILAI, ...beda } });
/**
 * A single phase needs photos of R, N and FN only.
 */
const satuFasa = { garduSnapshot: { fasa: 1 }, photos: foto(null, ['r', 'n', 'fn']) };

// Some cases break two rules at once, which fixes the order of the checks: substation before time,
// readings before photos, and phase S before T. A changed `photos` or `nilai` replaces the whole
// base value. Two phases are checked like three, so T stays required, while a single phase ignores
// even an unreadable S.
test.each<[Partial<IsianUkur>, string | null]>([
  [{}, null],
  [{ asetGarduId: null, waktu: null }, 'Aset Gardu wajib dipilih'],
  [{ workOrder: tautanAwalDariParam('w1', 'g2'), kodeGardu: '' }, 'Gardu harus sama dengan gardu Work Order (-)'],
  [{ ulp: ' ', waktu: null }, 'ULP wajib diisi'],
  [{ waktu: null, nilai: nilaiKosong }, 'Waktu pengukuran wajib dipilih (Siang/Malam)'],
  [nilai({ s: '-1', t: '' }), 'Arus Fasa S tidak boleh negatif'],
  [nilai({ n: '' }), 'Arus Netral (N) wajib diisi'],
  [nilai({ ff: '' }), 'Tegangan Fasa-Fasa (FF) wajib diisi'],
  [{ ...nilai({ fn: '90' }), photos: {} }, 'Tegangan FN harus antara 100–288 V (input: 90 V)'],
  [{ photos: foto(null, ['r', 's', 't', 'n']) }, 'Foto FF wajib diisi'],
  [{ ...satuFasa, ...nilai({ s: '', t: '', ff: '' }) }, null],
  [{ ...satuFasa, ...nilai({ s: 'x', ff: '455,5' }) }, null],
  [nilai({ ff: '455,5' }), 'Tegangan FF harus antara 300–450 V (input: 455.5 V)'],
  [nilai({ r: '1.234,5' }), 'Arus Fasa R harus angka'],
  [{ garduSnapshot: { fasa: 2 }, ...nilai({ t: '' }) }, 'Arus Fasa T wajib diisi'],
  [{ ...JURUSAN, nilai: nilaiKosong }, null],
  [{ ...JURUSAN, photos: { ...foto(null), ...foto('a') } }, 'Jurusan 2: foto Fasa R wajib diisi'],
])('a measurement is checked rule by rule (case %#)', (beda, pesan) => {
  expect(periksaUkur({ ...INDUK, ...beda })).toBe(pesan);
});

const TANPA_R = { photos: foto(null, ['s', 't', 'n', 'ff', 'fn']) };

// The third column is the report as it was opened, the fourth what is changed afterwards. Only a
// plain edit excuses photos that were lacking at the start, and only at the places the form showed
// then. A new direction or another mode brings new places, where photos are required.
test.each<[string, EditMode, Partial<IsianUkur>, Partial<IsianUkur>, string | null]>([
  ['lacked a photo', 'edit', TANPA_R, {}, null],
  ['lacked a photo and is submitted', 'edit-kirim', TANPA_R, {}, 'Foto R wajib diisi'],
  ['had a photo that is taken out', 'edit', {}, TANPA_R, 'Foto R wajib diisi'],
  [
    'lacked photos and gets another mode',
    'edit',
    { photos: {} },
    { ...JURUSAN, photos: {} },
    'Jurusan 1: foto Fasa R wajib diisi',
  ],
  ['lacked the photos of its directions', 'edit', { ...JURUSAN, photos: {} }, {}, null],
  [
    'lacked photos and gets a new direction',
    'edit',
    { ...JURUSAN, photos: {} },
    { jurusan: [...JURUSAN.jurusan, { id: 'd', nilai: NILAI }] },
    'Jurusan 4: foto Fasa R wajib diisi',
  ],
])('a report that %s, with %s', (_, mode, semula, ubahan, pesan) => {
  const awal = { ...INDUK, ...semula };
  // Worked out from `awal`, before the changes; taken from the changed values, it would also
  // excuse a photo that was just removed.
  const ditunggu = fotoDitunggu({ opening: { kind: 'edit', id: 'l', mode } }, awal, tempatFotoUkur);
  expect(periksaUkur({ ...awal, ...ubahan }, ditunggu)).toBe(pesan);
});

test('a link presets time and mode, which alone are nothing to lose', () => {
  // Spaces around the time and a mode in small letters are accepted, but 'SIANG' in capitals is
  // not a known time.
  const isian = baru({ waktu: ' Siang ', modeUkur: 'jurusan' });
  expect(isian).toMatchObject({ waktu: 'Siang', modeUkur: 'JURUSAN', jurusan: [{}, {}] });
  expect(adaIsian(isian)).toBe(false);
  expect(adaIsian({ ...isian, jurusan: JURUSAN.jurusan })).toBe(true);
  expect(baru({ waktu: 'SIANG' }).waktu).toBeNull();
});

test('a measurement that was begun without its order goes on as if it had been begun from it, unless something is entered', () => {
  const wo = normalisasiWorkOrder({
    id: 'w1',
    kode: 'WO-1',
    asetGarduId: 'g1',
    waktuUkur: 'MALAM',
    modeUkur: 'JURUSAN',
  });
  // The order's 'MALAM' becomes the form's 'Malam', and its mode brings two empty directions.
  const dariWo = { workOrder: { id: 'w1', kode: 'WO-1' }, waktu: 'Malam', modeUkur: 'JURUSAN', jurusan: [{}, {}] };
  expect(lanjutkanDariWo(wo, baru())).toMatchObject(dariWo);
  // Without a mode in the order the key must be missing, not null, or spreading the result would
  // wipe the form's mode.
  expect(lanjutkanDariWo({ ...wo, modeUkur: null }, baru())).not.toHaveProperty('modeUkur');
  expect(lanjutkanDariWo(wo, { ...baru(), ...nilai({}) })).toEqual({});
  expect(lanjutkanDariWo(wo, { ...baru(), asetGarduId: 'g2' })).toEqual({});
});

test('of a single-phase substation S, T and FF don’t count, at the busbar and in every direction', () => {
  const isian = ukuranTampil({ ...JURUSAN, garduSnapshot: { fasa: 1 } });
  for (const satu of [isian, ...isian.jurusan]) expect(satu.nilai).toMatchObject({ r: '10', s: '', t: '', ff: '' });
  // Three directions with R, N and FN each make nine; the busbar's places don't count in this
  // mode.
  expect(slotTampil(FOTO_UKUR, isian).map(({ tempat }) => tempat)).toHaveLength(9);
  const duaFasa = { ...JURUSAN, garduSnapshot: { fasa: 2 } };
  // `toBe` asks for the very same object, not an equal copy, when nothing has to be hidden.
  expect(ukuranTampil(duaFasa)).toBe(duaFasa);
});

test('a removed direction takes its photos along, the others close up, and the last two stay', () => {
  // `hapusJurusan` returns only the changed values, to be spread over the old ones; an empty
  // object means that nothing was removed.
  const isian = { ...JURUSAN, ...hapusJurusan(JURUSAN, 'a') };
  expect(susunJurusanPayload(isian.jurusan)).toMatchObject([
    { id: 'b', nomor: 1, s: 12.5, n: null },
    { id: 'c', nomor: 2 },
  ]);
  // Of the 20 photos, the six of direction a are gone.
  expect(allPhotos(isian)).toHaveLength(14);
  expect(hapusJurusan(isian, 'b')).toEqual({});

  // Direction b still has photos, so it counts as filled without any reading; d has neither.
  const tanpaAngka = { ...isian, jurusan: ['b', 'd'].map((id) => ({ id, nilai: nilaiKosong })) };
  expect(['b', 'd'].map((id) => jurusanTerisi(tanpaAngka, id, MODEL_JURUSAN))).toEqual([true, false]);
});

test('a draft gives back all that was entered, also in the mode that is not chosen', () => {
  const isian: IsianUkur = {
    ...JURUSAN,
    keterangan: 'Hujan',
    latitude: '-3.3',
    longitude: '114.5',
    koordinatSource: 'EXIF',
    namaGardu: 'Pasar',
    workOrder: tautanAwalDariParam('w1', 'g1'),
  };
  // The trip through JSON shows that the draft survives being stored as text.
  const draf = JSON.parse(JSON.stringify(DRAF_UKUR.toDraft(isian))) as PlainObject;
  expect(draf).toMatchObject({ sVal: '12,5', fotoSlots: { r: {} }, fotoJurusan: { 'b|ff': {} } });

  // Compares photos by place and address only, leaving out their other properties.
  const tanpaKunci = ({ photos, ...lainnya }: IsianUkur) => ({
    ...lainnya,
    foto: Object.entries(photos).flatMap(([tempat, daftar]) => daftar.map(({ uri }) => [tempat, uri])),
  });
  // The draft is laid over an empty form with a blank date, so a field it failed to keep would
  // show up as a difference. The initial mode isn't kept in a draft and comes from `baru()` on
  // both sides.
  expect(tanpaKunci({ ...baru(), tanggal: '', ...DRAF_UKUR.fromDraft(draf) })).toEqual(tanpaKunci(isian));
});

describe('an edit', () => {
  // The time stands only in `data`, which tests that fallback, and `r: 40` is a total that must
  // not turn up as a busbar reading.
  const laporan = { id: 'l1', mode: 'JURUSAN', r: 40, data: { waktu: 'Siang' }, garduSnapshot: { id: 'g1' } };
  const muat = (beda: object, antrean: object[] = []) =>
    isianDariLaporan({ ...laporan, ...beda } as unknown as PengukuranGardu, antrean as FotoAntrean[]);

  test('never begins from a copy that lacks its directions', () => {
    expect(muat({})).toBe('tidak-lengkap');
  });

  // Directions without ids get random ones at each load. The text that marks the start of an edit
  // must not depend on them, or an untouched form would look changed.
  test('of an old report, whose directions have no ids, begins alike each time', () => {
    const awal = () =>
      startOf(
        muat({ jurusan: [{ nomor: 1, r: 40, fotoRUrl: 'https://foto/b.jpg' }, { nomor: 2 }] }) as IsianUkur,
        EDIT_JURUSAN,
      ).text;
    expect(awal()).toBe(awal());
  });

  test('has the directions in order with their stored photos, and no totals as readings', () => {
    // Stored out of order on purpose. The reading 0 must come back as '0', not as an empty text.
    const jurusan = [
      { id: 'b', nomor: 2, r: 0, fotoRUrl: 'https://foto/b.jpg' },
      { id: 'a', nomor: 1, r: 40 },
    ];
    const isian = muat({ jurusan }) as IsianUkur;
    expect(isian).toMatchObject({ asetGarduId: 'g1', waktu: 'Siang', modeAwal: 'JURUSAN', nilai: nilaiKosong });
    expect(isian.jurusan.map(({ id, nilai }) => id + nilai.r)).toEqual(['a40', 'b0']);
    expect(photosAt(isian, 'b|r')).toMatchObject([{ stage: 'stored', uri: 'https://foto/b.jpg' }]);
  });

  // Even an uploaded photo wins, because the report at hand may have been read before it arrived.
  // In the second case `phasa` is null, so the place comes from `group`.
  test.each([
    ['waits', { status: 'pending' }],
    ['waits without a hash', { status: 'failed', group: 'r', phasa: null }],
    ['has arrived since the phone’s copy was read', { status: 'success' }],
  ])('shows a photo of the queue that %s in place of the stored one', (_, beda) => {
    const antre = { group: 'phasa', phasa: 'r', parentChildId: null, localPath: 'file:///antre.jpg', ...beda };
    const isian = muat({ mode: 'INDUK', fotoRUrl: 'https://foto/r.jpg' }, [antre]) as IsianUkur;
    expect(photosAt(isian, 'r')).toMatchObject([{ uri: 'file:///antre.jpg' }]);
  });
});
