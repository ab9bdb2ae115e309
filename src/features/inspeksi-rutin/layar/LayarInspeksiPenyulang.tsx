import { useIsFocused, type Href } from 'expo-router';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import { useEffect, useMemo, useRef, useState, type ReactNode } from 'react';
import { StyleSheet } from 'react-native';

import { CreateFAB } from '@/components/daftar/CreateFAB';
import { LayarDaftar } from '@/components/daftar/LayarDaftar';
import { JarakKaca } from '@/components/daftar/LayarKaca';
import { TombolSegarkan } from '@/components/daftar/segar';
import { TAB_DASHBOARD, TAB_REKAP } from '@/components/daftar/TabBar';
import { usePeriode } from '@/components/daftar/use-periode';
import { useSiapkanJalurJtm } from '@/features/aset-jtm/data/lines';
import { canCreateInModule } from '@/shared/auth/roles';
import { useAuth } from '@/shared/auth/store';
import { useTerhubung } from '@/shared/network/net';
import { useSiapkanLayar } from '@/shared/ui/alamat';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { setelahSheetTertutup } from '@/shared/ui/sheet/antrean-sheet';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { SheetScrollView } from '@/shared/ui/sheet/SheetScrollView';
import { spacing } from '@/shared/ui/token';
import { useBukaSekali } from '@/shared/ui/use-buka-sekali';
import { useSesudahTransisi } from '@/shared/ui/use-sesudah-transisi';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';
import { whenIdle } from '@/shared/util/when-idle';

import { ruteSesiAktif } from '../alamat';
import { langkahBeranda, subjudulBeranda, TEKS_MEMERIKSA_SESI } from '../aturan/beranda';
import { cakupanRekapPeran, ringkasPatroliBulan } from '../aturan/cakupan';
import { besar } from '../aturan/segmen';
import type { TujuanSesi } from '../aturan/tujuan';
import { KartuMulai } from '../bagian/beranda/KartuMulai';
import { TabDashboard } from '../bagian/beranda/TabDashboard';
import { TabRekap } from '../bagian/beranda/TabRekap';
import { TandaOffline } from '../bagian/TandaOffline';
import { useCakupanInspeksi } from '../data/cakupan';
import { useRiwayatSesi, type LingkupSesi } from '../data/riwayat';
import { useSesiAktif, type SesiAktif } from '../data/sesi-aktif';
import type { Tier } from '../rekaman';

const MODUL = { 1: 'inspeksi-rutin', 2: 'inspeksi-tier-2' } as const;

/** Said while the figures are missing: this phone has never read the server's list of the period, or has kept nothing of it. */
const BELUM_DIMUAT = 'Riwayat patroli periode ini tidak ada di HP ini. Angkanya diperbarui saat ada sinyal.';

interface LayarInspeksiPenyulangProps {
  tier: Tier;
  /** A link asks for a patrol with this target. */
  tujuan?: TujuanSesi | null;
}

/** The patrol home of a tier: what runs, what is due, and what was done. */
export function LayarInspeksiPenyulang({ tier, tujuan = null }: LayarInspeksiPenyulangProps) {
  const role = useAuth((state) => state.user?.role);
  const boleh = canCreateInModule(role, MODUL[tier]);
  useSiapkanJalurJtm(boleh);
  useSiapkanLayar('/inspeksi-rutin/sesi');
  // The home of tier 2 isn't in the stack that does this.
  useSiapkanLayar(tier === 2 ? '/inspeksi-rutin/[id]' : null);

  const sesi = useSesiAktif(tier);
  const { siap, aktif, melanjutkan } = sesi;
  const lembar = useLembarMulai(tier, sesi, boleh ? tujuan : null);

  const periode = usePeriode('BULAN_INI');
  const { from: dari, to: sampai } = periode.rentang;
  const peran = cakupanRekapPeran(role);
  const [cakupan, setCakupan] = useState<LingkupSesi>(peran.bawaan);
  const riwayat = useRiwayatSesi({ dari, sampai }, cakupan, tier);
  const cakupanSegmen = useCakupanInspeksi(1, tier === 1);
  const jumlah = useMemo(() => ringkasPatroliBulan(riwayat.rows, ''), [riwayat.rows]);

  const diketahui = !riwayat.belumDimuat || jumlah.sesi > 0;

  const terhubung = useTerhubung();
  const segarkan = useFungsiStabil(() => {
    if (!terhubung) return;
    void riwayat.refetch();
    if (tier === 1) void cakupanSegmen.refetch();
  });
  const berjalan = (riwayat.isFetching && !riwayat.isLoading) || cakupanSegmen.isRefetching;
  const segar = useMemo(() => ({ berjalan, mulai: segarkan }), [berjalan, segarkan]);
  useSetelahSesi(aktif !== null, segarkan);

  const sudahMasuk = useSesudahTransisi();
  const isi = (tab: ReactNode) => {
    if (!sudahMasuk) return null;
    if (siap) return tab;
    return (
      <JarakKaca>
        <KeadaanMemuat pesan={melanjutkan ? TEKS_MEMERIKSA_SESI : 'Memuat…'} />
      </JarakKaca>
    );
  };
  const bersama = { riwayat, aktif, peran, cakupan, onCakupan: setCakupan, segar };
  return (
    <>
      <LayarDaftar
        header={{
          judul: `Inspeksi Tier ${tier}`,
          subjudul: subjudulBeranda({
            aktif,
            melanjutkan,
            wilayah: cakupan === 'wilayah',
            jumlah: diketahui ? jumlah : null,
          }),
          aksi: (
            <>
              <TandaOffline />
              <TombolSegarkan segar={segar} />
            </>
          ),
        }}
        periode={periode}
        pita={
          siap && !terhubung && riwayat.belumDimuat && <KotakPesan nada="pending" Icon={WifiOff} pesan={BELUM_DIMUAT} />
        }
        tab={[
          {
            ...TAB_DASHBOARD,
            isi: isi(
              <TabDashboard
                {...bersama}
                periode={periode}
                cakupanSegmen={tier === 1 ? { data: cakupanSegmen.data, memuat: cakupanSegmen.isLoading } : null}
                bolehSusulan={boleh && tier === 1}
              />,
            ),
          },
          {
            ...TAB_REKAP,
            label: 'Rekap',
            isi: isi(<TabRekap {...bersama} periode={[dari, sampai].join('|')} />),
          },
        ]}
        fab={(ringkas) =>
          siap && !aktif && !melanjutkan ? (
            <CreateFAB moduleKey={MODUL[tier]} label="Mulai Patroli" ringkas={ringkas} onPress={lembar.buka} />
          ) : null
        }
      />
      <BottomSheet visible={lembar.terbuka} onClose={lembar.tutup} dragToClose="anywhere">
        <SheetScrollView contentContainerStyle={gaya.lembar}>
          <KartuMulai
            tier={tier}
            awal={tujuan}
            onDimulai={() => lembar.lanjutKe(ruteSesiAktif(tier))}
            onSusulan={() => lembar.lanjutKe('/inspeksi-rutin/susulan')}
          />
        </SheetScrollView>
      </BottomSheet>
    </>
  );
}

