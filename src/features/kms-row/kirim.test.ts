import { ulangiMutasi } from '@/features/sync-status/perbaikan/antrean';
import { bacaTerbaru } from '@/shared/laporan/baca-terbaru';
import { editLaporan } from '@/shared/laporan/edit';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { tickSekali } from '@/shared/mutation-queue/worker/worker';
import { setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';

import { pelapor } from '../../../server/testing/laporan';
import { kmsRowApi } from './data';
import { isianDariLaporan, type IsianKms } from './form/isian';
import { perubahanKms } from './kirim';
import { ruasKosong } from './ruas';

const standIn = withStandIn();
beforeEach(emptyPhone);

const RUAS = { penyulang: 'Anggrek', zona: 'Zona 1', segmen: 'Jl. Merdeka' };
const RUAS_LAIN = { penyulang: 'Melati', zona: 'Zona 9', segmen: 'Jl. Pantai' };

test.each<[string, Partial<IsianKms>, object, object]>([
  [
    'a realised length, after the report became a plan again',
    { realisasiKms: '5' },
    { tahap: 'Rencana', realisasiKms: null },
    { tahap: 'Realisasi', realisasiKms: 5 },
  ],
  [
    'another segment, after the report was moved to another unit',
    { ruas: [ruasKosong({ ...RUAS, segmen: 'Jl. Baru' })] },
    { ulp: 'Mandiga', up3: 'Mandiga', ruas: [RUAS_LAIN], ...RUAS_LAIN },
    { ulp: 'Lawaro Kota', up3: 'Lawaro', segmen: 'Jl. Baru' },
  ],
])(
  '%s: the colleague’s change stands, and only a retry brings the officer’s, whole',
  async (_, isian, rekan, milik) => {
    standIn.signIn('eko');
    const awal = { tahap: 'Realisasi', realisasiKms: 1, ruas: [RUAS] };
    const { laporan } = await (await pelapor(standIn.server, 'eko', 'kms-row')).buat(awal);
    const asli = (await bacaTerbaru(kmsRowApi, laporan.id)).data!;
    setSinyal(false);
    const changes = perubahanKms(asli, { ...isianDariLaporan(asli), ...isian });
    await editLaporan({ modul: 'kms_row', laporanId: laporan.id, asli, changes, noWait: true });
    await (await pelapor(standIn.server, 'adi', 'kms-row')).ubah(laporan.id, { ...rekan, catatan: 'dari rekan' });

    setSinyal(true);
    await tickSekali();
    expect(laporan).toMatchObject(rekan);
    await ulangiMutasi((await getMutations())[0]!.id);
    await tickSekali();
    expect(laporan).toMatchObject({ ...milik, catatan: 'dari rekan' });
  },
);
