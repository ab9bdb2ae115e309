import { useMemo, type ReactNode } from 'react';

import { DIMENSI_REKAP, opsiDimensi } from '@/shared/dashboard/rekap-filter';
import { fmtAngka } from '@/shared/util/angka';

import { LembarDimensi, type DimensiLembar } from './LembarDimensi';
import type { FilterRekap } from './use-rekap-filter';

interface Props {
  visible: boolean;
  onClose: () => void;
  filter: FilterRekap;
  accent: string;
}

/** The filter sheet of a recap whose rows are on the phone. */
export function FilterSheet({ filter, ...lembar }: Props) {
  return (
    <LembarDimensi
      {...lembar}
      activeCount={Object.keys(filter.pilihan).length}
      keterangan={`${fmtAngka(filter.rows.length)} data pada periode ini`}
      onResetAll={filter.reset}
    >
      {(gambar) => <SemuaDimensi filter={filter} gambar={gambar} />}
    </LembarDimensi>
  );
}

interface DimensiProps {
  filter: FilterRekap;
  gambar: (dimensi: readonly DimensiLembar[]) => ReactNode;
}

/** Counting the options takes a pass over all rows for each dimension, so it is done here, only while the sheet shows. */
function SemuaDimensi({ filter, gambar }: DimensiProps) {
  const { rows, pilihan, dimensi } = filter;
  const semua = useMemo(
    () => dimensi.map((key) => ({ key, opsi: opsiDimensi(rows, key, pilihan) })),
    [dimensi, rows, pilihan],
  );
  return gambar(
    semua.map(({ key, opsi }) => ({
      key,
      title: DIMENSI_REKAP[key].judul,
      formatLabel: DIMENSI_REKAP[key].label,
      options: opsi,
      selected: pilihan[key] ?? [],
      onToggle: (nilai) => filter.alih(key, nilai),
      onClear: () => filter.lepas(key),
    })),
  );
}
