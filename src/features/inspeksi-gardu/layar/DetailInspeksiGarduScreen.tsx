import { useNavigation } from 'expo-router';
import Ban from 'lucide-react-native/icons/ban';
import Pencil from 'lucide-react-native/icons/pencil';
import SearchX from 'lucide-react-native/icons/search-x';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import { useEffect, useMemo, useState } from 'react';

import type { ButirBilah } from '@/components/detail/ActionBar';
import { DeretUbin } from '@/components/detail/DeretUbin';
import { JudulRekaman } from '@/components/detail/JudulRekaman';
import { KartuDetail } from '@/components/detail/KartuDetail';
import { LayarDetail } from '@/components/detail/LayarDetail';
import { LokasiDetail } from '@/components/detail/LokasiDetail';
import { useBacaSaatKembali } from '@/components/detail/use-baca-saat-kembali';
import { TombolBagikanWa } from '@/components/laporan/bagikan/TombolBagikanWa';
import { normalizeError } from '@/shared/api/client';
import { useAuth } from '@/shared/auth/store';
import { titikTerpakai } from '@/shared/geo/koordinat';
import { openInGoogleMaps } from '@/shared/map/google-maps';
import { useOnline } from '@/shared/network/net';
import { JudulLayar } from '@/shared/ui/header/JudulLayar';
import { KeadaanGagal, KeadaanKosong, KeadaanMemuat } from '@/shared/ui/Keadaan';
import { Text } from '@/shared/ui/Text';
import { useHariIniWita } from '@/shared/util/use-hari-ini-wita';
import { formatTanggalLengkap } from '@/shared/util/wita';

import { bukaKoreksi } from '../alamat';
import { KartuPeriksa } from '../bagian/detail/KartuPeriksa';
import { KartuRiwayat, KartuTemuan } from '../bagian/detail/KartuTerkait';
import { KartuDibatalkan, KartuUtama } from '../bagian/detail/KartuUtama';
import { LembarBatal } from '../bagian/detail/LembarBatal';
import { useDetailLaporanGardu, type BacaanDetail } from '../data/detail';
import { useFotoAntreLaporanGardu, useFotoMasihDikirimLaporanGardu } from '../data/foto';
import { judulModul, type DetailLaporanGardu, type LaporanLengkap, type Tier } from '../rekaman';
import { fotoKomponen, fotoLain, keadaanDetail, type KeadaanDetail } from '../rincian';

/** One inspection, as the phone knows it. From here it is corrected or cancelled. */
export function DetailInspeksiGarduScreen({ id }: { id: string }) {
  const bacaan = useDetailLaporanGardu(id);
  useBacaSaatKembali(bacaan.segarkan);
  if (bacaan.detail) return <Halaman bacaan={bacaan} detail={bacaan.detail} />;
  return (
    <LayarDetail>
      <BelumAda {...bacaan} />
    </LayarDetail>
  );
}

function BelumAda({ memuat, galat, segarkan }: BacaanDetail) {
  const online = useOnline();
  const { status, message } = normalizeError(galat);
  if (memuat) return <KeadaanMemuat />;
  if (!online) {
    return (
      <KeadaanKosong Icon={WifiOff} pesan="Laporan ini belum tersimpan di HP — sambungkan internet untuk membukanya." />
    );
  }
  // Any other failure says nothing about the inspection.
  if (status !== 403 && status !== 404) {
    return <KeadaanGagal judul="Gagal memuat detail" pesan={message} onCobaLagi={() => void segarkan()} />;
  }
  return <KeadaanKosong Icon={SearchX} pesan="Laporan tidak ditemukan atau di luar wilayah Anda." />;
}

/** Keeps the tier in the address, so that the back arrow leads to the right list also after a reload. */
function useTierDiAlamat(tier: Tier): void {
  const navigation = useNavigation<{ setParams: (params: { tier: string }) => void }>();
  useEffect(() => navigation.setParams({ tier: String(tier) }), [navigation, tier]);
}

