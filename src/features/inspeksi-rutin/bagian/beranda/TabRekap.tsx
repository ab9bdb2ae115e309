/*
 * Lists a period's patrols under a heading for each day, with filters above and a button for more
 * below. The history's rows lose the running session, pass through the filter and are then cut to
 * the present limit and grouped by day. The limit is the one piece of state kept here, and it is
 * tied to a key, so that a different list starts from the first page again. When the list is
 * empty, the state of loading decides which message explains it.
 */
import WifiOff from 'lucide-react-native/icons/wifi-off';
import { useCallback, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { KepalaTanggal } from '@/components/daftar/Baris';
import { DaftarSeksi } from '@/components/daftar/DaftarSeksi';
import { JarakKaca } from '@/components/daftar/LayarKaca';
import { RekapFilterBar, type PilStatus } from '@/components/daftar/RekapFilterBar';
import type { Segar } from '@/components/daftar/segar';
import { TEPI } from '@/components/daftar/ukuran';
import { useRekapFilter, type OpsiFilter } from '@/components/daftar/use-rekap-filter';
import type { BarisRekap } from '@/shared/dashboard/rekap-filter';
import type { Seksi } from '@/shared/dashboard/seksi';
import { KeadaanGagal, KeadaanKosong, KeadaanMemuat } from '@/shared/ui/Keadaan';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { useBukaSekali } from '@/shared/ui/use-buka-sekali';
import { useHariIniWita } from '@/shared/util/use-hari-ini-wita';
import { formatTanggalLengkap } from '@/shared/util/wita';

import { SALINAN_TERAKHIR } from '../../aturan/beranda';
import { halamanPerHari, relatifTanggal } from '../../aturan/kelompok';
import { labelStatusSesi } from '../../aturan/teks-hasil';
import type { useRiwayatSesi } from '../../data/riwayat';
import { useKirimSesi } from '../../data/status-kirim';
import { STATUS_SESI, type SesiInspeksi } from '../../rekaman';
import type { RingkasanSesi } from '../../rekaman-server';
import { WARNA_STATUS_REKAP } from '../../warna';
import { BarisSesi } from './BarisSesi';
import { KartuSesiAktif } from './KartuSesiAktif';
import { PilihCakupan, type PilihCakupanProps } from './PilihCakupan';

/**
 * The first limit and the step of the button: 60 rows, then 120, then 180.
 */
const SEHALAMAN = 60;

/**
 * Translates a patrol into the field names that the shared filter reads; the feeder that was the
 * target becomes `penyulang`. As it stands outside the component, it is the same function on each
 * render.
 */
const bidang = ({ status, createdByName, ulp, penyulangTujuan }: RingkasanSesi): BarisRekap => ({
  status,
  createdByName,
  ulp,
  penyulang: penyulangTujuan,
});
/** Whose patrol it is can be chosen only among those of several officers. */
const FILTER: Readonly<Record<PilihCakupanProps['cakupan'], OpsiFilter<RingkasanSesi>>> = {
  saya: { dimensions: ['ulp', 'penyulang'], bidang },
  wilayah: { dimensions: ['ulp', 'penyulang', 'pembuat'], bidang },
};
const PIL: PilStatus = {
  statusOptions: STATUS_SESI,
  statusLabel: labelStatusSesi,
  statusColor: WARNA_STATUS_REKAP,
};

interface TabRekapProps extends PilihCakupanProps {
  riwayat: ReturnType<typeof useRiwayatSesi>;
  aktif: SesiInspeksi | null;
  /** A text that changes with the chosen period. */
  periode: string;
  segar: Segar;
}

/** The patrols of a period by day. */
export function TabRekap({ riwayat, aktif, periode, segar, ...pilih }: TabRekapProps) {
  const { rows: semua, isFetching, dariCache, belumDimuat, galat } = riwayat;
  const { cakupan } = pilih;
  const aktifId = aktif?.id;
  // The running session has its own card above the list and would otherwise appear twice. Without
  // one, `aktifId` is undefined and no row is dropped.
  const rows = useMemo(() => semua.filter(({ id }) => id !== aktifId), [semua, aktifId]);
  const { hasil, filter } = useRekapFilter(rows, FILTER[cakupan]);

  // The length is part of the key, so a refresh that brings one more session also returns to the
  // first page.
  const kunci = [periode, cakupan, hasil.length].join('|');
  const [halaman, setHalaman] = useState({ kunci, batas: SEHALAMAN });
  // Set during rendering, so React starts over with the new limit before it shows the old one for
  // a new list. Going from 200 rows at a limit of 180 to 35 rows puts it back to 60. The
  // comparison is what ends this: without it each render would ask for another.
  if (halaman.kunci !== kunci) setHalaman({ kunci, batas: SEHALAMAN });
  const { seksi, sisa } = useMemo(() => halamanPerHari(hasil, halaman.batas), [hasil, halaman.batas]);

  const hariIni = useHariIniWita();
  // `hariIni` is a dependency because the text below the date is relative to it. When the day
  // changes, the headings have to be made anew.
  const kepala = useCallback(
    ({ title, data }: Seksi<RingkasanSesi>) => (
      <KepalaTanggal
        label={formatTanggalLengkap(title)}
        sub={relatifTanggal(title, hariIni)}
        jumlah={data.length}
        satuan="sesi"
      />
    ),
    [hariIni],
  );
  const buka = useBukaSekali();
  const kirim = useKirimSesi();
  // `kirim` belongs to the dependencies, so that the rows are drawn again when the state of a
  // submission changes.
  const baris = useCallback(
    (r: RingkasanSesi) => (
      <BarisSesi
        r={r}
        tampilPetugas={cakupan === 'wilayah'}
        kirim={kirim.get(r.id)}
        onPress={(id) => buka({ pathname: '/inspeksi-rutin/[id]', params: { id } })}
      />
    ),
    [cakupan, kirim, buka],
  );
  // Without an answer, nobody can say that there were no patrols.
  const takDiketahui = belumDimuat && rows.length === 0;
  // The order of the checks matters. Loading comes first, then rows that the filter has hidden,
  // then a failure with its retry, then a period that has not been loaded. Only what passes all of
  // these may be called a period without sessions.
  function kosong() {
    if (takDiketahui && isFetching && !galat) return <KeadaanMemuat />;
    if (rows.length > 0) return <KeadaanKosong pesan="Tidak ada sesi yang cocok dengan filter." />;
    if (galat) return <KeadaanGagal pesan={galat} onCobaLagi={() => segar.mulai()} />;
    if (takDiketahui) return <KeadaanKosong Icon={WifiOff} pesan="Sesi pada periode ini belum dimuat." />;
    return <KeadaanKosong pesan="Tidak ada sesi pada periode ini." />;
  }
  // The filter bar waits until something is known about the period. The button stores the present
  // `kunci` with the higher limit; an older key would make the check above put the limit back to
  // 60 at once.
  return (
    <JarakKaca>
      <DaftarSeksi
        seksi={seksi}
        kepala={kepala}
        baris={baris}
        saringan={[periode, cakupan, filter.kunci].join('|')}
        segar={segar}
        ListHeaderComponent={
          <View style={gaya.atas}>
            <View style={gaya.kartu}>
              {aktif && <KartuSesiAktif sesi={aktif} />}
              <PilihCakupan {...pilih} />
            </View>
            {!takDiketahui && <RekapFilterBar filter={filter} {...PIL} />}
            {dariCache && !belumDimuat && (
              <Text variant="keterangan" style={gaya.kartu}>
                {SALINAN_TERAKHIR}
              </Text>
            )}
          </View>
        }
        ListEmptyComponent={kosong()}
        ListFooterComponent={
          sisa > 0 ? (
            <Tombol
              label={`Tampilkan lebih banyak (${sisa} sesi lagi)`}
              rupa="lembut"
              onPress={() => setHalaman({ kunci, batas: halaman.batas + SEHALAMAN })}
              style={gaya.lagi}
            />
          ) : null
        }
      />
    </JarakKaca>
  );
}

const gaya = StyleSheet.create({
  atas: { gap: spacing.md, paddingTop: spacing.md },
  kartu: { gap: spacing.md, paddingHorizontal: TEPI },
  lagi: { marginHorizontal: TEPI, marginTop: spacing.lg },
});
