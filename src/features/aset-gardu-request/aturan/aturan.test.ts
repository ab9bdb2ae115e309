/*
 * Pins the rules of a request without drawing a screen or asking a server: how typed text becomes
 * a payload, what the check complains about, which units and steps are offered, what counts as
 * changed, who may do what, and in which order a save goes out. The tests share no state that
 * changes; each calls the rules with plain values and compares what they return. Many rows sit on
 * a border, such as a longitude of exactly -180, so a small change to a rule shows up here.
 */
import { berubah, extractNum, selBanding } from './banding';
import { hakPengajuan } from './hak';
import { berikut, urutanLangkah } from './langkah';
import {
  EMPTY_ASET_FORM,
  formToPayload,
  fotoStateFromEviden,
  normalizeRequestStatus,
  tahunOptions,
  validasiAsetForm,
} from './model';
import { rencanaSimpan } from './simpan';
import { opsiWilayah, terapkanSegmen, unitBerlaku, unitTetap } from './wilayah';

/**
 * A form that is blank except for the fields a test is about.
 */
const isi = (beda: Partial<typeof EMPTY_ASET_FORM>) => ({ ...EMPTY_ASET_FORM, ...beda });

test('a status that the app does not know is a draft', () => {
  // Case is forgiven but a space is not: "closed" is read as CLOSED, while " PENDING" falls back
  // to DRAFT.
  expect([undefined, 'closed', 'APPROVED', ' PENDING'].map(normalizeRequestStatus)).toEqual([
    ...['DRAFT', 'CLOSED', 'DRAFT', 'DRAFT'],
  ]);
});

test('the payload reads numbers whole or not at all, and blanks as nothing', () => {
  // Each value tries one rule: a decimal comma with spaces around it is read, hexadecimal and a
  // second comma give null instead of a part of the number, and leading zeros vanish. The year
  // stays text.
  const typed = { kapasitas: ' 1,5 ', fasa: '0x3', ssotNumber: '0012', alamat: '  ', tahun: '2020', latitude: '1,5,0' };
  const { kapasitas, fasa, ssotNumber, alamat, tahun, latitude } = formToPayload(isi(typed));
  expect([kapasitas, fasa, ssotNumber, alamat, tahun, latitude]).toEqual([1.5, null, 12, null, '2020', null]);
});

// The whole result is compared, so a row also shows which fields don't complain. In the row off
// the Earth, -180 passes because the limits themselves are allowed; in the last one "1,5" is a
// fine capacity while "12.5" is refused for `ssotNumber`, which takes digits only.
test.each([
  ['an empty draft needs its code', {}, { kodeGardu: 'Wajib diisi' }],
  ['half a point', { kodeGardu: 'A', latitude: '-8,5' }, { longitude: 'Longitude belum diisi' }],
  [
    'a point off the Earth',
    { kodeGardu: 'A', latitude: '95', longitude: '-180' },
    { latitude: 'Harus antara -90 dan 90' },
  ],
  [
    'no transformer',
    { kodeGardu: 'A', kapasitas: '-5', fasa: '0' },
    { kapasitas: 'Harus lebih dari 0', fasa: 'Harus lebih dari 0' },
  ],
  ['no number', { kodeGardu: 'A', ssotNumber: '12.5', kapasitas: '1,5' }, { ssotNumber: 'Hanya boleh angka' }],
])('the check finds %s', (_, typed, galat) => {
  expect(validasiAsetForm(isi(typed))).toEqual(galat);
});

test('a request that is sent needs every field but one, in the order of the form', () => {
  // Keys come out in the order they were added, so the first and last one pin the order of the
  // complaints to that of the form.
  const galat = Object.keys(validasiAsetForm(EMPTY_ASET_FORM, { kirim: true }));
  expect([galat.length, galat[0], galat.at(-1)]).toEqual([21, 'kodeGardu', 'longitude']);
  expect(validasiAsetForm(EMPTY_ASET_FORM, { kirim: true, tanpaSubUlp: true })).not.toHaveProperty('subUlp');
});

