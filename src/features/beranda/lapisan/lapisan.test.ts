/*
 * Pins down what the map layers of the home show: which layers a role gets, which records pass a
 * preset or a period, and what marker or line a record turns into. Records are literals handed
 * straight to the builders, so no store or server takes part. The shared bases TITIK, GARDU and
 * tugas fill in what a case doesn't vary, and a case spreads its own fields over them. Titles,
 * badges and labels are compared as exact text, so a change of wording in a builder has to be made
 * here too.
 */
import type { LocalGardu } from '@/features/gardu/rekaman';
import type { TemuanRecord } from '@/features/temuan/rekaman';
import { normalisasiItemTugas } from '@/features/work-order/tugas/item';
import type { Role } from '@/shared/auth/roles';

import { susunGarisJtm } from './aset/garis-jtm';
import { denganKategori, markerGardu } from './aset/marker-gardu';
import { opsiAsetPeran, parseLayerSet } from './aset/opsi';
import { markerPemeliharaan, markerPenyeimbangan } from './pekerjaan/marker-gardu';
import { markerRow, markerTebang } from './pekerjaan/marker-pohon';
import { markerTemuan } from './pekerjaan/marker-temuan';
import { bolehLayerPekerjaan, defaultPekerjaan } from './pekerjaan/opsi';
import { bacaPreset, passesPreset, type PresetBeranda } from './pekerjaan/preset';
import { ujiPeriodeTemuan } from './pekerjaan/temuan';
import { idTemuanBerWo, markerWorkOrder } from './pekerjaan/work-order';

const TITIK = { latitude: -0.87, longitude: 122.75 };

// The number is the size of the default set, and 9 is the whole of PEKERJAAN_OPTIONS. A layer
// added there changes the count of each role that may open it.
test.each<[Role | null, number, string[]]>([
  ['ADMIN', 9, []],
  ['KOORDINATOR', 9, []],
  ['INSPEKTOR', 7, ['work-order', 'penebangan-ekstra']],
  ['HAR_ROW', 4, ['pengukuran-gardu', 'eksekusi-p0']],
  ['PEGAWAI', 0, []],
  [null, 0, []],
])('%s starts with %i layers of work', (role, jumlah, tanpa) => {
  const layer = defaultPekerjaan(role);
  expect(layer.size).toBe(jumlah);
  // A key stays in the filtered list if it is either on by default or permitted, so an empty list
  // proves both absent.
  expect(tanpa.filter((key) => layer.has(key) || bolehLayerPekerjaan(role, key))).toEqual([]);
});

test('stored layers are read as far as they are keys, and the tree crew is offered no substations', () => {
  const bawaan = new Set(['gardu']);
  const baca = (teks: string | null) => [...parseLayerSet(teks, bawaan)];
  // Entries that aren't text are dropped from an array, and an empty array stays empty, since
  // having every layer off is a valid choice. An object, broken JSON and null give the default
  // instead.
  expect(['["jtm",5,"tiang"]', '[]', '{"jtm":1}', 'rusak', null].map(baca)).toEqual([
    ['jtm', 'tiang'],
    [],
    ['gardu'],
    ['gardu'],
    ['gardu'],
  ]);
  expect(opsiAsetPeran('HAR_ROW').map(({ key }) => key)).toEqual(['jtm', 'tiang', 'jtr']);
});

const SAYA = { id: 'u1', email: 'u1@x.id' };

test.each<[PresetBeranda, object, boolean]>([
  ['semua', { status: 'PENDING' }, true],
  ['semua', { status: 'cancelled' }, false],
  ['review', { status: 'ON_PROGRESS' }, true],
  ['review', { status: 'CLOSED' }, false],
  ['draft-saya', { status: 'DRAFT', createdBy: 'u1' }, true],
  ['draft-saya', { status: 'DRAFT', createdBy: 'u2', createdByEmail: 'U1@x.id' }, false],
  ['ditolak-saya', { status: 'rejected', createdByEmail: 'u1@x.id' }, true],
])('the preset %s answers %j with %s', (preset, rekaman, lolos) => {
  expect(passesPreset(rekaman, preset, SAYA)).toBe(lolos);
  // For the other presets the left side is already false, so this line tests only the draft rows:
  // without a user, nobody's draft is one's own.
  expect(preset === 'draft-saya' && passesPreset(rekaman, preset, null)).toBe(false);
  // Keys are matched exactly, so 'Review' with a capital falls back to 'semua', just as null does.
  expect([bacaPreset('Review'), bacaPreset(null)]).toEqual(['semua', 'semua']);
});

