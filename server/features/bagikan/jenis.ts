import { type Role } from '../../accounts/roles';
import { createHook } from '../../core/hook';
import { type FotoBerlabel } from '../foto/alamat';
import { type Pemanggil } from '../laporan/hak';

export interface JenisBagikan {
  /** What the app calls this kind of record when it asks for something to share: "inspeksi-gardu". */
  jenis: string;
  /** The roles of the record's own path. */
  pembaca: readonly Role[];
  /** The text (see `teksBagikan`) and the photos. Throws a Refusal for a record that the user may not see. */
  bahan: (call: Pemanggil, id: string) => { teks: string; foto: FotoBerlabel[] };
}

/** A feature adds its kind of record here, and it can then be shared through WhatsApp. Reports need no entry. */
export const jenisBagikan = createHook<JenisBagikan>();
