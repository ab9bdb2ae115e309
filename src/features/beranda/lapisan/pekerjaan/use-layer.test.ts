import type { MapMarker } from '@/components/map/jenis';
import type { LocalGardu } from '@/features/gardu/rekaman';
import { emptyPhone } from '@/testing/phone';
import { show } from '@/testing/replika';
import { signIn } from '@/testing/sign-in';

import { LAYER_FILTER_DIMENSIONS } from '../../saring/dimensi';
import { useLayerLaporan } from './use-layer';

const LAPORAN = { id: 't1', ulp: 'Kota', penyulang: 'Mawar', latitude: -0.87, longitude: 122.75 };
const GARDU = [
  { kodeGardu: 'GT-1', ulp: 'Kota', penyulang: 'Melati' },
  { kodeGardu: 'GT-2', ulp: 'Barat', penyulang: 'Kenanga' },
] as LocalGardu[];

beforeAll(async () => {
  await emptyPhone();
  signIn({ role: 'TL_ULP', ulp: 'Kota' });
});

test.each([
  ['without a report', 'MELATI', GARDU, 0],
  ['that the office has renamed', 'LAMA', GARDU, 1],
  ['of another unit, chosen by the phone’s last user', 'KENANGA', GARDU, 1],
  ['that the register, not yet read, may have', 'LAMA', [], 0],
])('a feeder %s leaves so many reports on the map: %s', async (_, penyulang, gardus, jumlah) => {
  const masukan = {
    aktif: new Set(['eksekusi-row']),
    bertanya: true,
    rentang: { from: '2026-01-01', to: '2026-01-31' },
    preset: 'semua',
    filters: { 'eksekusi-row': { penyulang: [penyulang] } },
    dims: LAYER_FILTER_DIMENSIONS,
    aset: { gardus, garduByKode: new Map<string, LocalGardu>() },
  } as const;
  const baris = [LAPORAN];
  const buat = ({ id }: typeof LAPORAN) => ({ id }) as MapMarker;
  const { result, unmount } = await show(() => useLayerLaporan(masukan, 'eksekusi-row', baris, buat));
  expect(result.current.markers).toHaveLength(jumlah);
  unmount();
});
