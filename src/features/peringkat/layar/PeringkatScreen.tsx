import { router } from 'expo-router';
import Trophy from 'lucide-react-native/icons/trophy';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import { useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { BilahTab } from '@/components/daftar/BilahTab';
import { EmptyState } from '@/components/daftar/EmptyState';
import { PemilihPeriode } from '@/components/daftar/LayarDaftar';
import { JarakKaca, LayarKaca } from '@/components/daftar/LayarKaca';
import { bisaPilihUlp, PemilihUlp, type UnitDipilih } from '@/components/daftar/PemilihUlp';
import { TEPI } from '@/components/daftar/ukuran';
import { usePeriode } from '@/components/daftar/use-periode';
import { normalizeError } from '@/shared/api/client';
import { canAccessModule } from '@/shared/auth/roles';
import { useAuth } from '@/shared/auth/store';
import { useTerhubung } from '@/shared/network/net';
import { LayarHeader } from '@/shared/ui/header/LayarHeader';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { StatusBarTema } from '@/shared/ui/StatusBarTema';
import { spacing } from '@/shared/ui/token';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import type { ModulPapan } from '../aturan';
import { Papan } from '../bagian/Papan';
import { TanpaHak } from '../bagian/TanpaHak';
import { useModulPapan, usePapanPoin } from '../data';
import type { BarisPapan } from '../rekaman';

const KUNCI_PERIODE = { period: 'dorirur.peringkat.period', kustom: 'dorirur.peringkat.periodCustom' };

/** Officers, or ULPs, ranked by the points of their reports: one board for each kind of report. */
export function PeringkatScreen() {
  const role = useAuth(({ user }) => user?.role);
  return canAccessModule(role, 'peringkat') ? <PeringkatScreenIsi /> : <TanpaHak />;
}

function PeringkatScreenIsi() {
  const user = useAuth((keadaan) => keadaan.user);
  const terhubung = useTerhubung();
  const periode = usePeriode('BULAN_INI', { kunci: KUNCI_PERIODE });
  const { modul, terlihat, pilih } = useModulPapan(user?.role);
  const [ulp, setUlp] = useState<UnitDipilih | null>(null);

  const { from, to } = periode.rentang;
  const { data, isLoading, error, refetch } = usePapanPoin({ modul: modul.key, from, to, ulp: ulp?.key });
  const nama = data?.namaModul || modul.label;

  const bukaRincian = useFungsiStabil((baris: BarisPapan) => {
    router.push({
      pathname: '/peringkat-petugas',
      params: {
        modul: modul.key,
        ...(data?.perUlp ? { ulpPetugas: baris.nama } : { userId: baris.userId }),
        nama: baris.nama,
        periode: periode.label,
        ...(from && { from }),
        ...(to && { to }),
      },
    });
  });
  function pilihModul(key: ModulPapan): void {
    pilih(key);
    setUlp(null);
  }

  function isi(): ReactNode {
    if (!terhubung) {
      return (
        <EmptyState
          Icon={WifiOff}
          title="Penilaian butuh koneksi"
          subtitle="Poin dihitung ulang dari laporan setiap kali dibuka, jadi papan ini tidak bisa dibaca tanpa sinyal."
        />
      );
    }
    if (isLoading) return <KeadaanMemuat />;
    if (!data) {
      const pesan = error ? normalizeError(error).message : '';
      return (
        <EmptyState
          variant="error"
          Icon={Trophy}
          title="Peringkat tidak bisa diambil"
          subtitle={`Ini BUKAN berarti tidak ada laporan — angkanya belum diketahui sampai permintaannya berhasil.${pesan && `\n\n${pesan}`}`}
          actionLabel="Coba lagi"
          onAction={() => void refetch()}
        />
      );
    }
    if (data.modul && data.modul !== modul.key) {
      return (
        <Peringatan
          pesan={`Server menjawab untuk modul "${data.modul}", bukan "${modul.key}" — pertanda API versi terbaru belum naik. Angkanya sengaja tidak ditampilkan supaya tidak terbaca sebagai peringkat ${modul.label}.`}
        />
      );
    }
    if (!data.tarifAktif) {
      return (
        <Peringatan
          pesan={`Tarif poin ${nama} sedang nonaktif atau belum disetel, jadi belum ada yang bisa diperingkat. Penyetelannya ada di Master Poin Kinerja lewat web.`}
        />
      );
    }
    return (
      <EmptyState
        Icon={Trophy}
        title="Belum ada laporan"
        subtitle={`Tidak ada laporan berpoin pada ${periode.label.toLowerCase()}. Coba ubah periodenya.`}
      />
    );
  }

  const berpapan =
    terhubung && data?.tarifAktif && data.peringkat.length > 0 && (!data.modul || data.modul === modul.key);
  const opsiUlp = data?.ulp ?? [];
  return (
    <LayarKaca
      header={
        <>
          <LayarHeader
            judul="Penilaian Kinerja"
            subjudul={isLoading ? 'Menghitung…' : `${nama} · ${periode.label}`}
            kembaliKe="/"
            aksi={<PemilihPeriode periode={periode} />}
          />
          {terlihat.length > 1 && <BilahTab semua={terlihat} tab={modul.key} onChange={pilihModul} />}
          {bisaPilihUlp(opsiUlp, ulp) && (
            <View style={gaya.ulp}>
              <PemilihUlp ulp={ulp} opsi={opsiUlp} onPilih={setUlp} />
            </View>
          )}
        </>
      }
    >
      <StatusBarTema />
      {berpapan ? (
        <Papan
          papan={data}
          userId={user?.id}
          saringan={`${modul.key} ${from} ${to} ${ulp?.key}`}
          onPilih={bukaRincian}
        />
      ) : (
        <JarakKaca>{isi()}</JarakKaca>
      )}
    </LayarKaca>
  );
}

function Peringatan({ pesan }: { pesan: string }) {
  return (
    <View style={gaya.peringatan}>
      <KotakPesan nada="pending" pesan={pesan} />
    </View>
  );
}

const gaya = StyleSheet.create({
  ulp: { flexDirection: 'row', paddingHorizontal: TEPI, paddingVertical: spacing.sm },
  peringatan: { padding: TEPI },
});
