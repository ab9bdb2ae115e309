import { useCallback, useMemo, type ReactElement, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { KepalaTanggal } from '@/components/daftar/Baris';
import { DaftarSeksi } from '@/components/daftar/DaftarSeksi';
import { DiBawahKaca } from '@/components/daftar/LayarKaca';
import { RekapFilterBar, type PilStatus } from '@/components/daftar/RekapFilterBar';
import type { Segar } from '@/components/daftar/segar';
import { TEPI } from '@/components/daftar/ukuran';
import { useRekapFilter, type OpsiFilter } from '@/components/daftar/use-rekap-filter';
import { groupByTanggal, type Seksi } from '@/shared/dashboard/seksi';
import { spacing } from '@/shared/ui/token';
import { formatTanggalLengkap } from '@/shared/util/wita';

import { ChipSaringAktif } from './ChipSaringAktif';
import type { Dasbor } from './use-dasbor';

/** Keep the functions and `filter` stable: a new one goes through all rows again. */
interface Props<T extends { id: string }> {
  /** Its filter narrows this list too. */
  d: Dasbor<T>;
  filter: OpsiFilter<T>;
  pil: PilStatus & { accent?: string };
  /** The day under which a row stands. */
  hari: (row: T) => string | null;
  baris: (row: T) => ReactNode;
  /** Follows the number of rows in a day's header. */
  satuan?: string;
  /** Says over the list why it may not be complete. */
  kabar: ReactNode;
  kosong: ReactElement;
  kaki?: ReactElement | null;
  segar: Segar;
}

/** The rows of a dashboard day by day, under a search and a filter of their own. */
export function RekapPerHari<T extends { id: string }>(props: Props<T>) {
  const { d, hari, baris, satuan, kabar, kosong, kaki, segar } = props;
  const { hasil, filter } = useRekapFilter(d.tersaring, props.filter);
  const seksi = useMemo(() => groupByTanggal(hasil, hari), [hasil, hari]);
  const kepala = useCallback(
    ({ title, data }: Seksi<T>) => (
      <KepalaTanggal
        label={title ? formatTanggalLengkap(title) : 'Tanpa tanggal'}
        jumlah={data.length}
        satuan={satuan}
      />
    ),
    [satuan],
  );
  const tetap = (
    <>
      <RekapFilterBar filter={filter} {...props.pil} />
      <View style={gaya.kabar}>
        {kabar}
        <ChipSaringAktif {...d.chips} />
      </View>
    </>
  );
  return (
    <DiBawahKaca tetap={tetap}>
      <DaftarSeksi
        seksi={seksi}
        kepala={kepala}
        baris={baris}
        saringan={`${filter.kunci} ${JSON.stringify(d.aktif)}`}
        segar={segar}
        ListEmptyComponent={kosong}
        ListFooterComponent={kaki}
      />
    </DiBawahKaca>
  );
}

const gaya = StyleSheet.create({ kabar: { gap: spacing.md, paddingHorizontal: TEPI } });
