import { fireEvent, screen } from '@testing-library/react-native';
import type { ReactElement } from 'react';

import { CreateEksekusiRowScreen } from '@/features/eksekusi/layar/CreateEksekusiRowScreen';
import { VARIAN_ROW } from '@/features/eksekusi/varian';
import { FormGangguanScreen } from '@/features/gangguan/layar/FormGangguanScreen';
import { bacaParamHasil } from '@/features/inspeksi-rutin/form/sasaran';
import { mulaiSesi } from '@/features/inspeksi-rutin/kirim/sesi';
import { TambahHasilScreen } from '@/features/inspeksi-rutin/layar/TambahHasilScreen';
import { CreatePenebanganEkstraScreen } from '@/features/penebangan-ekstra/layar/CreatePenebanganEkstraScreen';
import { TemuanForm } from '@/features/temuan/layar/TemuanForm';
import { drawingFaults } from '@/platform/drawing/index.node';
import { receiver } from '@/platform/location/index.node';
import type { Role } from '@/shared/auth/roles';
import { formDraft } from '@/shared/form/draft';
import type { DraftKey } from '@/shared/form/draft-id';
import { countGlobalDrafts } from '@/shared/form/draft-list';
import type { Opening } from '@/shared/form/opening';
import { stempelFoto } from '@/shared/foto/stempel/stempel';
import { advance, advanceUntil, stopClock } from '@/testing/clock';
import { sesiBaru } from '@/testing/inspeksi-rutin';
import { setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { endAtOnce } from '@/testing/put-away';
import { renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';
// Loaded here, so that compiling it doesn't count against the first test's time.
import '@/components/camera/IsiKamera';

jest.mock('@/shared/foto/stempel/stempel', () => ({ stempelFoto: jest.fn() }));

/** Takes the form's first photo, whose stamp never comes. */
async function takePhoto(): Promise<void> {
  jest.mocked(stempelFoto).mockReturnValue(new Promise(() => {}));
  fireEvent.press(screen.getAllByRole('button', { name: /^(Tap untuk ambil|Ambil) foto/ })[0]!);
  await advanceUntil(() => screen.queryByRole('button', { name: 'Jepret foto' }));
  await advance(300);
  fireEvent.press(screen.getByRole('button', { name: 'Jepret foto' }));
  await advanceUntil(() => jest.mocked(stempelFoto).mock.calls.length > 0);
}

const row = (opening: Opening) => <CreateEksekusiRowScreen varian={VARIAN_ROW} opening={opening} temuanId="" />;
const result = () => <TambahHasilScreen param={bacaParamHasil({ tier: '1' })} />;

beforeEach(async () => {
  await emptyPhone();
  stopClock();
  setSinyal(false);
  // The shots of this camera have no pixels to brighten.
  drawingFaults.add(/draw/);
  jest.mocked(stempelFoto).mockReset();
  receiver.position = { latitude: -0.5, longitude: 117.15, accuracy: 5, timestamp: Date.now() };
});

test.each<[string, Role, DraftKey, string, (opening: Opening) => ReactElement]>([
  ['a ROW report', 'HAR_ROW', 'eksekusi-row', 'Catatan', row],
  [
    'a finding',
    'INSPEKSI',
    'temuan',
    'Deskripsi singkat',
    (opening) => <TemuanForm opening={opening} objek="JARINGAN" />,
  ],
  [
    'extra felling',
    'TL_ULP',
    'penebangan-ekstra',
    'Catatan',
    (opening) => <CreatePenebanganEkstraScreen opening={opening} />,
  ],
  ['a patrol’s result', 'INSPEKSI', 'hasil-patroli', 'Catatan', result],
  ['an outage', 'TL_ULP', 'gangguan', 'Deskripsi', (opening) => <FormGangguanScreen opening={opening} />],
])('%s is there again when the phone goes off while its photo is stamped', async (_, role, module, field, draw) => {
  signIn({ role });
  if (module === 'hasil-patroli') await mulaiSesi(sesiBaru());
  const url = `/${module}/create`;
  const first = renderScreen(draw({ kind: 'new' }), { url });
  await advanceUntil(() => screen.queryByLabelText(field));
  fireEvent.changeText(screen.getByLabelText(field), 'Dekat parit');
  await takePhoto();
  await endAtOnce(first);

  const [draft] = await formDraft.list(module, 'u1');
  const isListed = (await countGlobalDrafts('u1')) === 1;
  renderScreen(draw(isListed ? { kind: 'draft', draftId: draft!.id } : { kind: 'new' }), { url });
  await advanceUntil(() => screen.queryByDisplayValue('Dekat parit'));
  expect(screen.getAllByRole('button', { name: /^Lihat / })).toHaveLength(1);
});
