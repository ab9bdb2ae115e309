import { useMemo } from 'react';

import { CreateFAB } from '@/components/daftar/CreateFAB';
import { LayarDaftar } from '@/components/daftar/LayarDaftar';
import { PitaGalat, TombolSegarkan } from '@/components/daftar/segar';
import { TAB_DASHBOARD, TAB_REKAP } from '@/components/daftar/TabBar';
import { usePeriode } from '@/components/daftar/use-periode';
import { pesanGalatDaftar } from '@/shared/api/galat-kueri';
import { useAuth } from '@/shared/auth/store';
import { useUlpScope } from '@/shared/dashboard/use-ulp-scope';
import { useOfflineFirstList } from '@/shared/laporan/use-offline-first-list';
import { tanpaJawaban } from '@/shared/network/tanpa-jawaban';
import { useWarna } from '@/shared/ui/tema';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { DasborTemuan } from '../bagian/daftar/DasborTemuan';
import { RekapTemuan } from '../bagian/daftar/RekapTemuan';
import { temuanGardu, type BarisTemuan } from '../daftar';
import { useTemuanList } from '../data';

/** A period is read whole, without pages, since the dashboard counts all of it. */
const BATAS_BARIS = 10_000;

/** The list of the other object keeps 120 rows too, and must not take the place of these. */
const SALINAN_KEDUANYA = 240;

const idBaris = ({ id }: BarisTemuan) => id;

/** The findings on substations, or those on the network. */
export function TemuanDaftar({ gardu }: { gardu: boolean }) {
  const periode = usePeriode('2_TAHUN');
  const { from, to } = periode.rentang;
  const kueri = useTemuanList({ limit: BATAS_BARIS, objek: gardu ? 'GARDU' : 'JARINGAN', from, to });
  const { data, isLoading, isFetching, refetch } = kueri;
  const { matchesRecord } = useUlpScope();
  const dariServer = useMemo(
    () => data?.temuan.filter(({ ulp, up3 }) => matchesRecord(ulp, up3, null)),
    [data, matchesRecord],
  );
  const gabungan = useOfflineFirstList<BarisTemuan>({
    kind: 'temuan',
    draftModule: 'temuan',
    items: dariServer,
    tanpaServer: tanpaJawaban(kueri),
    getId: idBaris,
    maksSalinan: SALINAN_KEDUANYA,
    userId: useAuth(({ user }) => user?.id),
  });
  const rows = useMemo(() => gabungan.items.filter((row) => temuanGardu(row) === gardu), [gabungan.items, gardu]);

  const mulai = useFungsiStabil(() => {
    gabungan.refresh();
    // A failed read doesn't reject: it comes back as the query's error.
    void refetch();
  });
  const berjalan = isFetching && !isLoading;
  const segar = useMemo(() => ({ berjalan, mulai }), [berjalan, mulai]);
  const galat = pesanGalatDaftar(kueri);
  const { aksen } = useWarna();
  const isi = { rows, memuat: isLoading, segar };
  return (
    <LayarDaftar
      header={{ judul: gardu ? 'Temuan Gardu' : 'Temuan JTM/R', aksi: <TombolSegarkan segar={segar} /> }}
      periode={periode}
      pita={galat && <PitaGalat pesan={galat} segar={segar} />}
      tab={[
        { ...TAB_DASHBOARD, isi: <DasborTemuan {...isi} modeGardu={gardu} periode={periode} /> },
        { ...TAB_REKAP, isi: <RekapTemuan {...isi} labelPeriode={periode.label} /> },
      ]}
      fab={(ringkas) => (
        <CreateFAB
          moduleKey={gardu ? 'inspeksi-gardu' : 'temuan'}
          label="Buat Temuan"
          accent={aksen}
          ringkas={ringkas}
          href={gardu ? '/temuan/create?objek=GARDU' : '/temuan/create'}
        />
      )}
    />
  );
}
