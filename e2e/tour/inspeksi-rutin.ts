/*
 * Lists the routine inspection screens to visit, each as an address, a role and the taps that
 * bring the screen into the wanted state. Where a stop needs a certain session, its address is a
 * function that searches the server's state, so no session id is written down here. The helpers
 * above the list do the tapping and waiting that several stops share or that take more than one
 * line. A stop can also change the server's state first, as the one with an emptied session does.
 */
import type { Page } from 'playwright-core';

import type { SesiRutin } from '../../server/features/inspeksi-rutin/sesi';
import { press } from '../support/steps';
import type { Scene, Stop, Visit } from '../support/tour/stop';

/**
 * The values come in the order of insertion, so after the reversal the session that was put in
 * last is first. The spread makes a new array, and reversing it leaves the state as it was.
 */
const semua = ({ server }: Scene) => [...server.state.inspeksiRutin.values()].reverse();

/**
 * Gives back a function, not an address: the search runs once a scene is passed in, on the
 * sessions the server holds at that time. Where several sessions match, the one inserted last
 * wins. Where none does, reading the id throws, so the demo data must hold a match for each
 * condition below.
 */
const alamat = (cocok: (sesi: SesiRutin) => boolean) => (scene: Scene) =>
  `/inspeksi-rutin/${semua(scene).find(cocok)!.id}`;

const aktif = alamat(({ status }) => status === 'AKTIF');
/**
 * The tier is checked too, as a finished session of another tier would otherwise do.
 */
const selesai = alamat(({ tier, status }) => tier === 1 && status === 'SELESAI');
/**
 * Asks for exactly two entries in alat, so a session with one or three does not match. The status
 * plays no part.
 */
const berukur = alamat(({ alat }) => alat.length === 2);
const batal = alamat(({ status }) => status === 'DIBATALKAN');
const role = 'TL_ULP';
const SUSULAN = '/inspeksi-rutin/susulan';
const PENYULANG = '/inspeksi-rutin/penyulang?p=Anggrek';

/**
 * The callers pass a pattern tied to the start of the label, so whatever follows the word does not
 * matter.
 */
const tab = (page: Page, name: RegExp) => page.getByRole('tab', { name }).tap();

/**
 * Opens the dialog first and then looks for the button inside it alone, so a button of the same
 * name on the page behind cannot be hit.
 */
async function kelola(page: Page, aksi: RegExp): Promise<void> {
  await press(page, /^Kelola sesi/);
  await page.getByRole('dialog').getByRole('button', { name: aksi }).tap();
}

/**
 * The const assertion keeps the role a literal type when it is spread into a stop; a plain object
 * would widen it to string.
 */
const patroli = { role: 'INSPEKSI' } as const;
/** Has a running patrol. */
const berpatroli = { role: 'INSPEKTOR' } as const;

/** The home leads on to the running patrol, and this goes back. */
async function kembaliDariSesi({ page }: Visit): Promise<void> {
  // Waiting for the session's heading makes sure that the next press goes back from the session,
  // not from the home that leads there.
  await page.getByRole('heading', { name: /^Sesi Patroli/ }).waitFor();
  await press(page, 'Kembali');
  await page.getByText('Sesi sedang berjalan').waitFor();
}

/** Taps the substation that is nearest to the middle of the map, but not in it: there, the patrol's last result takes the tap. */
async function ketukGardu({ page, server }: Visit): Promise<void> {
  // The selector matches only a map marked as drawn, so reading the attribute waits for that. Its
  // four numbers are taken in the order west, south, east, north.
  const peta = page.locator('[data-bounds][data-drawn=true]').first();
  const [barat, selatan, timur, utara] = (await peta.getAttribute('data-bounds'))!.split(',').map(Number) as [
    number,
    number,
    number,
    number,
  ];
  const { x, y, width, height } = (await peta.boundingBox())!;
  // Measures in fractions of the map's width and height, not in pixels or degrees; the middle is
  // 0.5, 0.5.
  const jarak = (titik: { datar: number; tegak: number }) => Math.hypot(titik.datar - 0.5, titik.tegak - 0.5);
  // Turns each position into fractions of the map, across from the west edge and down from the
  // north edge, as screen coordinates run. With edges at 120 and 124, longitude 121 gives 0.25. At
  // half height that lies 0.25 from the middle, so it stays; a point at 0.55 lies 0.05 away and is
  // dropped. The sort then puts the nearest of the rest first.
  const [gardu] = [...server.state.gardu.values()]
    .map(({ latitude, longitude }) => ({
      datar: (longitude! - barat) / (timur - barat),
      tegak: (utara - latitude!) / (utara - selatan),
    }))
    .filter((titik) => jarak(titik) > 0.1)
    .sort((a, b) => jarak(a) - jarak(b));
  // The fractions are scaled to the map's box and moved by its corner: 0.25 on a map 400 wide that
  // starts at x 10 is tapped at 110.
  await page.touchscreen.tap(x + gardu!.datar * width, y + gardu!.tegak * height);
  // This button shows that the tap has hit a substation; without it the stop fails here.
  await page.getByRole('button', { name: 'Inspeksi gardu' }).waitFor();
}

