import { setTimeout } from 'node:timers/promises';

import type { Page } from 'playwright-core';

import type { StandIn } from '../../server';
import type { Role } from '../../server/accounts/roles';
import { openDrafts, showsDrafts, startReport, untilAllSent, untilUnsent } from './home';
import { journey, type Journey } from './journey';
import { leadTo } from './router';
import { press } from './steps';
import { PATIENCE_MS } from './time-limit';

/** What a report module brings to the road that all reports take. */
export interface ModulJalan {
  /** The module's route folder. */
  rute: keyof StandIn['state']['laporan'];
  role: Role;
  /** Who reviews it; the ULP's team lead when left out. */
  penyetuju?: Role;
  /** Its tile in the menu of new reports. */
  ubin: string;
  /** Fills in the open form, photos included. */
  isi(page: Page): Promise<void>;
  /** Sends the form, and ends on the new report's detail. */
  kirim(page: Page): Promise<void>;
  /** The groups of the photos that must arrive, each as often as it has photos. */
  foto: readonly string[];
  /** On the detail of the rejected report, without a signal: changes something and sends the revision. */
  revisi(page: Page): Promise<void>;
  /** What the server's record must hold after that. */
  setelahRevisi: object;
  /** Where the module's wording differs from "Setujui" and "Kirim". */
  tombol?: { setujui?: string; kirimAlasan?: string };
  /** Further checks when the report has arrived. */
  periksa?(journey: Journey, id: string): Promise<void> | void;
}

const ALASAN = 'Catatan belum lengkap.';

export async function sampai(terpenuhi: () => boolean): Promise<void> {
  const since = performance.now();
  while (!terpenuhi()) {
    if (performance.now() - since > PATIENCE_MS) throw new Error(`Never true: ${terpenuhi.toString()}`);
    await setTimeout(100);
  }
}

/** Without a signal: fills in the form, keeps it as a draft, takes it up again and sends it. Returns the report's id. */
async function laporkan(page: Page, modul: ModulJalan): Promise<string> {
  await startReport(page, modul.ubin);
  await modul.isi(page);
  await press(page, 'Simpan Draft');
  await page.getByText('Draft tersimpan').waitFor();

  await page.goto('/');
  await openDrafts(page, 1);
  await press(page, /^Buka draft/);
  await modul.kirim(page);
  await page.getByText('Laporan belum terkirim').waitFor();
  return page.url().split('/').at(-1)!;
}

/** Every picture of the screen that comes from the phone's own files has been drawn. Those of covered screens aren't. */
async function fotoTergambar(page: Page): Promise<void> {
  await page.waitForFunction(() => {
    const lokal = [...document.images].filter((foto) => foto.src.startsWith('blob:') && foto.checkVisibility());
    return lokal.length > 0 && lokal.every(({ naturalWidth }) => naturalWidth > 0);
  });
}

/**
 * The road of a report: written without a signal, delivered once after the page was killed, rejected by the team lead,
 * revised without a signal, and approved.
 */
export function jalanLaporan(modul: ModulJalan): void {
  const { rute, role, penyetuju = 'TL_ULP', tombol = {} } = modul;
  journey(
    `a report of ${rute} made without a signal arrives once, is rejected, revised and approved`,
    async (jalan) => {
      const { server, context, page, secondPhone } = jalan;
      await context.setOffline(true);
      const id = await laporkan(page, modul);
      const rekaman = () => server.state.laporan[rute].get(id);
      if (modul.foto.length > 0) await fotoTergambar(page);

      await page.close();
      const petugas = await context.newPage();
      await petugas.goto(`/${rute}`);
      await petugas.getByRole('tab', { name: /Rekap/ }).tap();
      await petugas
        .getByLabel(/menunggu dikirim$/)
        .first()
        .waitFor();
      if (modul.foto.includes('collage')) await fotoTergambar(petugas);
      await leadTo(petugas, '/');
      await untilUnsent(petugas);
      expect(await showsDrafts(petugas)).toBe(false);
      expect(rekaman()).toBeUndefined();

      await context.setOffline(false);
      await untilAllSent(petugas);
      expect(rekaman()).toMatchObject({ status: 'PENDING' });
      expect(server.ledger.applied.map(({ type }) => type.split('.')[1])).toEqual(['create', 'workflow_transition']);
      expect(server.ledger.photos.map(({ group }) => group).sort()).toEqual([...modul.foto].sort());
      await modul.periksa?.({ ...jalan, page: petugas }, id);

      const pemeriksa = await secondPhone(penyetuju);
      await pemeriksa.goto(`/${rute}/${id}`);
      await press(pemeriksa, 'Tolak');
      await pemeriksa.getByLabel('Alasan', { exact: true }).fill(ALASAN);
      await press(pemeriksa, tombol.kirimAlasan ?? 'Kirim');
      await sampai(() => rekaman()?.status === 'REJECT');
      await press(pemeriksa, 'OK');

      await leadTo(petugas, `/${rute}/${id}`);
      await petugas.getByText(ALASAN).first().waitFor();
      await context.setOffline(true);
      await modul.revisi(petugas);
      await petugas.getByText('Perubahan belum terkirim').waitFor();
      expect(rekaman()?.status).toBe('REJECT');
      await context.setOffline(false);
      await sampai(() => rekaman()?.status === 'REVISION');
      expect(rekaman()).toMatchObject(modul.setelahRevisi);

      await leadTo(pemeriksa, `/${rute}/${id}`);
      await press(pemeriksa, tombol.setujui ?? 'Setujui');
      await press(pemeriksa, 'Lanjut');
      await sampai(() => rekaman()?.status === 'CLOSED');
    },
    { as: role, permissions: ['camera', 'geolocation'], firstTry: true },
  );
}