// In the first case the nameless item still counts: three items give Bambu and (+2), while the
// amounts 0 + 2 + 0 give × 2. In the second the amounts add up to 0, so the number of items, 2,
// takes their place. Without items the description is used, and then the report's number.
test.each<[Partial<TemuanRecord>, string]>([
  [
    { klasifikasi: 'VEGETASI', items: [{ kategori: 'Pohon' }, { jenis: 'Bambu', jumlah: 2 }, { jenis: 'Bambu' }] },
    'Bambu (+2) × 2 pohon',
  ],
  [{ klasifikasi: 'NON_VEGETASI', items: [{ jenis: ' Layang ' }, { jenis: 'Layang', jumlah: 0 }] }, 'Layang (+1) × 2'],
  [{ items: [], deskripsi: 'Kabel menjuntai' }, 'Kabel menjuntai'],
  [{ idLaporan: 'TMN-1' }, 'TMN-1'],
])('a finding is called by what was found: %j', (isi, title) => {
  expect(markerTemuan({ id: 't1', ...TITIK, ...isi }, null, null).title).toBe(title);
});

// An administrator may start work that was delegated to another team, but not a closed finding. A
// manager isn't one of the teams that carry out work, so even an open finding offers no start.
test.each<[Partial<TemuanRecord>, Role, boolean]>([
  [{ status: 'OPEN' }, 'YANTEK', true],
  [{ status: 'DELEGASI', delegatedToRole: 'HAR_ROW' }, 'HAR_ROW', true],
  [{ status: 'DELEGASI', delegatedToRole: 'HAR_ROW' }, 'YANTEK', false],
  [{ status: 'DELEGASI', delegatedToRole: 'HAR_ROW' }, 'ADMIN', true],
  [{ status: 'CLOSED' }, 'ADMIN', false],
  [{ status: 'OPEN' }, 'MANAGER_ULP', false],
])('work on the finding %j can be started by a %s: %s', (isi, role, boleh) => {
  const marker = markerTemuan({ id: 't1', ...TITIK, ...isi }, role, null);
  expect(!!marker.secondaryAction).toBe(boleh);
});

test('open findings belong to every period, closed ones to that of their date', () => {
  // The date of `lama` lies well before this period, so only its status can let it through. A
  // closed finding without a date passes as well, rather than vanishing from every period.
  const dalam = ujiPeriodeTemuan({ from: '2026-01-01', to: '2026-01-31' });
  const lama = { id: 't', tanggalTemuan: '2024-01-05' };
  const isi = [
    { ...lama, status: 'OPEN' },
    { ...lama, status: 'CLOSED' },
    { id: 't', status: 'CLOSED' },
  ];
  expect(isi.map(dalam)).toEqual([true, false, true]);
});

/**
 * `isi` is spread last so that a case can override the position too. The assertion at the end
 * holds because the base is a complete item that the normaliser accepts.
 */
const tugas = (isi: object) =>
  normalisasiItemTugas({
    sumber: 'WO',
    id: 'w1',
    kode: 'WO-1',
    objek: 'LWK1',
    jenis: 'pemeliharaan_gardu',
    temuanId: 't1',
    statusAsli: 'DELEGASI',
    status: 'DELEGASI',
    statusTampil: 'DITUGASKAN',
    peran: 'HAR_ROW',
    ...TITIK,
    ...isi,
  })!;

test('a work order without a point isn’t on the map, but still stands for its finding until it is done', () => {
  // Latitude and longitude 0 count as having no position.
  const tanpaTitik = tugas({ latitude: 0, longitude: 0 });
  const selesai = tugas({ id: 'w2', temuanId: 't2', statusAsli: 'CLOSED', status: 'CLOSED', statusTampil: 'SELESAI' });
  // The two are left out for different reasons: the first has no point, while the second has one
  // but is done. Only the first still stands for its finding, hence 't1' without 't2' below.
  expect(markerWorkOrder([tanpaTitik, selesai])).toEqual([]);
  expect([...idTemuanBerWo([tanpaTitik, selesai])]).toEqual(['t1']);
  const [marker] = markerWorkOrder([tugas({})], { bisaMulai: () => true });
  expect(marker).toMatchObject({ id: 'wo:w1', kind: 'wo', secondaryAction: { kind: 'wo_start' } });
  expect(marker?.info).toContainEqual({ label: 'Tenggat', value: 'Tanpa tenggat' });
});

/**
 * The blank `ulp` is there on purpose: the region must then read 'Lawaro' alone. The cast allows a
 * fixture with only the fields that the markers read.
 */
const GARDU = {
  id: 'g1',
  kodeGardu: 'LWK1',
  alamat: 'Jl. Muara',
  kapasitas: 100,
  fasa: 3,
  up3: 'Lawaro',
  ulp: ' ',
  eviden: [{ jenis: 'PHBTR Dalam', fotoUrls: ['https://f/1.jpg'] }],
  lastSyncAt: 5,
  ...TITIK,
} as LocalGardu;

