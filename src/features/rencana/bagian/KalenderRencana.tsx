import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { useMemo, useState, type ReactNode } from 'react';

import { EmptyState } from '@/components/daftar/EmptyState';
import { DiBawahKaca } from '@/components/daftar/LayarKaca';
import { normalizeError } from '@/shared/api/client';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { rencanaPerHari } from '../aturan';
import type { useJendelaRencana } from '../data';
import { petakBulan, petakMinggu, pilihHari, type Kalender } from '../kalender';
import type { RencanaKerja } from '../rekaman';
import { DaftarRencana } from './DaftarRencana';
import { KepalaKalender } from './KepalaKalender';
import { KisiHari } from './KisiHari';

interface KalenderRencanaProps {
  kalender: Kalender;
  onKalender: (kalender: Kalender) => void;
  jendela: Pick<ReturnType<typeof useJendelaRencana>, 'data' | 'isLoading' | 'error' | 'refetch'>;
  bolehTulis: boolean;
  /** Only plans of one kind or one ULP were asked for. */
  tersaring: boolean;
  /** Must keep its identity. */
  onRencana: (rencana: RencanaKerja) => void;
  /** Stands above the choice of view, or beside it. */
  atas?: ReactNode;
  ujung?: ReactNode;
}

/** The days, and under them the plans of the chosen day or week. */
export function KalenderRencana(props: KalenderRencanaProps) {
  const { kalender, onKalender, jendela, bolehTulis, tersaring, onRencana, atas, ujung } = props;
  const { data, isLoading, error, refetch } = jendela;
  const { tampilan, bulan, hari } = kalender;
  const [gulirKe, setGulirKe] = useState<{ title: string } | null>(null);
  const perHari = useMemo(() => {
    const semuaHari = [...new Set([...petakBulan(bulan), ...petakMinggu(hari)])].sort();
    return rencanaPerHari(data?.rencana ?? [], semuaHari);
  }, [data, bulan, hari]);
  const onHari = useFungsiStabil((dipilih: string) => {
    // In the month view a tap on a neighbouring month's day keeps the month.
    onKalender(tampilan === 'bulan' ? { ...kalender, hari: dipilih } : pilihHari(kalender, dipilih));
    if (tampilan === 'minggu') setGulirKe({ title: dipilih });
  });

  const kisi = <KisiHari kalender={kalender} perHari={perHari} onHari={onHari} />;
  // A month is high, so it scrolls with the list.
  const [kisiTetap, kisiBergulir] = tampilan === 'bulan' ? [null, kisi] : [kisi, undefined];
  return (
    <DiBawahKaca
      tetap={
        <>
          {atas}
          <KepalaKalender
            kalender={kalender}
            onUbah={(baru) => {
              onKalender(baru);
              setGulirKe(null);
            }}
            ujung={ujung}
          />
          {kisiTetap}
        </>
      }
    >
      {data ? (
        <DaftarRencana
          key={tampilan}
          kalender={kalender}
          perHari={perHari}
          bolehTulis={bolehTulis}
          tersaring={tersaring}
          gulirKe={gulirKe}
          onHari={onHari}
          onRencana={onRencana}
          atas={kisiBergulir}
        />
      ) : (
        <>
          {kisiBergulir}
          {isLoading ? (
            <KeadaanMemuat />
          ) : (
            <EmptyState
              variant="error"
              Icon={TriangleAlert}
              title="Kalender tidak bisa diambil"
              subtitle={`Ini BUKAN berarti tidak ada rencana — isinya belum diketahui sampai permintaannya berhasil.${error ? `\n\n${normalizeError(error).message}` : ''}`}
              actionLabel="Coba lagi"
              onAction={() => void refetch()}
            />
          )}
        </>
      )}
    </DiBawahKaca>
  );
}
