import { type JtmLine, setGarisJtm } from '@/shared/lokasi/garis-jtm';
import { deliver, read } from '@/testing/replika';

import { saranSegmen } from './saran-segmen';
import { useSaranSegmenTerdekat } from './use-saran-segmen-terdekat';

const METER = 1 / 110_574;
const TITIK = { latitude: 0, longitude: 115 };

/** A line that passes so many metres north of the point. */
const garis = (segmen: string, meter: number, lain: Partial<JtmLine> = {}): JtmLine => ({
  id: segmen,
  up3: 'UTARA',
  ulp: 'KOTA',
  penyulang: 'MAWAR',
  zona: 'Z1',
  segmen,
  coords: [
    [meter * METER, 114.9],
    [meter * METER, 115.1],
  ],
  ...lain,
});

const cari = (lines: JtmLine[], ulp: string | null = null) =>
  saranSegmen(TITIK, ulp, { lines, penyulang: [] }).map(({ line, jarakMeter }) => [line.id, jarakMeter]);

test('the ten nearest segments within 300 m, nearest first', () => {
  expect(cari([garis('B', 300), garis('C', 300.4), garis('A', 20.6)])).toEqual([
    ['A', 21],
    ['B', 300],
  ]);
  const banyak = Array.from({ length: 12 }, (_, i) => garis(`S${i}`, 200 - i));
  expect(cari(banyak).map(([id]) => id)).toEqual(
    banyak
      .slice(2)
      .reverse()
      .map(({ id }) => id),
  );
  expect(saranSegmen({ latitude: NaN, longitude: 115 }, null, { lines: banyak, penyulang: [] })).toEqual([]);
});

test('a named ULP leaves out the lines of others, however it is written', () => {
  const lines = [
    garis('A', 1),
    garis('B', 2, { ulp: 'ULP Barat' }),
    garis('C', 3, { ulp: null }),
    garis('D', 4, { coords: [] }),
  ];
  expect(cari(lines, 'ulp Kota')).toEqual([['A', 1]]);
  expect(cari(lines, ' ')).toEqual([
    ['A', 1],
    ['B', 2],
    ['C', 3],
  ]);
});

test('a form is filled in the words of the master data, first of its own ULP, then of its own UP3', () => {
  const baris = (up3: string, ulp: string) => ({ up3, ulp, penyulang: ' Mawar', zona: 'z1', segmen: 'a ' });
  const penyulang = [
    baris('UP3 Selatan', 'ULP Jauh'),
    baris('UP3 Utara', 'ULP Tetangga'),
    baris('UP3 Utara', 'ULP Kota'),
  ];
  const isian = (lain?: Partial<JtmLine>) =>
    saranSegmen(TITIK, null, { lines: [garis('A', 1, lain)], penyulang })[0]!.isian;

  expect(isian()).toEqual({ up3: 'UP3 Utara', ulp: 'ULP Kota', penyulang: 'Mawar', zona: 'z1', segmen: 'a' });
  expect(isian({ ulp: 'LAIN' }).ulp).toBe('ULP Tetangga');
  expect(isian({ ulp: 'LAIN', up3: 'LAIN' }).ulp).toBe('ULP Jauh');
  expect(isian({ zona: null, ulp: null })).toEqual({
    up3: 'UTARA',
    ulp: '',
    penyulang: 'MAWAR',
    zona: '',
    segmen: 'A',
  });
});

test('there are none until a feature provides the lines', async () => {
  const useSaran = () => useSaranSegmenTerdekat(TITIK, 'ULP Kota');
  expect(await read(useSaran)).toEqual({ saran: [], siap: false });

  setGarisJtm({ lines: [garis('A', 1)], isLoading: false });
  await deliver('master_penyulang', [
    { up3: 'UP3 Utara', ulp: 'ULP Kota', penyulang: 'Mawar', zona: 'Z1', segmen: 'A' },
  ]);
  const { saran } = await read(useSaran);
  expect(saran.map(({ isian }) => isian.penyulang)).toEqual(['Mawar']);
  expect(await read(() => useSaranSegmenTerdekat(null, null))).toEqual({ saran: [], siap: true });
});
