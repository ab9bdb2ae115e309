import { bacaanLaporan } from '@/shared/laporan/bacaan';
import { penebanganEkstraListResponseSchema, penebanganEkstraSchema } from '@/shared/schemas/penebangan-ekstra';
import { buatWilayahMemory } from '@/shared/wilayah/wilayah-memory';

export const penebanganEkstraApi = bacaanLaporan('penebangan_ekstra', {
  daftar: penebanganEkstraListResponseSchema,
  satu: penebanganEkstraSchema,
});

export const usePenebanganEkstraList = penebanganEkstraApi.useList;

export const extrWilayahMemory = buatWilayahMemory('dorirur.penebangan-ekstra.wilayah.recent.');
