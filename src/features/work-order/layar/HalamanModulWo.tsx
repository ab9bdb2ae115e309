import { router } from 'expo-router';
import ClipboardList from 'lucide-react-native/icons/clipboard-list';
import Lock from 'lucide-react-native/icons/lock';
import { StyleSheet, View } from 'react-native';

import { EmptyState } from '@/components/daftar/EmptyState';
import { LayarDaftar } from '@/components/daftar/LayarDaftar';
import { PitaGalat, TombolSegarkan, useSegarKueri } from '@/components/daftar/segar';
import { TAB_DASHBOARD, TAB_REKAP } from '@/components/daftar/TabBar';
import { JARAK } from '@/components/daftar/ukuran';
import { usePeriode } from '@/components/daftar/use-periode';
import { GulirDasbor } from '@/components/dasbor/GulirDasbor';
import { canAccessModule } from '@/shared/auth/roles';
import { useAuth } from '@/shared/auth/store';
import { labelPeriodeDuaTahun } from '@/shared/dashboard/periode';
import { useTerhubung } from '@/shared/network/net';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { useWarna } from '@/shared/ui/tema';
import { fmtAngka } from '@/shared/util/angka';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { LayarTanpaAkses } from '../bagian/LayarTanpaAkses';
import { PintuUsulanWo } from '../bagian/modul/PintuUsulanWo';
import { TabDashboard } from '../bagian/modul/TabDashboard';
import { TabRekap } from '../bagian/modul/TabRekap';
import { pesanGalatWo } from '../data/galat';
import { useModulWo } from '../data/modul';
import type { WorkOrder } from '../rekaman';
import { JUDUL_MODUL_WO, type KelompokWo } from '../statistik';
import { bolehUsulanWo } from '../usulan/aturan';
import { AKSEN_MODUL_WO } from '../warna';

const KUNCI_MODUL = { GARDU: 'wo-gardu', JARINGAN: 'wo-jaringan' } as const;
const KOSONG: readonly WorkOrder[] = [];

const LABEL = { label: labelPeriodeDuaTahun };

/** The work orders of one group, for those who supervise them. */
export function HalamanModulWo({ kelompok }: { kelompok: KelompokWo }) {
  const boleh = useAuth(({ user }) => canAccessModule(user?.role, KUNCI_MODUL[kelompok]));
  const { permukaan } = useWarna();
  if (boleh) return <IsiModulWo kelompok={kelompok} />;
  return (
    <LayarTanpaAkses
      layar={JUDUL_MODUL_WO[kelompok]}
      latar={permukaan}
      Icon={Lock}
      judul="Khusus pemantau"
      pesan="Halaman ini untuk TL, Manajer, Koordinator, dan Admin. Tugas Anda ada di menu Work Order."
    />
  );
}

function IsiModulWo({ kelompok }: { kelompok: KelompokWo }) {
  const periode = usePeriode('2_TAHUN', LABEL);
  const kueri = useModulWo(kelompok, periode.rentang);
  const { data, isLoading } = kueri;
  const role = useAuth(({ user }) => user?.role);
  const terhubung = useTerhubung();
  const galat = pesanGalatWo(kueri);
  const segar = useSegarKueri(kueri);
  const onOpen = useFungsiStabil((id: string) => router.push({ pathname: '/work-order/[id]', params: { id } }));
  const isi = { kelompok, rows: data?.rows ?? KOSONG, aksen: AKSEN_MODUL_WO, memuat: isLoading, segar, onOpen };

  const adaPintu = kelompok === 'GARDU' && terhubung && bolehUsulanWo(role);
  const pita = (adaPintu || galat || data?.terpotong) && (
    <View style={gaya.pita}>
      {adaPintu && <PintuUsulanWo />}
      {galat && <PitaGalat pesan={galat} segar={segar} />}
      {data?.terpotong && (
        <KotakPesan
          nada="pending"
          pesan={`Menampilkan ${fmtAngka(data.dibaca)} dari ${fmtAngka(data.total)} WO — persempit periode untuk melihat semuanya.`}
        />
      )}
    </View>
  );
  // Figures of no answer would say that nothing is late.
  const belumTermuat = galat !== null && !data && (
    <GulirDasbor segar={segar}>
      <EmptyState
        Icon={ClipboardList}
        variant="error"
        title="Work Order belum bisa dimuat"
        subtitle={
          terhubung ? 'Coba lagi beberapa saat lagi.' : 'Anda sedang offline — data muncul setelah koneksi kembali'
        }
      />
    </GulirDasbor>
  );
  return (
    <LayarDaftar
      header={{ judul: JUDUL_MODUL_WO[kelompok], aksi: <TombolSegarkan segar={segar} /> }}
      periode={periode}
      aksen={AKSEN_MODUL_WO}
      pita={pita || undefined}
      tab={[
        { ...TAB_DASHBOARD, isi: belumTermuat || <TabDashboard {...isi} rentang={periode.rentang} /> },
        { ...TAB_REKAP, isi: belumTermuat || <TabRekap {...isi} /> },
      ]}
    />
  );
}

const gaya = StyleSheet.create({ pita: { gap: JARAK } });
