import { fireEvent, screen } from '@testing-library/react-native';

import { databaseFaults } from '@/platform/database/index.node';
import { getDb } from '@/shared/db/sqlite';
import { writeCache } from '@/shared/offline/write-cache';
import { advanceUntil } from '@/testing/clock';
import { setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { DaftarTugas } from './DaftarTugas';
import { useAntreanEksekutor } from './use-antrean';
import { useTabTugas } from './use-tab-tugas';
import { useSaringFokus } from '../saring/use-saring-fokus';

function Layar() {
  const antrean = useAntreanEksekutor(null, '2026-01-05');
  return <DaftarTugas antrean={antrean} tab={useTabTugas(antrean.baris, useSaringFokus())} hariIni="2026-01-05" />;
}

test('when the phone can’t be read, the queue says so and offers no task, which may have been reported', async () => {
  await emptyPhone();
  signIn({ id: 'u1', role: 'HAR_ROW' });
  const tugas = { sumber: 'TEMUAN', id: 't1', kode: 'T-1', jenis: 'temuan_vegetasi', statusTampil: 'DITUGASKAN' };
  await writeCache(getDb(), 'u1', [{ kind: 'kotak_tugas#list', resourceId: 'TEMUAN:t1', data: tugas }], Date.now());
  setSinyal(false);
  databaseFaults.add(/mutation_queue/);
  renderScreen(<Layar />);
  await advanceUntil(() => screen.queryByText(/^Data di HP ini tidak bisa dibaca/));
  databaseFaults.clear();
  fireEvent.press(screen.getByText('Coba lagi'));
  await advanceUntil(() => screen.queryByText(/T-1|Temuan Vegetasi/));
});