test('photos of a kind count once, and unknown kinds not at all', () => {
  const eviden = [
    { jenis: 'Trafo', fotoUrls: ['a'] },
    { jenis: 'Trafo', fotoUrls: ['b'] },
    { jenis: 'Atap', fotoUrls: ['c'] },
  ];
  // The later Trafo entry replaces the earlier one, so its photo "b" has index 0 and "a" is gone.
  // A kind without photos still has an empty list.
  const state = fotoStateFromEviden(eviden, (url, jenis, ke) => `${jenis}/${ke}/${url}`);
  expect([state.Trafo.existing, state.Gardu.existing]).toEqual([['Trafo/0/b'], []]);
  // Years run down to 1945 with both ends included: 2026 - 1945 + 1 = 82. A year before that
  // leaves no options.
  expect([tahunOptions(2026).length, tahunOptions(2026).at(-1), tahunOptions(1900)]).toEqual([82, '1945', []]);
});

test.each([
  ['next to a listed one', '50', 1, '100'],
  ['beyond the last', '100', 1, null],
  ['between two', '60', -1, '50'],
  ['from nothing up', '', 1, '25'],
  ['from nothing down', '', -1, null],
  ['from a word', 'besar', 1, '25'],
] as const)('a step goes %s', (_, nilai, arah, hasil) => {
  // The options arrive unsorted and must be ordered as numbers, since as text "100" would come
  // before "25". From 60, which isn't listed, a step down lands on 50. Blank text and words count
  // as standing below the first option.
  expect(berikut(urutanLangkah(['100', '25', '50']), nilai, arah)).toBe(hasil);
});

test('a team lead’s units are fixed, fill the form without changing it, and a found segment leaves them', () => {
  const tetap = unitTetap({ role: 'TL_ULP', up3: 'UP3 Lawaro', ulp: 'ULP Kota' });
  expect(tetap).toEqual({ up3: 'Lawaro', ulp: 'Kota' });
  // Only the first role has its units fixed; this one leads several units, so both stay open.
  expect(unitTetap({ role: 'TL_UP3', up3: 'Lawaro', ulp: 'all' })).toEqual({ up3: null, ulp: null });
  expect(unitBerlaku(EMPTY_ASET_FORM, tetap)).toMatchObject({ up3: 'Lawaro', ulp: 'Kota' });

  const segmen = { up3: 'X', ulp: 'Y', penyulang: 'Melati', zona: 'Zona 1', segmen: 'S1' };
  const lama = isi({ ulp: 'y ', subUlp: 'Timur' });
  // With fixed units the segment's X and Y are ignored, and the form keeps even its untidy "y ".
  expect(terapkanSegmen(lama, segmen, tetap)).toMatchObject({ up3: '', ulp: 'y ', subUlp: 'Timur', segmen: 'S1' });
  const bebas = { up3: null, ulp: null };
  // Here the segment's unit is taken over. "y " and "Y" are the same unit apart from case and
  // spaces, so `subUlp` survives; going from Z to Y in the next line clears it.
  expect(terapkanSegmen(lama, segmen, bebas)).toMatchObject({ ulp: 'Y', subUlp: 'Timur' });
  expect(terapkanSegmen({ ...lama, ulp: 'Z' }, segmen, bebas)).toMatchObject({ subUlp: '' });
});

test('without unit rows the feeders tell the units', () => {
  const penyulang = [{ up3: 'L', ulp: 'Kota', penyulang: 'Melati', zona: '1', segmen: 'S1' }];
  // `subUlp` has no options because a feeder row doesn't name one.
  const { up3, ulp, subUlp, segmen } = opsiWilayah(EMPTY_ASET_FORM, { unit: [], penyulang });
  expect([up3, ulp, subUlp, segmen]).toEqual([['L'], ['Kota'], [], ['S1']]);
});

// A number equals its text only when both are written alike, so "12.0" against 12 is a change. Two
// empty values are equal even if one is "" and the other undefined, and text is compared with its
// case.
test.each([
  ['12', 12, false],
  ['12.0', 12, true],
  ['', undefined, false],
  ['abc', 'ABC', true],
  ['isi', null, true],
])('%j against %j counts as changed: %j', (usulan, sekarang, hasil) => {
  expect(berubah(usulan, sekarang)).toBe(hasil);
});

