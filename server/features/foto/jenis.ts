import { type Role } from '../../accounts/roles';
import { createHook } from '../../core/hook';
import { type State } from '../../core/state';
import { type Pemanggil } from '../laporan/hak';
import { type BarisLaporan } from '../laporan/laporan';
import { type Letak } from './alamat';

/** The photo paths' names for the kinds of records, apart from reports, that hold photos. */
export const JENIS_BERFOTO = ['temuan', 'inspeksi_rutin_hasil', 'gangguan_penyulang', 'inspeksi_gardu'] as const;

export interface JenisBerfoto {
  jenis: (typeof JENIS_BERFOTO)[number];
  rekaman: (state: State) => Map<string, BarisLaporan>;
  /** Who sees its photos: the roles of the record's own path. Others may still have photos to send from a former role. */
  pembaca: readonly Role[];
  /** These groups only grow, because the phone counts the new photos of each save from 0. */
  hanyaBertambah?: readonly string[];
  /** For the groups that don't lie in the record's own field of their name. */
  letak?: (rekaman: BarisLaporan, grup: string) => Letak | undefined;
  /** Throws a Refusal for a user who may not add photos to this record. */
  periksa?: (call: Pemanggil, rekaman: BarisLaporan) => void;
  /** Is told of each new photo, for other records that show it too. */
  terpasang?: (state: State, rekaman: BarisLaporan, saat: number) => void;
}

/** A feature adds its kind of record here, and the photo paths then work for it. */
export const jenisBerfoto = createHook<JenisBerfoto>();

export const cariJenis = (context: Parameters<typeof jenisBerfoto.all>[0], nama: string) =>
  jenisBerfoto.all(context).find(({ jenis }) => jenis === nama);
