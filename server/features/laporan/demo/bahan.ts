import { type Random } from '../../../demo/random';
import { type Adegan } from '../../foto/demo/adegan';
import { type Gardu } from '../../gardu/gardu';
import { type Segmen } from '../../jaringan/segmen';
import { type Master } from '../../master/master';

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
