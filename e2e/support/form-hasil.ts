import { readFileSync } from 'node:fs';

import type { Page } from 'playwright-core';

import type { StandIn } from '../../server';
import { cameraPicture } from './camera';
import { jpegFile, takePhoto, withExifPosition } from './photo';
import { press } from './steps';

interface Tiang {
  latitude: number | null;
  longitude: number | null;
}

/** The patrol that an officer is on today. */
export const sesiBerjalan = ({ state }: StandIn) =>
  [...state.inspeksiRutin.values()].find(({ status }) => status === 'AKTIF')!;

const DEKAT_METER = 350;

const jarak = (satu: Tiang, lain: Tiang) =>
  Math.hypot(satu.latitude! - lain.latitude!, satu.longitude! - lain.longitude!) * 111_000;

/** A pole of the patrol's feeder near which no other line passes, so that the form can't mistake its segment. */
export function tiangTerpencil(server: StandIn): Tiang {
  const { saluran, tiang } = server.state.jaringan;
  const tujuan = sesiBerjalan(server).penyulangTujuan;
  const letak = saluran.map((satu) => satu.tiang.map(({ tiangId }) => tiang.get(tiangId)!));
  const sendiri = (satu: Tiang, milik: number) =>
    letak.every((lain, ke) => ke === milik || lain.every((calon) => jarak(satu, calon) > DEKAT_METER));
  return letak.flatMap((milik, ke) =>
    tujuan && saluran[ke]!.penyulang !== tujuan ? [] : milik.filter((satu) => sendiri(satu, ke)),
  )[0]!;
}

/** Puts the officer beside a pole. */
export const berdiriDiTiang = (page: Page, { latitude, longitude }: Tiang) =>
  page.context().setGeolocation({ latitude: latitude!, longitude: longitude!, accuracy: 5 });

/** Takes the photo of the checked point, and waits for its stamp. */
export async function ambilFotoHasil(page: Page): Promise<void> {
  await press(page, 'Ambil foto hasil inspeksi');
  await takePhoto(page);
  await page.getByText(/^Diambil /).waitFor({ timeout: 30_000 });
}

/** Of a past patrol: picks a photo from the gallery that was taken beside a pole. */
export async function pilihFotoDiTiang(page: Page, { latitude, longitude }: Tiang): Promise<void> {
  const foto = withExifPosition(readFileSync(await cameraPicture()), { latitude: latitude!, longitude: longitude! });
  const [pemilih] = await Promise.all([page.waitForEvent('filechooser'), press(page, 'Pilih foto dari galeri')]);
  await pemilih.setFiles(jpegFile(foto));
  await page.getByText('Foto dari galeri').waitFor({ timeout: 30_000 });
}
