import { setTimeout as sleep } from 'node:timers/promises';

import type * as Auth from '../../src/shared/auth/store';
import type * as DraftList from '../../src/shared/form/draft-list';
import type * as Outbox from '../../src/shared/mutation-queue/queue/baca';
import type { App } from './support/app';
import { startReport, untilHome } from './support/home';
import { journey } from './support/journey';
import { accountNamed, enterApp } from './support/steps';

async function fillIn(app: App): Promise<void> {
  await startReport(app, 'KMS ROW');
  await app.type('Rencana', '1,5');
  // Right after its start the app is busy for a moment. Then it may fill in the segment of the last report. It shares this
  // process, so on a slow machine these turns take longer too.
  for (let turn = 0; turn < 50; turn++) await sleep(20);
  if (!app.texts().includes('Penyulang *')) return;
  for (const [row, option] of Object.entries({ Penyulang: 'Anggrek', Zona: 'Zona 1', Segmen: 'Sekolah Kenari' })) {
    await app.press(`${row} *`);
    await app.press(option);
  }
}

async function send(app: App): Promise<void> {
  await app.press('Kirim Rencana');
  await app.see('Laporan KMS berhasil dibuat');
}

/** How many drafts the phone offers, and how many new reports it holds. */
async function stored(app: App): Promise<{ drafts: number; reports: number }> {
  const { useAuth } = app.load<typeof Auth>('src/shared/auth/store.ts');
  const { countGlobalDrafts } = app.load<typeof DraftList>('src/shared/form/draft-list.ts');
  const { getMutations } = app.load<typeof Outbox>('src/shared/mutation-queue/queue/baca.ts');
  const rows = await getMutations({ resourceType: 'kms_row' });
  return {
    drafts: await countGlobalDrafts(useAuth.getState().user!.id),
    reports: rows.filter(({ type }) => type === 'kms_row.create').length,
  };
}

journey('a report whose phone goes off at any moment is a draft or stored, and never both', async (phone) => {
  const { server, device, open } = phone;
  const officer = accountNamed(server, 'eko');
  await enterApp(open(), officer);
  device.hasSignal = false;

  // Most things happen in the moment after the button was pressed.
  const rounds = ['typed', 'sending', 'sending', 'sending', 'sending', 'sent'] as const;
  for (const [before, round] of rounds.entries()) {
    let app = open();
    await fillIn(app);
    if (round === 'sending') await app.press('Kirim Rencana');
    if (round === 'sent') await send(app);
    const moment = Math.random() * 300;
    await sleep(moment);

    app = open();
    await untilHome(app, officer);
    const { drafts, reports } = await stored(app);
    expect({ round, moment, stored: drafts + reports }).toEqual({ round, moment, stored: before + 1 });
  }
});

journey('a report that was left, saved as a draft or sent leaves nothing else behind', async (phone) => {
  const { server, device, open } = phone;
  const officer = accountNamed(server, 'eko');
  let app = open();
  await enterApp(app, officer);
  app.setSignal(false);
  async function expectStored(expected: Awaited<ReturnType<typeof stored>>): Promise<void> {
    await untilHome(app, officer);
    expect(await stored(app)).toEqual(expected);
  }

  await fillIn(app);
  app.back();
  await app.press('Buang');
  await expectStored({ drafts: 0, reports: 0 });
  await fillIn(app);
  await app.press('Simpan Draft');
  await app.press('OK');
  await expectStored({ drafts: 1, reports: 0 });
  await fillIn(app);
  await send(app);
  await app.press('Kembali');
  await expectStored({ drafts: 1, reports: 1 });

  device.hasSignal = false;
  app = open();
  await expectStored({ drafts: 1, reports: 1 });
});