export const stops: Stop[] = [
  { name: 'beranda', address: '/inspeksi-rutin', ...patroli, long: true },
  {
    name: 'beranda belum dimuat',
    address: '/inspeksi-rutin',
    ...patroli,
    alone: true,
    offline: true,
    // The picture has to wait for this message, which takes the place of the history while there
    // is no signal.
    steps: ({ page }) => page.getByText(/^Riwayat patroli periode ini tidak ada di HP ini/).waitFor(),
  },
  {
    name: 'beranda segmen terlambat',
    address: '/inspeksi-rutin',
    role,
    long: true,
    steps: ({ page }) => press(page, /^Terlambat: /),
  },
  {
    name: 'beranda rekap',
    address: '/inspeksi-rutin',
    role,
    steps: ({ page }) => tab(page, /^Rekap/),
  },
  { name: 'beranda dengan sesi', address: '/inspeksi-rutin', ...berpatroli, steps: kembaliDariSesi },
  { name: 'beranda tier 2', address: '/inspeksi-tier-2', ...patroli },
  { name: 'mulai', address: '/inspeksi-rutin?mulai=1', ...patroli },
  { name: 'mulai tier 2', address: '/inspeksi-tier-2', ...patroli, steps: ({ page }) => press(page, 'Mulai Patroli') },
  { name: 'sesi berjalan', address: '/inspeksi-rutin/sesi?tier=1', ...berpatroli },
  {
    name: 'sesi berjalan rekap',
    address: '/inspeksi-rutin/sesi?tier=1',
    ...berpatroli,
    steps: ({ page }) => tab(page, /^Rekap/),
  },
  { name: 'gardu di peta sesi', address: '/inspeksi-rutin/sesi?tier=1', ...berpatroli, steps: ketukGardu },
  {
    name: 'selesaikan',
    address: '/inspeksi-rutin/sesi?tier=1',
    ...berpatroli,
    steps: ({ page }) => press(page, 'Selesai sesi'),
  },
  { name: 'peta', address: aktif, role },
  { name: 'rekap', address: berukur, role, steps: ({ page }) => tab(page, /^Rekap/) },
  { name: 'temuan', address: selesai, role, steps: ({ page }) => tab(page, /^Temuan/) },
  {
    name: 'hasil berukur',
    address: berukur,
    role,
    async steps({ page }) {
      await tab(page, /^Rekap/);
      // A session can have several results, and a tap on a locator that matches more than one
      // element throws, hence the first one.
      await page
        .getByRole('button', { name: /^Detail hasil/ })
        .first()
        .tap();
    },
  },
  { name: 'kelola', address: selesai, role, steps: ({ page }) => press(page, /^Kelola sesi/) },
  { name: 'ubah', address: selesai, role, steps: ({ page }) => kelola(page, /^Ubah/) },
  { name: 'batalkan', address: selesai, role, steps: ({ page }) => kelola(page, /^Batalkan/) },
  { name: 'buka lagi', address: selesai, role, steps: ({ page }) => kelola(page, /^Buka lagi/) },
  { name: 'dibatalkan', address: batal, role, steps: ({ page }) => tab(page, /^Rekap/) },
  { name: 'pulihkan', address: batal, role, steps: ({ page }) => press(page, 'Pulihkan sesi') },
  { name: 'hapus permanen', address: batal, role, steps: ({ page }) => kelola(page, /^Hapus permanen/) },
  {
    name: 'kosong',
    address: aktif,
    role,
    // Empties the very session that the address leads to, as both searches take the first AKTIF
    // one from the same reversed list. Setting the length clears the array in place, within the
    // server's state.
    prepare: (scene) => (semua(scene).find(({ status }) => status === 'AKTIF')!.hasil.length = 0),
    steps: ({ page }) => tab(page, /^Rekap/),
  },
  { name: 'penyulang', address: PENYULANG, role, long: true },
  { name: 'penyulang segmen', address: PENYULANG, role, long: true, steps: ({ page }) => tab(page, /^Segmen/) },
  { name: 'penyulang temuan', address: PENYULANG, role, steps: ({ page }) => tab(page, /^Temuan/) },
  { name: 'penyulang patroli', address: PENYULANG, role, steps: ({ page }) => tab(page, /^Patroli/) },
  {
    name: 'penyulang satu zona',
    address: PENYULANG,
    role,
    async steps({ page }) {
      await press(page, /^Zona/);
      // The exact match keeps out labels such as Zona 10. The same text can stand in more than one
      // place, and the last in the document is taken.
      await page.getByText('Zona 1', { exact: true }).last().tap();
      // The way back to all zones shows that the choice has taken effect.
      await page.getByRole('button', { name: 'Lihat semua zona' }).waitFor();
    },
  },
  { name: 'penyulang belum dipilih', address: '/inspeksi-rutin/penyulang', role, offline: true },
  { name: 'susulan', address: SUSULAN, role, alone: true },
  {
    name: 'simpan susulan',
    address: SUSULAN,
    role: 'TL_UP3',
    alone: true,
    // Nothing is filled in before the press, so it meets the form just as it opens.
    steps: ({ page }) => press(page, 'Simpan susulan'),
  },
  { name: 'tidak ditemukan', address: '/inspeksi-rutin/tidak-ada', role, expectedErrors: /404/ },
];