/** The start sheet, and what the screen does by itself when it opens: it goes to a running session, or offers a new one. */
function useLembarMulai(tier: Tier, { siap, aktif, melanjutkan }: SesiAktif, tujuan: TujuanSesi | null) {
  const terfokus = useIsFocused();
  const [terbuka, setTerbuka] = useState(false);
  const [sudah, setSudah] = useState({ diperiksa: false, ditawarkan: false, keSesi: false });

  // A phone without a patrol asks the server for one from the moment at which its own are known, and then waits.
  const [ditanya, setDitanya] = useState(false);
  useEffect(() => {
    const timer = siap ? setTimeout(() => setDitanya(true), 0) : undefined;
    return () => clearTimeout(timer);
  }, [siap]);
  const pasti = ditanya && siap && !melanjutkan;
  const langkah = langkahBeranda({ ...sudah, pasti, adaSesi: aktif !== null, diminta: tujuan !== null && terfokus });
  if (langkah === 'tawarkan') {
    setSudah({ ...sudah, diperiksa: true, ditawarkan: true });
    setTerbuka(true);
  } else if (pasti && !sudah.diperiksa) {
    setSudah({ ...sudah, diperiksa: true, keSesi: langkah === 'ke-sesi' });
  }

  const buka = useBukaSekali();
  const bukaSesi = useFungsiStabil(() => {
    if (!terfokus) return;
    buka(ruteSesiAktif(tier));
    kabarkanSesiLain(aktif?.penyulangTujuan, tujuan?.penyulang);
  });
  const { keSesi } = sudah;
  useEffect(() => {
    if (!keSesi) return;
    let berlaku = true;
    whenIdle(() => {
      if (berlaku) bukaSesi();
    });
    return () => {
      berlaku = false;
    };
  }, [keSesi, bukaSesi]);

  const tutup = () => setTerbuka(false);
  return {
    terbuka,
    buka: () => setTerbuka(true),
    tutup,
    /** Closes the sheet, and opens a screen when it is gone. */
    lanjutKe(alamat: Href) {
      tutup();
      setelahSheetTertutup(() => buka(alamat));
    },
  };
}

/**
 * Tells who has asked for a patrol of one feeder why he is in that of another. Its screen names none, and he would record all of today's
 * results there.
 */
function kabarkanSesiLain(berjalan?: string | null, diminta?: string | null): void {
  if (!berjalan || !diminta || besar(berjalan) === besar(diminta)) return;
  showDialog(`Patroli ${berjalan} masih berjalan`, `Selesaikan atau batalkan dulu sebelum memulai patroli ${diminta}.`);
}

/** Reads the lists again when the running session has ended, since it then stands among the others. */
function useSetelahSesi(berjalan: boolean, segarkan: () => void): void {
  const sebelum = useRef(berjalan);
  useEffect(() => {
    if (sebelum.current && !berjalan) segarkan();
    sebelum.current = berjalan;
  }, [berjalan, segarkan]);
}

const gaya = StyleSheet.create({ lembar: { paddingHorizontal: spacing.lg, paddingBottom: spacing.lg } });
