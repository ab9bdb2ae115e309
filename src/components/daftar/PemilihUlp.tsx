import MapPin from 'lucide-react-native/icons/map-pin';
import { useState } from 'react';

import { LembarPilih } from '@/components/form/LembarPilih';
import { Chip } from '@/shared/ui/Chip';

const SEMUA = { key: '', judul: 'Semua ULP' };

export interface UnitDipilih {
  key: string;
  label: string;
}

/** Whether there is a choice to offer. A chosen unit can always be lifted, also when the present answer lists none. */
export const bisaPilihUlp = (opsi: readonly UnitDipilih[], ulp: UnitDipilih | null): boolean =>
  opsi.length > 1 || ulp !== null;

interface PemilihUlpProps {
  /** Null for all units. */
  ulp: UnitDipilih | null;
  /** `info` is a short figure at the right end. */
  opsi: readonly (UnitDipilih & { info?: string })[];
  onPilih: (ulp: UnitDipilih | null) => void;
}

/** Narrows a screen to one unit, in a sheet. */
export function PemilihUlp({ ulp, opsi, onPilih }: PemilihUlpProps) {
  const [buka, setBuka] = useState(false);
  return (
    <>
      <Chip Icon={MapPin} label={ulp?.label ?? SEMUA.judul} terpilih={ulp !== null} onPress={() => setBuka(true)} />
      <LembarPilih
        judul="ULP"
        visible={buka}
        onClose={() => setBuka(false)}
        opsi={[SEMUA, ...opsi.map(({ label, ...satu }) => ({ ...satu, judul: label }))]}
        terpilih={ulp?.key ?? SEMUA.key}
        onPilih={(dipilih) => {
          const unit = opsi.find(({ key }) => key === dipilih);
          onPilih(unit ? { key: unit.key, label: unit.label } : null);
        }}
      />
    </>
  );
}
