import WifiOff from 'lucide-react-native/icons/wifi-off';
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { PemilihPeriode } from '@/components/daftar/LayarDaftar';
import { LayarKaca } from '@/components/daftar/LayarKaca';
import { TombolSegarkan } from '@/components/daftar/segar';
import { TabBar } from '@/components/daftar/TabBar';
import { TEPI } from '@/components/daftar/ukuran';
import { usePeriode } from '@/components/daftar/use-periode';
import { GulirDasbor } from '@/components/dasbor/GulirDasbor';
import { useTerhubung } from '@/shared/network/net';
import { LayarHeader } from '@/shared/ui/header/LayarHeader';
import { KeadaanGagal, KeadaanMemuat } from '@/shared/ui/Keadaan';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { StatusBarTema } from '@/shared/ui/StatusBarTema';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { useBukaSekali } from '@/shared/ui/use-buka-sekali';
import { namaRapi } from '@/shared/util/nama-rapi';
import { useHariIniWita } from '@/shared/util/use-hari-ini-wita';

import type { KategoriCakupan } from '../aturan/cakupan';
import { susunBarisSegmen, tampilanRincian } from '../aturan/rincian';
import { gantiZona, type TempatTujuan } from '../aturan/tujuan';
import { CatatanTerpotong, Kosong } from '../bagian/rincian/Kosong';
import { TabPatroli } from '../bagian/rincian/TabPatroli';
import { TabRingkasan } from '../bagian/rincian/TabRingkasan';
import { TabSegmen } from '../bagian/rincian/TabSegmen';
import { TabTemuan } from '../bagian/rincian/TabTemuan';
import { PilihPenyulangZonaSegmen } from '../bagian/tujuan/PilihPenyulangZonaSegmen';
import { useRincianPenyulang, useSegmenPenyulang } from '../data/rincian';
import { useSumberTujuan } from '../data/sumber-tujuan';
import type { RincianPenyulang } from '../rekaman-rincian';
import type { RingkasanSesi } from '../rekaman-server';

/** How well a feeder is patrolled, what was found on it, and by whom. */
export function RincianInspeksiPenyulangScreen({ penyulang }: { penyulang: string | null }) {
  const [pilihan, setPilihan] = useState<TempatTujuan>({ penyulang, zona: null, segmen: null });
  const [saringUmur, setSaringUmur] = useState<KategoriCakupan | null>(null);
  const [tab, setTab] = useState<KunciTab>('ringkasan');
  const periode = usePeriode('BULAN_INI');
  const terhubung = useTerhubung();
  const sumber = useSumberTujuan();
  const { rincian, riwayat, memuat, gagal, riwayatGagal, segar } = useRincianPenyulang(
    pilihan.penyulang,
    periode.rentang,
  );

  function ubahPilihan(baru: TempatTujuan): void {
    setPilihan(baru);
    setSaringUmur(null);
  }
  function isi() {
    if (!pilihan.penyulang) {
      return (
        <Kosong
          judul="Pilih penyulang"
          keterangan="Cakupan segmen, temuan, dan riwayat patroli satu penyulang pada periode terpilih."
        />
      );
    }
    if (terhubung && memuat) return <KeadaanMemuat pesan="Memuat rincian…" />;
    if (rincian) {
      return (
        <IsiRincian
          pilihan={pilihan}
          rincian={rincian}
          riwayat={riwayat}
          riwayatGagal={riwayatGagal}
          tab={tab}
          setTab={setTab}
          saringUmur={saringUmur}
          setSaringUmur={setSaringUmur}
        />
      );
    }
    if (gagal) return <KeadaanGagal pesan="Gagal memuat rincian — tarik ke bawah untuk mencoba lagi." />;
    return (
      <Kosong
        judul="Rincian butuh sinyal"
        keterangan="Buka lagi saat tersambung — angka cakupan dan temuan diambil dari server."
      />
    );
  }

  return (
    <LayarKaca
      header={
        <LayarHeader
          judul="Rincian Inspeksi"
          subjudul={namaRapi(pilihan.penyulang) || 'Hasil inspeksi per penyulang'}
          aksi={
            <View style={gaya.aksi}>
              <TombolSegarkan segar={segar} />
              <PemilihPeriode periode={periode} />
            </View>
          }
        />
      }
    >
      <StatusBarTema />
      <GulirDasbor segar={segar}>
        <PilihPenyulangZonaSegmen
          sumber={sumber}
          nilai={pilihan}
          placeholderSegmen="Semua segmen"
          onChange={ubahPilihan}
        />
        {pilihan.zona && (
          <Tombol
            label="Lihat semua zona"
            rupa="polos"
            ukuran="kecil"
            onPress={() => ubahPilihan(gantiZona(pilihan, null))}
            style={gaya.semuaZona}
          />
        )}
        {!terhubung && (
          <KotakPesan
            nada="pending"
            Icon={WifiOff}
            pesan="Offline — rincian inspeksi butuh sinyal. Tarik ke bawah setelah tersambung."
          />
        )}
        {isi()}
      </GulirDasbor>
    </LayarKaca>
  );
}

