import type { ReactNode } from 'react';

import { WilayahPickerGroup } from '@/components/form/BarisForm';
import { PickerModal } from '@/components/form/PickerModal';
import { useWilayahCascade } from '@/shared/master/wilayah';
import type { SegmenWilayah } from '@/shared/wilayah/segmen';

import type { Tingkat } from './wilayah';

const BARIS: readonly { tingkat: Tingkat; label: string; atasan?: Tingkat; kosong?: string }[] = [
  { tingkat: 'up3', label: 'UP3' },
  { tingkat: 'ulp', label: 'ULP', atasan: 'up3', kosong: 'Tidak ada ULP untuk UP3 ini' },
  { tingkat: 'penyulang', label: 'Penyulang', atasan: 'ulp', kosong: 'Tidak ada Penyulang untuk ULP ini' },
  { tingkat: 'zona', label: 'Zona', atasan: 'penyulang', kosong: 'Tidak ada Zona untuk Penyulang ini' },
  { tingkat: 'segmen', label: 'Segmen', atasan: 'zona', kosong: 'Tidak ada Segmen untuk Zona ini' },
];
/** The last row where the zone was left empty. */
const SEGMEN_TANPA_ZONA = { atasan: 'penyulang', kosong: 'Tidak ada Segmen untuk Penyulang ini' } as const;

interface PilihanTingkatProps {
  wilayah: SegmenWilayah;
  /** The levels that get no picker. */
  tetap: Partial<Record<Tingkat, boolean>>;
  /** All pickers, or those of some levels, show their value but take no choice. */
  terkunci?: boolean | Partial<Record<Tingkat, boolean>>;
  /** The levels that have no required mark. */
  opsional?: readonly Tingkat[];
  /** A segment can be chosen without its zone. */
  zonaBebas?: boolean;
  onPilih: (tingkat: Tingkat, nilai: string) => void;
  /** Stands in the box above the pickers. */
  children?: ReactNode;
}

/** A picker for each level of an area. Each offers what lies under the choices above it. */
export function PilihanTingkat(props: PilihanTingkatProps) {
  const { wilayah, tetap, terkunci, opsional = [], zonaBebas, onPilih, children } = props;
  const opsi = useWilayahCascade(wilayah, { zonaBebas });
  const baris = BARIS.filter(({ tingkat }) => !tetap[tingkat]).map((satu) =>
    satu.tingkat === 'segmen' && zonaBebas && !wilayah.zona ? { ...satu, ...SEGMEN_TANPA_ZONA } : satu,
  );
  const dikunci = (tingkat: Tingkat) => (typeof terkunci === 'object' ? terkunci[tingkat] : terkunci);
  return (
    <WilayahPickerGroup>
      {children}
      {baris.map(({ tingkat, label, atasan, kosong }) => (
        <PickerModal
          key={tingkat}
          variant="row"
          label={label}
          required={!opsional.includes(tingkat)}
          value={wilayah[tingkat]}
          options={opsi[`${tingkat}Options`]}
          emptyText={kosong}
          disabled={dikunci(tingkat) || (atasan !== undefined && !wilayah[atasan])}
          onChange={(nilai) => onPilih(tingkat, nilai)}
        />
      ))}
    </WilayahPickerGroup>
  );
}