function Halaman({ bacaan, detail }: { bacaan: BacaanDetail; detail: DetailLaporanGardu }) {
  const { baris, sumber, segarkan } = bacaan;
  const { laporan, gardu, riwayat } = detail;
  const pengguna = useAuth((state) => state.user);
  const keadaan = keadaanDetail(detail, baris, pengguna ?? {}, useHariIniWita());
  const fotoDikirim = useFotoMasihDikirimLaporanGardu(laporan.id);
  const foto = useFotoRincian(laporan, sumber);
  const [membatalkan, setMembatalkan] = useState(false);
  useTierDiAlamat(laporan.tier);

  const titik = titikTerpakai(laporan.latitude, laporan.longitude);
  const catatan = laporan.catatan?.trim();
  return (
    <>
      <JudulLayar judul={laporan.idLaporan || 'Inspeksi Gardu'} />
      <LayarDetail
        judul={
          <JudulRekaman
            judul={`Gardu ${laporan.kodeGardu}`}
            sementara="Inspeksi Gardu"
            keterangan={`${judulModul(laporan.tier)} · ${formatTanggalLengkap(laporan.tanggalInspeksi)}`}
          />
        }
        kanan={
          keadaan.dibatalkan ? null : <TombolBagikanWa jenis="inspeksi-gardu" id={laporan.id} siap={!keadaan.pending} />
        }
        bilah={bilahAksi(laporan, keadaan, { fotoDikirim, onBatal: () => setMembatalkan(true) })}
        segar={{ berjalan: false, mulai: segarkan }}
      >
        {keadaan.dibatalkan && <KartuDibatalkan laporan={laporan} keadaan={keadaan} />}
        <KartuUtama detail={detail} keadaan={keadaan} fotoDikirim={fotoDikirim} dariSalinan={sumber === 'cache'} />
        <KartuPeriksa laporan={laporan} foto={foto.komponen} semuaFoto={foto.semua} />
        <KartuTemuan detail={detail} pending={keadaan.pending} />
        {foto.lain.length > 0 && (
          <KartuDetail judul="Foto lain" keterangan={`${foto.lain.length} foto`}>
            <DeretUbin foto={foto.lain} semua={foto.semua} />
          </KartuDetail>
        )}
        {catatan ? (
          <KartuDetail judul="Catatan">
            <Text variant="isi">{catatan}</Text>
          </KartuDetail>
        ) : null}
        {titik && (
          <KartuDetail judul="Lokasi gardu" keterangan="titik dikunci ke aset gardu">
            <LokasiDetail
              lat={titik.latitude}
              lng={titik.longitude}
              alamat={gardu?.alamat}
              onBuka={() => void openInGoogleMaps(titik.latitude, titik.longitude)}
            />
          </KartuDetail>
        )}
        {!keadaan.pending && <KartuRiwayat riwayat={riwayat} />}
      </LayarDetail>
      <LembarBatal
        detail={detail}
        visible={membatalkan}
        onClose={() => setMembatalkan(false)}
        onDibatalkan={() => {
          setMembatalkan(false);
          void segarkan();
        }}
      />
    </>
  );
}

function useFotoRincian(laporan: LaporanLengkap, sumber: BacaanDetail['sumber']) {
  const antre = useFotoAntreLaporanGardu(laporan, sumber);
  return useMemo(() => {
    const komponen = (laporan.komponen ?? []).map((hasil) => fotoKomponen(hasil, antre));
    const lain = fotoLain(laporan);
    return { komponen, lain, semua: [...komponen.flat(), ...lain] };
  }, [laporan, antre]);
}

function bilahAksi(
  { id, tier, isiTertutup }: LaporanLengkap,
  { bisaKoreksi, bisaBatal }: KeadaanDetail,
  { fotoDikirim, onBatal }: { fotoDikirim: boolean; onBatal: () => void },
): ButirBilah[] {
  const batal: ButirBilah = { label: 'Batalkan', Icon: Ban, variant: 'danger', onPress: onBatal };
  const koreksi: ButirBilah = {
    label: fotoDikirim ? 'Foto masih dikirim…' : isiTertutup ? 'Koreksi tanggal/gardu' : 'Koreksi',
    Icon: Pencil,
    variant: 'primary',
    disabled: fotoDikirim,
    onPress: () => bukaKoreksi(id, tier),
  };
  return [...(bisaBatal ? [batal] : []), ...(bisaKoreksi ? [koreksi] : [])];
}
