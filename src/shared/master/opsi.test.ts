/*
 * Checks the option and entry hooks against small catalogues delivered to a replica that is
 * emptied before each test. The option lists keep spellings that differ in case, whereas the
 * entries merge them into one. The client is set offline, so the expected values come from the
 * replica's rows alone. The last test covers the identity of the lists, which callers can rely on
 * until the catalogue changes.
 */
import { onlineManager } from '@tanstack/react-query';

import type { SqlValue } from '@/platform/database/types';
import { deliver, emptyReplica, read, show } from '@/testing/replika';

import * as opsi from './opsi';

/**
 * Builds rows from column names separated by spaces and values separated by bars. An empty or
 * absent value becomes null, while spaces are kept, so " " is a blank text and not null.
 */
const baris = (kolom: string, isi: string[]): Record<string, SqlValue>[] =>
  isi.map((satu) => {
    const teks = satu.split('|');
    return Object.fromEntries(kolom.split(' ').map((nama, index) => [nama, teks[index] || null]));
  });

/**
 * The ids expected below are positions in this list, counted from 1. The first three rows name the
 * same work in different spellings, and the last two lack a category or a usable item.
 */
const PEKERJAAN = baris('kategori jenis item satuan tindakan', [
  ' Trafo |Distribusi|Trafo 50||Pasang',
  'trafo|DISTRIBUSI|trafo 50|bh| Ganti ',
  'Trafo|Distribusi|Trafo 50|set|Pasang',
  'Trafo||Baut|bh|Kencangkan',
  'Zona||Patok|bh|Pasang',
  'awal||Rambu|bh|Pasang',
  '|Distribusi|Yatim|bh|Pasang',
  'Trafo|Distribusi| |bh|Buang',
]);
const MATERIAL = baris('kategori item satuan', ['Kabel|NFA2X|', 'kabel|nfa2x|m', 'Baut|M16|bh', '|Yatim|bh']);
/**
 * The last row has no `objek`; the tests below expect it under JARINGAN but not under GARDU.
 */
const TEMUAN = baris('objek kategori jenis prioritas', [
  'gardu|Trafo|Bocor|P1',
  'gardu|trafo|bocor|P2',
  'GARDU|Kabel|Putus|P1',
  'GARDU|Lain-lain|Kotor|P3',
  'JARINGAN|Vegetasi|Ranting|P1',
  '|VEGETASI |Pohon|P2',
]);

// Nothing is asked of the server here.
onlineManager.setOnline(false);

beforeEach(async () => {
  await emptyReplica();
  await deliver('master_pekerjaan_gardu', PEKERJAAN);
  await deliver('master_material', MATERIAL);
  await deliver('master_temuan', TEMUAN);
});

// Upper case sorts before lower case here, hence "awal" after "Zona". A blank category selects
// just the rows without one, but the blank kind in the "actions" case doesn't narrow the result.
test.each<[string, () => readonly string[], string[]]>([
  ['categories', () => opsi.usePekerjaanGarduKategoriOptions(), ['Trafo', 'Zona', 'awal', 'trafo']],
  ['kinds', () => opsi.usePekerjaanGarduJenisOptions(' TRAFO '), ['DISTRIBUSI', 'Distribusi']],
  ['kinds of a blank category', () => opsi.usePekerjaanGarduJenisOptions(' '), ['Distribusi']],
  ['actions', () => opsi.usePekerjaanGarduTindakanOptions('trafo', '', 'trafo 50'), ['Ganti', 'Pasang']],
  ['nothing of the other catalogue', () => opsi.usePekerjaanJtmKategoriOptions(), []],
  ['material categories', () => opsi.useMaterialKategoriOptions(), ['Baut', 'Kabel', 'kabel']],
  ['findings', () => opsi.useTemuanKategoriOptions(), ['Kabel', 'Lain-lain', 'Trafo', 'VEGETASI', 'Vegetasi', 'trafo']],
  ['vegetation', () => opsi.useTemuanKategoriOptions('VEGETASI'), ['VEGETASI', 'Vegetasi']],
  ['the network without vegetation', () => opsi.useTemuanKategoriOptions('NON_VEGETASI', 'JARINGAN'), []],
  ['kinds of findings', () => opsi.useTemuanJenisOptions('vegetasi'), ['Pohon', 'Ranting']],
])('options: %s', async (_what, useOpsi, expected) => {
  expect(await read(useOpsi)).toEqual(expected);
});