type KunciTab = 'ringkasan' | 'segmen' | 'temuan' | 'patroli';

interface IsiRincianProps {
  pilihan: TempatTujuan;
  rincian: RincianPenyulang;
  riwayat: readonly RingkasanSesi[] | undefined;
  riwayatGagal: boolean;
  tab: KunciTab;
  setTab: (tab: KunciTab) => void;
  saringUmur: KategoriCakupan | null;
  setSaringUmur: (kategori: KategoriCakupan | null) => void;
}

const TANPA_RIWAYAT: readonly RingkasanSesi[] = [];

function IsiRincian(props: IsiRincianProps) {
  const { pilihan, rincian, riwayat = TANPA_RIWAYAT, riwayatGagal, tab, setTab, saringUmur, setSaringUmur } = props;
  const buka = useBukaSekali();
  const bukaSesi = (id: string) => buka({ pathname: '/inspeksi-rutin/[id]', params: { id } });
  const bukaTemuan = (id: string) => buka({ pathname: '/temuan/[id]', params: { id } });
  const segmen = useSegmenPenyulang(pilihan.penyulang);
  const hariIni = useHariIniWita();
  const semua = useMemo(() => susunBarisSegmen(segmen, rincian.segmen, hariIni), [segmen, rincian, hariIni]);
  const { baris, temuan, ringkasan, sesi } = useMemo(
    () => tampilanRincian({ pilihan, baris: semua, rincian, riwayat }),
    [pilihan, semua, rincian, riwayat],
  );
  // The figures of a zone are counted on the phone, from lists that may be cut short.
  const kurang = pilihan.zona !== null && (rincian.hasilTerpotong || rincian.temuanTerpotong);
  return (
    <>
      <View style={gaya.tab}>
        <TabBar
          semua={[
            { key: 'ringkasan', label: 'Ringkasan' },
            { key: 'segmen', label: 'Segmen', jumlah: baris.length },
            { key: 'temuan', label: 'Temuan', jumlah: temuan.length },
            { key: 'patroli', label: 'Patroli', jumlah: sesi.length },
          ]}
          tab={tab}
          onChange={(key) => setTab(key as KunciTab)}
        />
      </View>
      {tab === 'ringkasan' && (
        <TabRingkasan
          ringkasan={ringkasan}
          baris={baris}
          onKategori={(kategori) => {
            setSaringUmur(kategori);
            setTab('segmen');
          }}
        />
      )}
      {tab === 'segmen' && (
        <TabSegmen baris={baris} saringUmur={saringUmur} onSaringUmur={setSaringUmur} onBuka={bukaSesi} />
      )}
      {tab === 'temuan' && <TabTemuan temuan={temuan} terpotong={rincian.temuanTerpotong} onBuka={bukaTemuan} />}
      {tab === 'patroli' && <TabPatroli sesi={sesi} gagal={riwayatGagal} onBuka={bukaSesi} />}
      {kurang && (tab === 'ringkasan' || tab === 'patroli') && <CatatanTerpotong />}
    </>
  );
}

const gaya = StyleSheet.create({
  aksi: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, marginRight: TEPI - spacing.xl },
  semuaZona: { alignSelf: 'flex-start', marginTop: -spacing.sm, paddingHorizontal: 0 },
  tab: { marginHorizontal: -TEPI },
});
