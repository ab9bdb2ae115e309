import { act } from '@testing-library/react-native';
import { useRef } from 'react';

import type { PetaBerandaHandle } from '@/features/beranda/peta/PetaBeranda';
import { testMap } from '@/platform/map/index.node';
import { advance, advanceUntil, stopClock } from '@/testing/clock';
import { renderPiece } from '@/testing/render';
// What loads on demand is loaded here.
import '@/features/beranda/peta/IsiPeta';

import { sorotkan } from '../../sorot';
import { PetaFokus } from './PetaFokus';
import { useKameraFokus } from './use-kamera';

const TUGAS = [
  { id: 'WO:1', latitude: -4, longitude: 121 },
  { id: 'WO:2', latitude: -4, longitude: 122 },
];

/** Gives a function that does something and tells to which task, by its longitude, the map then flies. */
async function buka() {
  let lain!: PetaBerandaHandle;
  function Layar({ tinggiLembar }: { tinggiLembar: number }) {
    const peta = useRef<PetaBerandaHandle>(null);
    const letak = { markers: TUGAS, posisi: null };
    const gerakkan = useKameraFokus({ ...letak, peta, offsetY: tinggiLembar / 2, tinggiTerlihat: tinggiLembar });
    const pasang = (handle: PetaBerandaHandle | null) => {
      peta.current = handle;
      if (handle) lain = handle;
    };
    return <PetaFokus ref={pasang} markers={TUGAS} gerakkan={gerakkan} tertutup={{ bawah: tinggiLembar }} />;
  }
  const { rerender } = renderPiece(<Layar tinggiLembar={300} />);
  await advanceUntil(() => testMap.props);
  act(() => testMap.drawn().onStyleLoaded?.());
  const gerak = async (lakukan: () => unknown) => {
    testMap.moves = [];
    await act(async () => void (await lakukan()));
    await advance(100);
    return testMap.moves.map(({ center }) => center?.[0]);
  };
  return {
    lain: () => lain,
    sorot: (kunci: string | null) => gerak(() => sorotkan(kunci)),
    ubahLembar: (tinggiLembar: number) => gerak(() => rerender(<Layar tinggiLembar={tinggiLembar} />)),
  };
}

beforeEach(() => stopClock());
afterEach(() => act(() => sorotkan(null)));

const kluster = { cluster: true, cluster_id: 3 };
const geometry = { type: 'Point' as const, coordinates: [123, -4] };

test.each<[string, (lain: PetaBerandaHandle) => unknown]>([
  ['a hand', () => testMap.drawn().onGesture?.()],
  [
    'a tap on a cluster',
    () => testMap.tap([123, -4], { 'osm-marker': [{ type: 'Feature', properties: kluster, geometry }] }),
  ],
  ['“Lokasi saya” or a filter', (lain) => lain.flyTo(-4, 123)],
])(
  'the map keeps the highlighted task above the sheet until %s moves it, and goes to the next one',
  async (_, pindah) => {
    const { lain, sorot, ubahLembar } = await buka();
    expect(await sorot('WO:1')).toEqual([121]);
    expect(await ubahLembar(200)).toEqual([121]);
    expect(await ubahLembar(250)).toEqual([121]);

    await act(async () => void (await pindah(lain())));
    expect(await ubahLembar(300)).toEqual([]);
    expect(await sorot('WO:2')).toEqual([122]);
    expect(await ubahLembar(200)).toEqual([122]);
    expect(await sorot('WO:1')).toEqual([121]);

    await act(async () => void (await pindah(lain())));
    expect(await sorot(null)).toEqual([]);
    expect(await sorot('WO:1')).toEqual([121]);
  },
);

test('the sheet that comes back when a popup closes does not cover the task that was just looked at', async () => {
  const { sorot, ubahLembar } = await buka();
  expect(await sorot('WO:1')).toEqual([121]);
  expect(await sorot(null)).toEqual([]);
  expect(await ubahLembar(200)).toEqual([121]);

  testMap.drawn().onGesture?.();
  expect(await sorot(null)).toEqual([]);
  expect(await ubahLembar(300)).toEqual([]);
});
