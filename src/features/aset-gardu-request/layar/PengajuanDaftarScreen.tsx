import { Stack } from 'expo-router';
import { useMemo } from 'react';

import { CreateFAB } from '@/components/daftar/CreateFAB';
import { LayarDaftar } from '@/components/daftar/LayarDaftar';
import { TombolSegarkan, useSegarKueri } from '@/components/daftar/segar';
import { TAB_DASHBOARD, TAB_REKAP } from '@/components/daftar/TabBar';
import { usePeriode } from '@/components/daftar/use-periode';
import { galatKueri } from '@/shared/api/galat-kueri';
import { useAuth } from '@/shared/auth/store';
import { useSiapkanLayar } from '@/shared/ui/alamat';
import { fmtAngka } from '@/shared/util/angka';

import { bolehMengajukan } from '../aturan/hak';
import type { ModePengajuan } from '../aturan/model';
import { BATAS_PENGAJUAN, dalamPeriode, keBarisRekap } from '../aturan/rekap';
import { DashboardPengajuan, type DaftarPengajuan } from '../bagian/daftar/DashboardPengajuan';
import { RekapPengajuan } from '../bagian/daftar/RekapPengajuan';
import { useListAsetGarduRequests } from '../data';
import { RAGAM_PENGAJUAN } from '../ragam';

const PARAMS = { limit: BATAS_PENGAJUAN };

/** The requests of one kind, in figures and as a list, and the way to a new one. */
export function ModulPengajuanGardu({ mode }: { mode: ModePengajuan }) {
  const { judul, tombol, daftar: alamat, buat } = RAGAM_PENGAJUAN[mode];
  const boleh = useAuth(({ user }) => bolehMengajukan(user?.role));
  useSiapkanLayar(`${alamat}/[id]`);
  useSiapkanLayar(boleh ? buat : null);
  const periode = usePeriode('SEMUA');
  const kueri = useListAsetGarduRequests(mode, PARAMS);
  const rows = useMemo(() => (kueri.data?.request ?? []).map(keBarisRekap), [kueri.data]);
  const items = useMemo(() => dalamPeriode(rows, periode.rentang), [rows, periode.rentang]);
  const daftar: DaftarPengajuan = {
    mode,
    items,
    periode,
    memuat: kueri.isLoading && !kueri.isPaused,
    gagal: galatKueri(kueri) !== null || (kueri.isPaused && !kueri.data),
    segar: useSegarKueri(kueri),
  };
  return (
    <>
      <Stack.Screen options={{ headerShown: false }} />
      <LayarDaftar
        header={{
          judul,
          // Without an answer nobody knows how many there are.
          subjudul: kueri.data ? `${fmtAngka(items.length)} pengajuan · ${periode.label}` : periode.label,
          kembaliKe: '/gardu',
          aksi: <TombolSegarkan segar={daftar.segar} />,
        }}
        periode={periode}
        tab={[
          { ...TAB_DASHBOARD, isi: <DashboardPengajuan daftar={daftar} /> },
          { ...TAB_REKAP, isi: <RekapPengajuan daftar={daftar} /> },
        ]}
        fab={(ringkas) => <CreateFAB moduleKey="gardu" boleh={boleh} label={tombol} ringkas={ringkas} href={buat} />}
      />
    </>
  );
}
