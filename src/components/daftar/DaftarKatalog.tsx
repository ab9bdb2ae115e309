import type { ReactNode } from 'react';

import { pesanGalatDaftar } from '@/shared/api/galat-kueri';
import type { Seksi } from '@/shared/dashboard/seksi';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';

import { DaftarSeksi } from './DaftarSeksi';
import { KosongKatalog } from './KosongKatalog';
import type { Segar } from './segar';
import type { useKatalog } from './use-katalog';

interface DaftarKatalogProps<Baris, S> {
  katalog: Pick<ReturnType<typeof useKatalog>, 'daftarQ' | 'ada'>;
  /** What the register holds, in lower case. */
  objek: string;
  pesanOffline: string;
  /** What the rows were asked for by. It has no empty members. */
  saringan: object;
  seksi: readonly (S & Seksi<Baris>)[];
  kepala: (seksi: S) => ReactNode;
  baris: (row: Baris) => ReactNode;
  segar: Segar;
}

/** The rows of a register that only the server has. The next page is read when the reader comes near the end. */
export function DaftarKatalog<Baris extends { id: string }, S extends Seksi<Baris>>(
  props: DaftarKatalogProps<Baris, S>,
) {
  const { katalog, objek, pesanOffline, saringan, ...daftar } = props;
  const { daftarQ, ada } = katalog;
  return (
    <DaftarSeksi<Baris, S>
      {...daftar}
      saringan={JSON.stringify(saringan)}
      ruangBawah={40}
      onEndReached={() => {
        if (daftarQ.hasNextPage && !daftarQ.isFetchingNextPage) void daftarQ.fetchNextPage();
      }}
      ListEmptyComponent={
        <KosongKatalog
          objek={objek}
          pesanOffline={pesanOffline}
          memuat={!ada}
          galat={pesanGalatDaftar(daftarQ)}
          tersaring={Object.keys(saringan).length > 0}
          onUlang={() => void daftarQ.refetch()}
        />
      }
      ListFooterComponent={daftarQ.isFetchingNextPage ? <KeadaanMemuat /> : undefined}
    />
  );
}
