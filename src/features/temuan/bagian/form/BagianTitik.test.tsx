import { act, fireEvent, screen } from '@testing-library/react-native';

import { SumberLokasi } from '@/components/form/SumberLokasi';
import { titikDari } from '@/components/form/titik/aturan';
import { receiver } from '@/platform/location/index.node';
import { testMap } from '@/platform/map/index.node';
import { createForm } from '@/shared/form/form';
import { usePenampungLokasi } from '@/shared/lokasi/penampung';
import { advance, stopClock } from '@/testing/clock';
import { renderPiece } from '@/testing/render';

import { isianBaru, type IsianTemuan } from '../../form/isian';
import { BagianTitik } from './BagianTitik';
// The map fetches it when it opens. On a busy machine that would take longer than a test may.
import '@/components/lokasi/pemilih/PemilihKoordinat';

const KASAR = { latitude: -3.4, longitude: 114.5 };

test('a map that is opened while the phone knows its place only roughly goes to the exact place when that is known', async () => {
  stopClock();
  receiver.position = null;
  const isian = { ...isianBaru('2026-01-01', 'JARINGAN'), ...titikDari(KASAR, 'GPS') };
  const form = createForm<IsianTemuan>({ kind: 'new' }, isian, 'filling');
  function Layar() {
    const lokasi = usePenampungLokasi();
    return (
      <>
        <SumberLokasi penampung={lokasi} />
        <BagianTitik form={form} lokasi={lokasi} />
      </>
    );
  }
  renderPiece(<Layar />);
  await advance(1000);
  act(() => receiver.moveTo({ ...KASAR, accuracy: 900, timestamp: Date.now() }));
  fireEvent.press(screen.getByRole('button', { name: /pilih di peta/i }));
  await advance(1000);
  act(() => testMap.drawn().onStyleLoaded?.());
  act(() => receiver.moveTo({ latitude: -3.41, longitude: 114.5, accuracy: 8, timestamp: Date.now() }));
  await advance(1000);
  expect(testMap.moves.slice(-1).map(({ center }) => center?.[1])).toEqual([-3.41]);
});
