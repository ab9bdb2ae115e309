import { describeInZones } from '@/testing/zones';

import { bacaBarisServer } from '../rekaman';
import { isianDari, isiDari } from './isian';

describeInZones(() => {
  test('an outage of shortly after midnight keeps its day and time in WITA, on every phone', () => {
    const server = { id: 'g1', status: 'AKTIF', waktuKejadian: '2026-01-04T16:30:20.000Z', penyulang: 'Anggrek' };
    const isian = isianDari(bacaBarisServer(server)!, [], { dariServer: true });
    expect([isian.tanggal, isian.jam]).toEqual(['2026-01-05', '00:30']);
    expect(isiDari(isian).waktuKejadian).toBe(server.waktuKejadian);
    expect(isiDari({ ...isian, jam: '00:45' }).waktuKejadian).toBe('2026-01-05T00:45:00+08:00');
  });
});
