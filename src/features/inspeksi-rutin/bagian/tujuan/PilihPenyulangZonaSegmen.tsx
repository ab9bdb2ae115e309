import { useMemo } from 'react';

import { WilayahPickerGroup } from '@/components/form/BarisForm';
import { PickerModal } from '@/components/form/PickerModal';

import {
  gantiPenyulang,
  gantiSegmen,
  gantiZona,
  opsiPenyulang,
  opsiSegmen,
  opsiZona,
  sumberPenyulang,
  type TempatTujuan,
} from '../../aturan/tujuan';

interface PilihPenyulangZonaSegmenProps<Nilai extends TempatTujuan> {
  /** The rows that may be chosen from. */
  sumber: readonly TempatTujuan[];
  nilai: Nilai;
  onChange: (nilai: Nilai) => void;
  placeholderSegmen?: string;
  disabled?: boolean;
}

/** A feeder, then one of its zones, then a segment of that zone. */
export function PilihPenyulangZonaSegmen<Nilai extends TempatTujuan>({
  sumber,
  nilai,
  onChange,
  placeholderSegmen = 'Semua segmen (boleh kosong)',
  disabled,
}: PilihPenyulangZonaSegmenProps<Nilai>) {
  const { penyulang, zona, segmen } = nilai;
  const semuaPenyulang = useMemo(() => opsiPenyulang(sumber), [sumber]);
  const milikPenyulang = useMemo(() => sumberPenyulang(sumber, penyulang), [sumber, penyulang]);
  const semuaZona = useMemo(() => opsiZona(milikPenyulang), [milikPenyulang]);
  const semuaSegmen = useMemo(() => opsiSegmen(milikPenyulang, zona), [milikPenyulang, zona]);
  return (
    <WilayahPickerGroup>
      <PickerModal
        variant="row"
        label="Penyulang"
        placeholder="Semua penyulang"
        value={penyulang}
        options={semuaPenyulang}
        emptyText="Belum ada data penyulang"
        disabled={disabled}
        onChange={(pilihan) => onChange(gantiPenyulang(nilai, pilihan))}
      />
      {penyulang ? (
        <PickerModal
          variant="row"
          label="Zona"
          placeholder="Semua zona"
          value={zona}
          options={semuaZona}
          emptyText="Penyulang ini belum punya zona"
          disabled={disabled}
          onChange={(pilihan) => onChange(gantiZona(nilai, pilihan))}
        />
      ) : null}
      {penyulang && zona ? (
        <PickerModal
          variant="row"
          label="Segmen"
          placeholder={placeholderSegmen}
          value={segmen}
          options={semuaSegmen}
          emptyText="Zona ini belum punya segmen"
          disabled={disabled}
          onChange={(pilihan) => onChange(gantiSegmen(nilai, pilihan))}
        />
      ) : null}
    </WilayahPickerGroup>
  );
}
