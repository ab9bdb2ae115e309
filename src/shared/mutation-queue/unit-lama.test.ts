import { editLaporan } from '@/shared/laporan/edit';
import { bacaRow, HEADER_ROW, setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';

import { pelapor } from '../../../server/testing/laporan';
import { getMutations } from './queue/baca';
import { retryNow } from './queue/enqueue';
import { tickSekali } from './worker/worker';

const standIn = withStandIn();
let laporanId: string;

const diServer = () => standIn.server.state.laporan['eksekusi-row'].get(laporanId)!;
const namaDikirim = () => {
  const { payload } = standIn.server.ledger.applied.find(({ type }) => type === 'eksekusi_row.edit')!;
  return Object.keys((payload as { changes: object }).changes);
};
const antrean = async () => (await getMutations()).map(({ status }) => status);

const pindahkan = (siapa: string, ulp: string) =>
  ([...standIn.server.state.accounts.values()].find(({ username }) => username === siapa)!.ulp = ulp);

/** Joko belongs to another unit from now on, and the server forgets that he has ever had this one. */
function pindahkanJoko(): void {
  pindahkan('joko', 'Tompeha');
  standIn.server.state.pernahDi.clear();
}

async function perbaiki(changes: object): Promise<void> {
  setSinyal(false);
  const asli = (await bacaRow(laporanId)).data!;
  const isi = { ...HEADER_ROW, ...changes };
  await editLaporan({ modul: 'eksekusi_row', laporanId, asli, changes: isi, ajukanDari: 'REJECT' });
}

beforeEach(async () => {
  await emptyPhone();
  standIn.signIn('joko');
  laporanId = (await (await pelapor(standIn.server, 'joko', 'eksekusi-row')).buat()).laporan.id;
  diServer().status = 'REJECT';
  await bacaRow(laporanId);
});

test.each<[string, () => Promise<unknown>]>([
  [
    'after his move',
    async () => {
      pindahkanJoko();
      standIn.signIn('joko');
      await perbaiki({ jumlah: 9 });
    },
  ],
  [
    'before it, without a signal',
    async () => {
      await perbaiki({ jumlah: 9 });
      pindahkanJoko();
      standIn.signIn('joko');
    },
  ],
  [
    'before it, and the phone doesn’t know of it yet',
    async () => {
      await perbaiki({ jumlah: 9 });
      pindahkanJoko();
    },
  ],
  [
    'in its segment',
    async () => {
      await perbaiki({ jumlah: 9, segmen: 'Segmen Pasar' });
      pindahkanJoko();
    },
  ],
])('a rejected report that its author corrects %s arrives in its old unit, and is submitted', async (_, lakukan) => {
  await lakukan();
  setSinyal(true);
  await tickSekali();
  expect(await antrean()).toEqual(['sync_scheduled', 'sync_scheduled']);
  expect(diServer()).toMatchObject({ jumlah: 9, ulp: 'Lawaro Kota', status: 'REVISION' });
  expect(namaDikirim()).toEqual(expect.not.arrayContaining(['up3', 'ulp']));
});

test('an edit in the author’s own unit names it, as the form does', async () => {
  await perbaiki({ jumlah: 9 });
  setSinyal(true);
  await tickSekali();
  expect(namaDikirim()).toEqual(expect.arrayContaining(['up3', 'ulp']));
});

test('when a leader has moved the report meanwhile, a retry brings its segment back with its unit', async () => {
  await perbaiki({ segmen: 'Segmen Pasar' });
  pindahkan('eko', 'ALL');
  const eko = await pelapor(standIn.server, 'eko', 'eksekusi-row');
  expect(await eko.ubah(laporanId, { ulp: 'Batulengi', segmen: 'Segmen Dermaga' })).toMatchObject({ status: 'ok' });
  pindahkan('joko', 'Tompeha');
  standIn.signIn('joko');
  setSinyal(true);
  await tickSekali();
  const [edit] = await getMutations();
  expect(edit).toMatchObject({ status: 'failed_permanent', error_category: 'conflict' });
  await retryNow(edit!.id);
  await tickSekali();
  expect(diServer()).toMatchObject({ ulp: 'Lawaro Kota', segmen: 'Segmen Pasar' });
});
