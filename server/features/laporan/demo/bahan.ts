import { type Random } from '../../../demo/random';
import { type Adegan } from '../../foto/demo/adegan';
import { type Gardu } from '../../gardu/gardu';
import { type Segmen } from '../../jaringan/segmen';
import { type Master } from '../../master/master';

/**
 * The substations that officers have reached on their last round, without those that were visited anyway. The newest ones are still
 * to come. The limit keeps the start of a server short whose register is made large to measure the app's speed.
 */
export const padaPutaran = (gardu: readonly Gardu[], sudah: ReadonlySet<unknown>): Gardu[] =>
  gardu.filter(({ id, tahun }) => !sudah.has(id) && tahun !== '2024').slice(0, 500);

/** What the content of a demo report is made from. */
export interface Bahan {
  id: string;
  idLaporan: string;
  random: Random;
  master: Master;
  /** The substation that was worked on, or the one beside the work on a line. */
  gardu: Gardu;
  /** The whole region's. */
  segmen: readonly Segmen[];
  /** The address of a drawn photo. The number tells how near it is, or is the reading on a meter. */
  foto: (adegan: Adegan, nomor?: number) => string;
}
