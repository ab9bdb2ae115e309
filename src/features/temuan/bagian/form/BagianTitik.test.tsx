import { titikDari } from '@/components/form/titik/aturan';
import { createForm } from '@/shared/form/form';
import { openMapAtRoughPlace, renderWithPlace, ROUGH_PLACE } from '@/testing/place';

import { isianBaru, type IsianTemuan } from '../../form/isian';
import { BagianTitik } from './BagianTitik';

test('a map that is opened while the phone knows its place only roughly goes to the exact place when that is known', async () => {
  const isian = { ...isianBaru('2026-01-01', 'JARINGAN'), ...titikDari(ROUGH_PLACE, 'GPS') };
  const form = createForm<IsianTemuan>({ kind: 'new' }, isian, 'filling');
  renderWithPlace((lokasi) => <BagianTitik form={form} lokasi={lokasi} />);
  expect(await openMapAtRoughPlace()).toEqual([-3.41]);
});
