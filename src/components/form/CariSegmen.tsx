import { useMemo } from 'react';

import { useMasterPenyulang } from '@/shared/master/data';
import { isiDaftar } from '@/shared/master/saring';
import { daftarSegmen, identitasSegmen, jalurSegmen, type SegmenWilayah } from '@/shared/wilayah/segmen';

import { QuickSearchField } from './QuickSearchField';

interface CariSegmenProps {
  /** Null searches all units. */
  batasUlp: string | null;
  onPick: (wilayah: SegmenWilayah) => void;
}

/** Finds a segment of the master data by its name or its place. Draws nothing while there is none. */
export function CariSegmen({ batasUlp, onPick }: CariSegmenProps) {
  const penyulang = isiDaftar(useMasterPenyulang().data?.penyulang);
  const entries = useMemo(() => daftarSegmen(penyulang, batasUlp), [penyulang, batasUlp]);
  if (entries.length === 0) return null;
  return (
    <QuickSearchField
      entries={entries}
      getTitle={({ segmen }) => segmen}
      getSubtitle={jalurSegmen}
      getKey={identitasSegmen}
      onPick={onPick}
      placeholder="Cari segmen, penyulang, atau zona…"
      maxHasil={60}
      tinggiMaksHasil={300}
      emptyText="Tidak ada segmen yang cocok dengan “{q}”"
    />
  );
}
