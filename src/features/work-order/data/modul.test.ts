import { workOrderApi } from '../api';
import { normalisasiWorkOrder } from '../rekaman';
import { bacaModulWo } from './modul';

const daftar = jest.spyOn(workOrderApi, 'daftar');
const halaman = (awal: number, banyak: number) =>
  Array.from({ length: banyak }, (_, ke) => normalisasiWorkOrder({ id: `w${awal + ke}` }));

test('one that a new work order has pushed to the next page is listed once, and the count is the server’s', async () => {
  daftar.mockResolvedValueOnce({ total: 250, rows: halaman(0, 200) });
  daftar.mockResolvedValueOnce({ total: 251, rows: halaman(199, 51) });
  const hasil = await bacaModulWo('GARDU', { from: '2025-01-01' });
  expect([hasil.rows.length, hasil.total, hasil.terpotong]).toEqual([250, 251, false]);
  expect(daftar.mock.calls.map(([params]) => params)).toMatchObject([
    { modul: 'pemeliharaan_gardu,penyeimbangan_gardu,pengukuran_gardu', from: '2025-01-01', offset: 0 },
    { offset: 200 },
  ]);
});

test('after twenty pages the rest is left out, and said to be', async () => {
  daftar.mockReset();
  daftar.mockImplementation(({ offset } = {}) => Promise.resolve({ total: 4500, rows: halaman(Number(offset), 200) }));
  const { dibaca, terpotong } = await bacaModulWo('JARINGAN', {});
  expect([daftar.mock.calls.length, dibaca, terpotong]).toEqual([20, 4000, true]);
});
