import WifiOff from 'lucide-react-native/icons/wifi-off';
import type { ReactNode } from 'react';

import { EmptyState } from '@/components/daftar/EmptyState';
import { JarakKaca, LayarKaca } from '@/components/daftar/LayarKaca';
import { TombolSegarkan, useSegarKueri } from '@/components/daftar/segar';
import { normalizeError } from '@/shared/api/client';
import { canAccessModule } from '@/shared/auth/roles';
import { useAuth } from '@/shared/auth/store';
import { LayarHeader } from '@/shared/ui/header/LayarHeader';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';
import { StatusBarTema } from '@/shared/ui/StatusBarTema';
import { gabungTeks } from '@/shared/util/teks';

import { RincianPoin } from '../bagian/RincianPoin';
import { TanpaHak } from '../bagian/TanpaHak';
import { useRincianPoin } from '../data';

export interface PeringkatPetugasProps {
  modul?: string;
  userId?: string;
  /** A ULP's name: then the entries of all its officers are listed. */
  ulpPetugas?: string;
  nama?: string;
  /** The name of the board's period. */
  periode?: string;
  from?: string;
  to?: string;
}

/** Which reports earned the points of one row of the board. */
export function PeringkatPetugasScreen(props: PeringkatPetugasProps) {
  const role = useAuth(({ user }) => user?.role);
  return canAccessModule(role, 'peringkat') ? <PeringkatPetugasScreenIsi {...props} /> : <TanpaHak />;
}

function PeringkatPetugasScreenIsi(props: PeringkatPetugasProps) {
  const { modul = 'eksekusi_p0', userId, ulpPetugas, nama, periode, from, to } = props;
  const kueri = useRincianPoin({ modul, from, to, ...(ulpPetugas ? { ulpPetugas } : { userId }) });
  const { data, isLoading, isPaused, error, failureReason, refetch } = kueri;
  const segar = useSegarKueri(kueri);
  const ulp = ulpPetugas ? nama || ulpPetugas : null;

  function isi(): ReactNode {
    if (isLoading && !isPaused) return <KeadaanMemuat pesan="Memuat rincian…" />;
    const galat = error ?? failureReason;
    const pesan = galat ? `${normalizeError(galat).message}. ` : '';
    return (
      <EmptyState
        variant="error"
        Icon={WifiOff}
        title="Rincian tidak bisa diambil"
        subtitle={`${pesan}Ini BUKAN berarti tidak ada laporan — angkanya belum diketahui sampai permintaannya berhasil.`}
        actionLabel="Coba lagi"
        onAction={() => void refetch()}
      />
    );
  }

  return (
    <LayarKaca
      header={
        <LayarHeader
          judul={ulp === null ? nama || data?.laporan[0]?.nama || 'Petugas' : `ULP ${ulp}`}
          subjudul={gabungTeks(' · ', [data?.namaModul, periode])}
          kembaliKe="/peringkat"
          aksi={data && <TombolSegarkan segar={segar} />}
        />
      }
    >
      <StatusBarTema />
      <JarakKaca>{data ? <RincianPoin rincian={data} modul={modul} ulp={ulp} segar={segar} /> : isi()}</JarakKaca>
    </LayarKaca>
  );
}
