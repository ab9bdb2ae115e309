import { act, renderHook } from '@testing-library/react-native';

import { REFUSED_FLAG } from '@/shared/offline/merge-pending';

import { useDasbor } from './use-dasbor';

const ROWS = [{ status: 'OPEN' }, { status: 'PENDING' }, { status: 'CLOSED' }];
const TANPA_DIMENSI: never[] = [];

const kelompok = (key: string, label: string, ...status: string[]) => ({
  key,
  label,
  warna: '#000000',
  cocok: (row: { status: string }) => status.includes(row.status),
});
const AKTIF = kelompok('kpi:aktif', 'Aktif', 'OPEN', 'PENDING');
const GOLONGAN = { kelompok: [kelompok('status:CLOSED', 'Selesai', 'CLOSED')], kartuAngka: [AKTIF] };

test('a headline figure chooses a card that the panel neither draws nor counts', () => {
  const { result } = renderHook(() => useDasbor(ROWS, TANPA_DIMENSI, GOLONGAN));
  act(() => result.current.saklarKartu(AKTIF).onPress());
  const { tersaring, panel, chips, saklarKartu } = result.current;
  expect(tersaring).toEqual(ROWS.slice(0, 2));
  expect(panel).toMatchObject({ jumlahStatus: [1], jumlahKartu: [], aktif: 'kpi:aktif' });
  expect(chips.chip.map(({ teks }) => teks)).toEqual(['Status: Aktif']);
  act(() => saklarKartu(AKTIF).onPress());
  expect(result.current.tersaring).toHaveLength(3);
});

test('a new report that the server has refused isn’t counted as work', () => {
  const rows = [...ROWS, { status: 'CLOSED', [REFUSED_FLAG]: true }];
  const { result } = renderHook(() => useDasbor(rows, TANPA_DIMENSI, GOLONGAN));
  expect(result.current.panel.jumlahStatus).toEqual([1]);
  expect(result.current.total(() => 1)).toBe(3);
});
