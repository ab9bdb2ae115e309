import { router } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { BilahTab } from '@/components/daftar/BilahTab';
import { PemilihPeriode } from '@/components/daftar/LayarDaftar';
import { JarakKaca, LayarKaca } from '@/components/daftar/LayarKaca';
import { bisaPilihUlp, PemilihUlp, type UnitDipilih } from '@/components/daftar/PemilihUlp';
import { TEPI } from '@/components/daftar/ukuran';
import { usePeriode } from '@/components/daftar/use-periode';
import { canAccessModule } from '@/shared/auth/roles';
import { useAuth } from '@/shared/auth/store';
import { namaPeriode } from '@/shared/dashboard/periode';
import { useTerhubung } from '@/shared/network/net';
import { LayarHeader } from '@/shared/ui/header/LayarHeader';
import { StatusBarTema } from '@/shared/ui/StatusBarTema';
import { spacing } from '@/shared/ui/token';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { halanganPapan, type ModulPapan } from '../aturan';
import { Papan } from '../bagian/Papan';
import { TanpaHak } from '../bagian/TanpaHak';
import { TanpaPapan } from '../bagian/TanpaPapan';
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
  const kueri = usePapanPoin({ modul: modul.key, from, to, ulp: ulp?.key });
  const { data, isLoading } = kueri;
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

  const adaPapan = terhubung && data && halanganPapan(data, modul.key) === null;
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
      {adaPapan ? (
        <Papan
          papan={data}
          userId={user?.id}
          saringan={`${modul.key} ${from} ${to} ${ulp?.key}`}
          onPilih={bukaRincian}
        />
      ) : (
        <JarakKaca>
          <TanpaPapan kueri={kueri} modul={modul} periode={namaPeriode(periode.label)} />
        </JarakKaca>
      )}
    </LayarKaca>
  );
}

const gaya = StyleSheet.create({
  ulp: { flexDirection: 'row', paddingHorizontal: TEPI, paddingVertical: spacing.sm },
});
