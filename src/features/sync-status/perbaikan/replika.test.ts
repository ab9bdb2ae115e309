import type { TestReplica } from '@/platform/replica/index.node';
import { useAuth } from '@/shared/auth/store';
import { useNetStore } from '@/shared/network/net';
import { getPowerSync } from '@/shared/replica/powersync';
import { useDialogs } from '@/shared/ui/dialog/dialog';
import { withStandIn } from '@/testing/stand-in';

import { cekWilayahDataAset } from '../data/wilayah-aset';
import { resetDataLokal, resetUlang } from './replika';

const replica = getPowerSync() as TestReplica;
const standIn = withStandIn({ data: 'demo', shared: true });
const jumlahGardu = async () => (await replica.all('SELECT id FROM aset_gardu')).length;
beforeEach(() => {
  standIn.signIn('fajar');
  useNetStore.setState({ isConnected: true });
  useDialogs.setState({ waiting: [] });
  replica.put(
    'aset_gardu',
    ['KOTA', 'DESA', 'KOTA'].map((ulp_key, id) => ({ id: `${id}`, ulp_key, up3_key: 'UTARA' })),
  );
});

describe.each([
  ['the monitor', resetUlang],
  ['the master screen', () => resetDataLokal(() => Promise.resolve())],
])('a reset on %s', (_, reset) => {
  test.each([
    ['without a signal', () => useNetStore.setState({ isConnected: false })],
    ['without a server session', () => useAuth.setState({ sesiServer: false })],
    ['behind the login page of a Wi-Fi', () => standIn.server.fail({ path: '/api/powersync/token', how: 'html' })],
  ])('wipes nothing %s', async (_, halangi) => {
    halangi();
    await reset();
    expect(await jumlahGardu()).toBe(3);
    expect(useDialogs.getState().waiting).toMatchObject([{ title: 'Gagal reset' }]);
  });

  test('empties it and connects again when the server is there', async () => {
    await reset();
    expect([await jumlahGardu(), replica.status.connected]).toEqual([0, true]);
    expect(useDialogs.getState().waiting.map(({ title }) => title)).not.toContain('Gagal reset');
  });
});

test.each([
  ['YANTEK', 'ulp  Desa', null, null],
  ['YANTEK', 'ULP Pantai', null, { milikWilayahLain: 'ULP KOTA', wilayahSaya: 'ULP PANTAI' }],
  ['TL_UP3', 'all', 'UP3 Selatan', { milikWilayahLain: 'UP3 UTARA', wilayahSaya: 'UP3 SELATAN' }],
  ['ADMIN', 'Pantai', null, null],
  ['YANTEK', null, null, null],
] as const)('whose register it is for a %s of %s, %s', async (role, ulp, up3, hasil) => {
  expect(await cekWilayahDataAset({ role, ulp, up3 })).toEqual(hasil);
});