test('older data in snake case are read, and only a change marks its fields', () => {
  // Mixes both spellings on purpose: `kodeGardu` is found as `kode_gardu`, while `statusOperasi`
  // is found under its own name. Its trailing space and lower case must not cost it the good
  // colour.
  const data = { kode_gardu: 'LWK1', latitude: '-8.5', statusOperasi: 'aktif ' };
  expect(selBanding('kodeGardu', data, { kodeGardu: 'LWK2' })).toMatchObject({ nilai: 'LWK1', berubah: true });
  expect(selBanding('kodeGardu', data, null).berubah).toBe(false);
  expect(selBanding('latitude', data, null).nilai).toBe('-8.500000');
  expect(selBanding('statusOperasi', data, null).warna).toBe('baik');
  // Text that is no number, or blank, gives null and not 0, which would be a real coordinate.
  expect([extractNum(data, 'kodeGardu'), extractNum({ latitude: ' ' }, 'latitude')]).toEqual([null, null]);
});

test('who may do what with a request', () => {
  const diServer = { belumDiServer: false, sudahTiada: false, adaYangDitolak: false };
  // By default the user is not the author "eko" but belongs to the request's unit, so each call
  // names only what differs.
  const boleh = (role: string, status: 'PENDING' | 'REJECT' | 'REVISION', id = 'lain', ulp = 'ULP Kota') =>
    hakPengajuan({ status, submittedBy: 'eko', ulp: 'Kota' }, { ...diServer, user: { id, role, ulp } });
  expect(boleh('TL_UP3', 'PENDING')).toEqual({ putuskan: true, editDraf: false, revisi: false, hapus: false });
  // Revising would also follow from leading the unit; deleting follows from being the author
  // alone, as the same call for another user shows below.
  expect(boleh('TL_ULP', 'REJECT', 'eko')).toEqual({ putuskan: false, editDraf: false, revisi: true, hapus: true });
  expect(boleh('TL_ULP', 'REVISION', 'eko').editDraf).toBe(true);
  // Who leads the unit after him, and who leads another one.
  expect(boleh('TL_ULP', 'REJECT')).toEqual({ putuskan: false, editDraf: false, revisi: true, hapus: false });
  expect(boleh('TL_ULP', 'REJECT', 'lain', 'ULP Desa').revisi).toBe(false);
  // Their author has been given another role since.
  expect(boleh('MANAGER_ULP', 'REVISION', 'eko').editDraf).toBe(false);
  expect(boleh('MANAGER_ULP', 'REJECT', 'eko').revisi).toBe(false);
  const belumSampai = { ...diServer, user: { id: 'eko', role: 'TL_UP3' }, belumDiServer: true };
  const terkirim = { status: 'PENDING', submittedBy: 'eko', ulp: 'Kota' } as const;
  // This role could decide on a pending request, but not before the server has it. Its author can
  // take it back although PENDING otherwise rules that out.
  const menunggu = hakPengajuan(terkirim, belumSampai);
  expect(menunggu).toMatchObject({ putuskan: false, hapus: true });
  // A refusal is judged before the status, so even a draft offers nothing but removal.
  const ditolak = hakPengajuan({ ...terkirim, status: 'DRAFT' }, { ...belumSampai, adaYangDitolak: true });
  expect(ditolak).toEqual({ putuskan: false, editDraf: false, revisi: false, hapus: true });
});

// A null status means that no request exists yet. Only then is submitting planned: together with
// the data if there are no new photos, otherwise after them. A rejected request is sent as a
// revision, and the other existing ones as a change.
test.each([
  [null, true, 0, { data: 'buat', ajukan: 'bersama' }],
  [null, true, 2, { data: 'buat', ajukan: 'setelah-foto' }],
  ['DRAFT', false, 2, { data: 'ubah', ajukan: 'tidak' }],
  ['REJECT', true, 1, { data: 'revisi', ajukan: 'tidak' }],
  ['PENDING', true, 1, { data: 'ubah', ajukan: 'tidak' }],
] as const)('a request in %s, sent: %s, with %i new photos', (status, publish, fotoBaru, rencana) => {
  expect(rencanaSimpan({ status, publish, fotoBaru })).toEqual(rencana);
});