test('items come once for each row, also without a category', async () => {
  // A null category sets no filter, so the row without a category is included and comes first.
  // Texts arrive as stored, as the spaces in " Ganti " show.
  const items = await read(() => opsi.usePekerjaanGarduItemOptions(null, 'distribusi'));
  expect(items).toEqual([
    { id: '7', item: 'Yatim', satuan: 'bh', tindakan: 'Pasang' },
    { id: '1', item: 'Trafo 50', satuan: null, tindakan: 'Pasang' },
    { id: '3', item: 'Trafo 50', satuan: 'set', tindakan: 'Pasang' },
    { id: '2', item: 'trafo 50', satuan: 'bh', tindakan: ' Ganti ' },
  ]);
  expect(await read(() => opsi.useMaterialItemOptions('kabel'))).toMatchObject([{ item: 'NFA2X' }, { item: 'nfa2x' }]);
});

test('entries are whole and unique, in the language’s order', async () => {
  // The three "Trafo 50" rows are read in the order 1, 3, 2. The first unit found is "set", and
  // the actions Pasang, Pasang, Ganti shrink to two.
  expect(await read(opsi.usePekerjaanGarduEntries)).toEqual([
    { kategori: 'awal', jenis: '', item: 'Rambu', satuan: 'bh', tindakan: ['Pasang'] },
    { kategori: 'Trafo', jenis: '', item: 'Baut', satuan: 'bh', tindakan: ['Kencangkan'] },
    { kategori: 'Trafo', jenis: 'Distribusi', item: 'Trafo 50', satuan: 'set', tindakan: ['Pasang', 'Ganti'] },
    { kategori: 'Zona', jenis: '', item: 'Patok', satuan: 'bh', tindakan: ['Pasang'] },
  ]);
  // A material entry keeps the values of the first row, whose id it carries: the unit stays null
  // although the second spelling has "m".
  expect(await read(opsi.useMaterialEntries)).toEqual([
    { id: '3', kategori: 'Baut', item: 'M16', satuan: 'bh' },
    { id: '1', kategori: 'Kabel', item: 'NFA2X', satuan: null },
  ]);
});

// For TRAFO, "Lain-lain" comes first as well, because a category without a part fits every part.
// "Kabel" belongs to PHBTR and moves to the end.
test.each<[string, Parameters<typeof opsi.useTemuanJenisEntries>, string]>([
  ['all', [], 'Kabel Lain-lain Trafo Vegetasi VEGETASI'],
  ['without vegetation', ['NON_VEGETASI'], 'Kabel Lain-lain Trafo'],
  ['of the network', [null, 'JARINGAN'], 'Vegetasi VEGETASI'],
  ['of a component, which come first', [null, 'GARDU', 'TRAFO'], 'Lain-lain Trafo Kabel'],
])('kinds of findings: %s', async (_what, pilihan, expected) => {
  const entries = await read(() => opsi.useTemuanJenisEntries(...pilihan));
  expect(entries.map(({ kategori }) => kategori).join(' ')).toBe(expected);
});

// Category and kind alone fit both P1 and P2, so there is no match. Adding the priority P2 leaves
// the second row.
test.each([
  [{ kategori: 'trafo', jenis: 'BOCOR' }, undefined],
  [{ kategori: 'trafo', jenis: 'BOCOR', prioritas: 'P2' }, '2'],
  [{ kategori: 'trafo', prioritas: 'P3' }, undefined],
])('the one finding with %j is %s', async (dicari, id) => {
  expect((await read(() => opsi.useTemuanMasterRowMatch(dicari)))?.id).toBe(id);
});

test('all screens get the same list until the catalogue changes', async () => {
  const { result, rerender } = await show(opsi.usePekerjaanGarduEntries);
  const entries = result.current;
  rerender(undefined);
  expect(result.current).toBe(entries);
  // A separate reader must receive the very same array, not just an equal one.
  expect(await read(opsi.usePekerjaanGarduEntries)).toBe(entries);
  await deliver('master_pekerjaan_gardu', [{ kategori: 'Baru', item: 'Baru' }]);
  expect(result.current).not.toBe(entries);
});
