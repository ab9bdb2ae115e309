import { act, fireEvent, screen } from '@testing-library/react-native';

import { TITIK_KOSONG } from '@/components/form/titik/aturan';
import { createForm } from '@/shared/form/form';
import type { Opening } from '@/shared/form/opening';
import { usePenampungLokasi } from '@/shared/lokasi/penampung';
import { wilayahMemory } from '@/shared/wilayah/wilayah-memory';
import { emptyPhone } from '@/testing/phone';
import { renderPiece } from '@/testing/render';
import { deliver, emptyReplica } from '@/testing/replika';
import { signIn } from '@/testing/sign-in';

import { BagianWilayah } from './BagianWilayah';

const KOTA = { up3: 'Lawaro', ulp: 'Lawaro Kota', penyulang: 'Mawar', zona: 'Z1', segmen: 'Segmen Balai' };
const TOMPEHA = { ...KOTA, ulp: 'Tompeha', segmen: 'Segmen Dermaga' };

beforeAll(emptyPhone);
beforeEach(emptyReplica);

test.each<[string, Opening, { segmen: string; ulpTetap: boolean }]>([
  ['an edit stays in the unit', { kind: 'edit', id: 'L1', mode: 'edit' }, { segmen: 'Segmen Balai', ulpTetap: true }],
  ['a draft can still move', { kind: 'draft', draftId: 'd_1_a' }, { segmen: 'Segmen Dermaga', ulpTetap: false }],
])('after its author’s move, %s, and the segments of that are offered', async (_, opening, { segmen, ulpTetap }) => {
  signIn({ ulp: 'Tompeha' });
  await deliver('master_penyulang', [KOTA, TOMPEHA]);
  const form = createForm(opening, { ...TITIK_KOSONG, ...KOTA, segmen: 'Segmen Pasar', subUlp: '' }, 'filling');
  function Layar() {
    return <BagianWilayah form={form} lokasi={usePenampungLokasi()} memory={wilayahMemory} unitTetap />;
  }
  renderPiece(<Layar />);
  // The last areas are read from the phone once the shortcuts are drawn.
  await act(async () => {
    fireEvent.press(screen.getByRole('button', { name: /^Ubah wilayah/ }));
    await wilayahMemory.list('u1');
  });
  fireEvent.press(screen.getByText('Pilih manual'));
  expect(screen.getByRole('button', { name: /^ULP/, disabled: ulpTetap })).toBeTruthy();

  const cari = screen.getByPlaceholderText('Cari segmen, penyulang, atau zona…');
  fireEvent(cari, 'focus');
  fireEvent.changeText(cari, 'Segmen');
  expect(screen.getAllByText(/^Segmen (Balai|Dermaga)$/).map(({ props }) => props.children as string)).toEqual([
    segmen,
  ]);
});
