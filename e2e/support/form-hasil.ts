import type { Page } from 'playwright-core';

import type { StandIn } from '../../server';
import type { Jaringan, Saluran } from '../../server/features/jaringan/jaringan';
import { cameraPicture } from './camera';
import { jpegFile, takePhoto, withExifPosition } from './photo';
import { press } from './steps';

interface Tiang {
  latitude: number | null;
  longitude: number | null;
}

/** The patrol that an officer is on today. */
export const sesiBerjalan = ({ state }: Pick<StandIn, 'state'>) =>
  [...state.inspeksiRutin.values()].find(({ status }) => status === 'AKTIF')!;

/** From here a line is offered, with room for the phone's error. */
const DEKAT_METER = 350;

const jarak = (satu: Tiang, lain: Tiang) =>
  Math.hypot(satu.latitude! - lain.latitude!, satu.longitude! - lain.longitude!) * 111_000;

/** The poles of a line near which no other line passes, so that the form can't mistake its segment. */
function tiangSendiri({ saluran, tiang }: Jaringan, jalur: Saluran) {
  const letak = (satu: Saluran) => satu.tiang.map(({ tiangId }) => tiang.get(tiangId)!);
  const lain = saluran.filter((satu) => satu !== jalur).flatMap(letak);
  return letak(jalur).filter((satu) => lain.every((calon) => jarak(satu, calon) > DEKAT_METER));
}

/** Such a pole on the patrol's feeder. */
export function tiangTerpencil(server: StandIn): Tiang {
  const { jaringan } = server.state;
  const tujuan = sesiBerjalan(server).penyulangTujuan;
  for (const jalur of jaringan.saluran) {
    const [satu] = !tujuan || jalur.penyulang === tujuan ? tiangSendiri(jaringan, jalur) : [];
    if (satu) return satu;
  }
  throw new Error('No pole of the feeder lies apart from other lines');
}

/** A line of the inspectors' ULP that nobody has ever patrolled, with some such poles, each far from the next. */
export function jalurBelumDisusuri({ state }: StandIn) {
  const kunci = (penyulang: string | null, zona: string | null, segmen: string) => [penyulang, zona, segmen].join('|');
  const disusuri = [...state.hasilInspeksiRutin.values()].map((satu) => kunci(satu.penyulang, satu.zona, satu.segmen));
  for (const jalur of state.jaringan.saluran) {
    const { ulp, penyulangKey, zona, segmen } = jalur;
    if (ulp !== sesiBerjalan({ state }).ulp || disusuri.includes(kunci(penyulangKey, zona, segmen))) continue;
    const tiang = tiangSendiri(state.jaringan, jalur).filter((_, ke) => ke % 3 === 0);
    if (tiang.length >= 3) return { jalur, tiang };
  }
  throw new Error('No line without a patrol lies apart from the others');
}

/** A pole of a line, near which no other line passes. */
export function tiangPada(
  { state }: StandIn,
  { penyulang, zona, segmen }: Record<'penyulang' | 'zona' | 'segmen', string>,
) {
  const { jaringan } = state;
  const jalur = jaringan.saluran.find(
    (satu) => satu.penyulang === penyulang && satu.zona === zona && satu.segmen === segmen,
  )!;
  return tiangSendiri(jaringan, jalur)[0]!;
}

/** Puts the officer beside a pole. */
export const berdiriDiTiang = (page: Page, { latitude, longitude }: Tiang) =>
  page.context().setGeolocation({ latitude: latitude!, longitude: longitude!, accuracy: 5 });

/** Takes the photo of the checked point, and waits for its stamp. */
export async function ambilFotoHasil(page: Page): Promise<void> {
  await press(page, 'Ambil foto hasil inspeksi');
  await takePhoto(page);
  await page.getByText(/^Diambil /).waitFor();
}

/** Of a past patrol: picks a photo from the gallery that was taken beside a pole. */
export async function pilihFotoDiTiang(page: Page, { latitude, longitude }: Tiang): Promise<void> {
  const foto = withExifPosition(await cameraPicture(), { latitude: latitude!, longitude: longitude! });
  const [pemilih] = await Promise.all([page.waitForEvent('filechooser'), press(page, 'Pilih foto dari galeri')]);
  await pemilih.setFiles(jpegFile(foto));
  await page.getByText('Foto dari galeri').waitFor();
}

/** From the running session: opens the form beside a pole, with a photo and without anything else. */
export async function mulaiHasil(page: Page, tiang: Tiang): Promise<void> {
  await berdiriDiTiang(page, tiang);
  await press(page, 'Tambah hasil');
  await ambilFotoHasil(page);
}

/** Saves the form as soon as it can be, however often the button is tapped. */
export async function simpanHasil(page: Page): Promise<void> {
  await page.getByRole('button', { name: /^Simpan /, disabled: false }).evaluate((tombol: HTMLElement) => {
    tombol.click();
    tombol.click();
  });
  await page.getByRole('button', { name: /^Simpan (hasil|ke|koreksi)/ }).waitFor({ state: 'hidden' });
}

export const pilihKondisi = (page: Page, name: 'Baik' | 'Terdapat temuan') =>
  page.getByRole('radio', { name, exact: true }).tap();

export async function tambahItem(page: Page, jenis: string): Promise<void> {
  await page.getByPlaceholder('Cari jenis temuan…').fill(jenis);
  await page.getByRole('button', { name: jenis }).last().tap();
  await page.getByRole('button', { name: 'Hapus item 1' }).waitFor();
}
