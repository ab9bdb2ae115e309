import type { ReactNode } from 'react';

import { pesanGalatDaftar } from '@/shared/api/galat-kueri';
import type { Seksi } from '@/shared/dashboard/seksi';
import { KeadaanGagal, KeadaanMemuat } from '@/shared/ui/Keadaan';

import { CatatanDataLama } from './CatatanDataLama';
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

  function kaki() {
    if (daftarQ.isFetchingNextPage) return <KeadaanMemuat />;
    if (!daftarQ.isFetchNextPageError) return undefined;
    return <LanjutanGagal objek={objek} onCobaLagi={() => void daftarQ.fetchNextPage()} />;
  }

  return (
    <>
      {daftar.seksi.length > 0 && <CatatanDataLama kueri={daftarQ} />}
      <DaftarSeksi<Baris, S>
        {...daftar}
        saringan={JSON.stringify(saringan)}
        ruangBawah={40}
        onEndReached={() => {
          // After a failure the reader asks for the next try, or a phone without a signal would try for ever.
          const boleh = daftarQ.hasNextPage && !daftarQ.isFetchingNextPage && !daftarQ.isFetchNextPageError;
          if (boleh) void daftarQ.fetchNextPage();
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
        ListFooterComponent={kaki()}
      />
    </>
  );
}

/** Stands under the rows of a list whose next page couldn't be read, so that they don't pass for all. */
export const LanjutanGagal = ({ objek, onCobaLagi }: { objek: string; onCobaLagi?: () => void }) => (
  <KeadaanGagal Icon={undefined} pesan={`Masih ada ${objek} lain, tetapi belum bisa dimuat.`} onCobaLagi={onCobaLagi} />
);
