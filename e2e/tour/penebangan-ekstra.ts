/*
 * Visits the extra felling screens: dashboard, recap, form, and a rejected report both in detail
 * and under revision.
 */
import { ambilFoto } from '../support/form-eksekusi';
import { press } from '../support/steps';
import type { Scene, Stop } from '../support/tour/stop';

const RUTE = '/penebangan-ekstra';

/**
 * Picks the first rejected report of this unit in order of insertion. Both stops that use it
 * therefore open the same one, and it throws if there is none.
 */
function ditolak({ server }: Scene): string {
  const semua = [...server.state.laporan['penebangan-ekstra'].values()];
  return `${RUTE}/${semua.find(({ status, ulp }) => status === 'REJECT' && ulp === 'Lawaro Kota')!.id}`;
}

export const stops: Stop[] = [
  { name: 'dasbor', address: RUTE, role: 'TL_ULP', long: true },
  {
    name: 'rekap',
    address: RUTE,
    role: 'HAR_ROW',
    steps: ({ page }) => page.getByRole('tab', { name: /Rekap/ }).tap(),
  },
  {
    name: 'form',
    address: `${RUTE}/create`,
    role: 'TL_ULP',
    long: true,
    alone: true,
    async steps({ page }) {
      // The photos are taken one after the other, as both calls drive the same page and its
      // camera.
      await ambilFoto(page);
      await ambilFoto(page);
    },
  },
  { name: 'detail', address: ditolak, role: 'HAR_ROW', long: true },
  { name: 'edit', address: ditolak, role: 'HAR_ROW', steps: ({ page }) => press(page, 'Edit & Ajukan Revisi') },
];
