import { PitaTempat, TeksPita } from '@/components/wilayah/PitaTempat';
import { gabungTeks } from '@/shared/util/teks';

import type { AsetGardu } from '../rekaman';

interface RingkasanGarduProps {
  gardu: Pick<AsetGardu, 'kodeGardu'> & Partial<Pick<AsetGardu, 'ulp' | 'penyulang' | 'zona' | 'alamat'>>;
  jarakMeter?: number | null;
  /** Stands first in the line under the code. */
  keterangan?: string;
  /** Why the substation can't be changed. */
  terkunci?: string;
  onUbah?: () => void;
}

/** The substation that a form has chosen. */
export function RingkasanGardu({ gardu, keterangan, ...pita }: RingkasanGarduProps) {
  const { kodeGardu, ulp, penyulang, zona, alamat } = gardu;
  const rincian = gabungTeks(' · ', [keterangan, ulp, gabungTeks(' → ', [penyulang, zona]), alamat]);
  return (
    <PitaTempat
      nama={kodeGardu}
      rincian={rincian !== '' && <TeksPita>{rincian}</TeksPita>}
      labelKunci="Gardu terkunci"
      labelUbah="Ganti gardu"
      {...pita}
    />
  );
}
