import { parseArgs } from 'node:util';

import { POSISI_DEMO } from './demo/wilayah';
import { startServer, type StandIn } from './index';

/** Where the app looks for a server when its build names none. */
const PORT = '4100';

const { values } = parseArgs({
  options: {
    port: { type: 'string', default: PORT },
    data: { type: 'string', default: 'demo' },
    web: { type: 'string' },
    /** How many there are in the demo data; of reports, in each module. */
    laporan: { type: 'string' },
    gardu: { type: 'string' },
    temuan: { type: 'string' },
    'work-order': { type: 'string' },
  },
});

startServer({
  port: Number(values.port),
  data: values.data === 'kosong' ? 'kosong' : 'demo',
  jumlahLaporan: angka(values.laporan),
  jumlahGardu: angka(values.gardu),
  jumlahTemuan: angka(values.temuan),
  jumlahWorkOrder: angka(values['work-order']),
  webRoot: values.web,
  log: console.log,
  controls: true,
}).then(introduce, (failure: Error) => {
  console.error(failure.message);
  process.exitCode = 1;
});

function angka(teks: string | undefined) {
  return teks ? Number(teks) : undefined;
}

function introduce({ url, accounts }: StandIn) {
  const rows = accounts.map(
    ({ username, role, unit, forTrying }) => `  ${username.padEnd(7)}${role.padEnd(16)}${unit.padEnd(13)}${forTrying}`,
  );
  // Without the browser app it has no page to open.
  const name = values.web ? 'Dorirur' : 'Stand-in server';
  console.log(`\n${name}: ${url}\n\nAccounts, all with the password "${accounts[0]?.password}":\n${rows.join('\n')}\n`);
  // The browser's own position would be far from all work, and in its own zone a list and a detail may show different times.
  console.log(
    `Before you sign in, set in the browser's developer tools (Sensors):\n  Position     ${POSISI_DEMO.join(', ')}\n  Timezone ID  Asia/Makassar\n`,
  );
}