// With a capacity of 100 kVA the load in kVA and in percent are the same number. 78.25 is written
// with one decimal as kVA and with none as a percentage, and 125 gets no needless decimal.
test.each([
  [78.25, '78.3 kVA (78%)', '#16A34A'],
  [125, '125 kVA (125%)', '#DC2626'],
])('a substation with a peak of %f kVA shows %s', (sKva, value, color) => {
  const puncak = {
    kodeGardu: 'LWK1',
    tanggal: null,
    waktu: null,
    iPeak: 1,
    iAvg: 1,
    sKva,
    pctLoad: sKva,
    pctUnbalance: null,
    vFN: null,
    pctDeviasiFN: null,
  };
  const marker = markerGardu(denganKategori(GARDU, puncak), puncak, true);
  expect(marker).toMatchObject({ id: 'gardu:g1', color, photoBadge: 'PHBTR DALAM', meta: 'GARDU' });
  expect(marker.info).toContainEqual({ label: 'Beban', value, color });
  expect(marker.info).toContainEqual({ label: 'Wilayah', value: 'Lawaro' });
});

test('the reports of a substation take its capacity, address and photo when they have none of their own', () => {
  const laporan = { id: 'r1', idLaporan: 'PG-1', status: 'DRAFT', kodeGardu: 'LWK1', itemCount: 2, ...TITIK };
  // The report is a draft, so its own photo is passed over and the substation's is shown, under
  // the badge GARDU.
  const marker = markerPemeliharaan(laporan, GARDU);
  expect(marker).toMatchObject({ id: 'pem-gardu:r1', title: 'LWK1 · 100 kVA', photoBadge: 'GARDU' });
  expect(marker.info).toContainEqual({ label: 'Jumlah', value: '2 item' });
  // A capacity that can't be read as a number still hides the register's 100 kVA, so the title has
  // none.
  expect(markerPemeliharaan({ ...laporan, kapasitas: 'besar' } as typeof laporan, GARDU).title).toBe('LWK1');
  // The status has to leave DRAFT here, or the report's own photo would not be looked at. The
  // stored address already has a query, so version and width must be joined to it with &.
  const imbang = { ...laporan, status: 'CLOSED', fotoSSebelumUrl: 'https://server/foto/s.jpg?a=1' };
  expect(markerPenyeimbangan(imbang, GARDU)).toMatchObject({
    photoBadge: 'S SEBELUM',
    photoUrl: expect.stringMatching(/^https:\/\/server\/foto\/s\.jpg\?a=1&v=\w+&w=800$/) as string,
  });
});

test('a draft of felled trees shows only the photos that the server has', () => {
  const row = { id: 'r1', status: 'DRAFT', eksekusi: 'TEBANG', jenisPohon: 'Bambu', jumlah: 3, ...TITIK };
  expect(markerRow(row)).toMatchObject({ id: 'row:r1', title: 'TEBANG Bambu × 3', photoUrl: undefined });
  // A collage shows even on a draft, because it is looked for before the draft status is.
  expect(markerRow({ ...row, collageUrl: 'x' }).photoBadge).toBe('COLLAGE');
  // Once the report is no draft, the address of the photo before the work is built though the
  // record lists none.
  expect(markerRow({ ...row, status: 'CLOSED' }).photoBadge).toBe('SEBELUM');
  expect(markerTebang({ id: 'e1', jenisPohon: 'Bambu', jumlahPohon: 2.5, ...TITIK }).title).toBe('Bambu × 2.5');
});

test('lines have their feeder’s colour, and are dashed while out of operation', () => {
  // The name is 'Anggrek' but the colour map below is keyed 'ANGGREK', so the lookup must not
  // depend on the case of the name. The padded ' rusak ' must likewise come out as RUSAK.
  const line = {
    id: 'ANGGREK|1|2',
    penyulang: 'Anggrek',
    zona: null,
    segmen: '2',
    up3: null,
    ulp: 'Kota',
    konduktor: [],
    statusOperasi: ' rusak ',
    jenisJalur: 'MAINLINE' as const,
    urutanAwal: 0,
    jumlahTiang: 1200,
    tanpaKoordinat: 0,
    panjangMeter: 1500,
    coords: [[0, 1] as const, [0, 2] as const],
  };
  // The copy without coordinates can't be drawn and must be dropped, which leaves a single line.
  const garis = susunGarisJtm([line, { ...line, id: 'x', coords: [] }], new Map([['ANGGREK', '#123456']]));
  expect(garis).toEqual([
    expect.objectContaining({ color: '#123456', dashed: true, statusLabel: 'RUSAK', title: 'Anggrek / 2' }),
  ]);
  expect(garis[0]?.info).toContainEqual({ label: 'Dari pangkal', value: 'Cabang dari saluran lain' });
});
