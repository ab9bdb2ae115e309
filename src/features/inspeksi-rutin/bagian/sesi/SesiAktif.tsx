import Plus from 'lucide-react-native/icons/plus';
import { memo, useCallback, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { TEPI } from '@/components/daftar/ukuran';
import { ActionBar } from '@/components/detail/ActionBar';
import type { AsetGardu } from '@/features/gardu/rekaman';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { kabarkanGagal } from '@/shared/ui/jalankan-aksi';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { setelahSheetTertutup } from '@/shared/ui/sheet/antrean-sheet';
import { useIsiTerakhir } from '@/shared/ui/sheet/use-isi-terakhir';
import { spacing } from '@/shared/ui/token';
import { useBukaSekali } from '@/shared/ui/use-buka-sekali';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';
import { useHariIniWita } from '@/shared/util/use-hari-ini-wita';
import { formatTanggalLengkap } from '@/shared/util/wita';

import { alamatForm } from '../../alamat';
import { ringkasSesi } from '../../aturan/cakupan';
import { perluAlasanKelolaHp } from '../../aturan/hak';
import { hasilTerkunciHapus, PESAN_HASIL_TEMUAN } from '../../aturan/hasil';
import { statusHasil } from '../../aturan/status-kirim';
import { temuanTerbuka } from '../../aturan/tampilan';
import { jumlahTemuanOpenSesi } from '../../aturan/temuan';
import { useSiapkanAmbang } from '../../data/ambang';
import { useJalurSesi } from '../../data/jalur-sesi';
import { useDataPatroliOffline } from '../../data/patroli-offline';
import { useStatusKirimInspeksi } from '../../data/status-kirim';
import { hapusHasil } from '../../kirim/hasil';
import { tierSesi, type HasilInspeksi, type SesiInspeksi } from '../../rekaman';
import { detailDariHp } from '../../rekaman-server';
import { PanelSesi } from '../detail/PanelSesi';
import { LembarDetailHasil } from '../hasil/LembarDetailHasil';
import { LembarBatalSesi } from '../kelola/LembarBatalSesi';
import { LembarHapusSesi } from '../kelola/LembarHapusSesi';
import { StatusSiapOffline } from '../StatusSiapOffline';
import { KartuGarduPeta } from './KartuGarduPeta';
import { KeadaanKirim } from './KeadaanKirim';
import { LembarSelesai } from './LembarSelesai';

/** A sheet that ends the session: the "batal" one deletes a session without results. */
export type LembarAkhir = 'selesai' | 'batal';

interface SesiAktifProps {
  sesi: SesiInspeksi;
  /** The screen has slid in. */
  sudahMasuk: boolean;
  lembar: LembarAkhir | null;
  onLembar: (lembar: LembarAkhir | null) => void;
}

/** The label of the button that calls a session off. */
export const labelBatalkan = ({ hasil }: Pick<SesiInspeksi, 'hasil'>): string =>
  hasil.length === 0 ? 'Hapus sesi' : 'Batalkan inspeksi';

/** The running session: its map and its results, and the button that adds one. */
export const SesiAktif = memo(function SesiAktif({ sesi, sudahMasuk, lembar, onLembar }: SesiAktifProps) {
  const { id, hasil, ulp } = sesi;
  const tier = tierSesi(sesi);
  const buka = useBukaSekali();
  const kirim = useStatusKirimInspeksi();
  const dataOffline = useDataPatroliOffline(ulp, { otomatis: true });
  const { lines, panjang } = useJalurSesi({ ulp, hasil, sudahMasuk });

  const detail = useMemo(() => detailDariHp(sesi), [sesi]);
  const ringkas = useMemo(() => ringkasSesi(hasil), [hasil]);

  const [dipilih, setDipilih] = useState<string | null>(null);
  const dibuka = hasil.find((satu) => satu.id === dipilih) ?? null;
  const terakhirDibuka = useIsiTerakhir(dibuka);
  const [gardu, setGardu] = useState<AsetGardu | null>(null);
  const hariIni = useHariIniWita();
  const perluAlasan = perluAlasanKelolaHp({
    tanggal: sesi.tanggalInspeksi,
    hariIni,
    milikSendiri: true,
    dilanjutkanAt: sesi.dilanjutkanAt,
  });
  const bukaHasil = useCallback((satu: HasilInspeksi) => setDipilih(satu.id), []);
  const bukaForm = useFungsiStabil((hasilId?: string) => {
    const koreksi = hasilId && { sesi: id, koreksi: hasilId, alasan: perluAlasan };
    buka(alamatForm({ tier, ...koreksi }));
  });
  const catatGardu = ({ id: asetGarduId }: AsetGardu) =>
    buka({
      pathname: '/inspeksi-gardu-laporan/catat',
      params: { tier: String(tier) as '1' | '2', asetGarduId },
    });
  const tambah = useMemo(() => {
    const onPress = () => bukaForm();
    return <ActionBar sibuk={false} butir={[{ label: 'Tambah hasil', Icon: Plus, variant: 'primary', onPress }]} />;
  }, [bukaForm]);
  const akhir = { sesiId: id, onClose: () => onLembar(null) };
  return (
    <View style={gaya.layar}>
      {tier === 2 && <PenyiapAmbang />}
      <View style={gaya.kabar}>
        {sesi.tanggalInspeksi !== hariIni && <KotakPesan nada="pending" pesan={pesanHariLain(sesi.tanggalInspeksi)} />}
        <StatusSiapOffline ulp={ulp} data={dataOffline} ringkas />
        <KeadaanKirim sesi={sesi} kirim={kirim} />
      </View>
      <PanelSesi
        sesi={detail}
        lines={lines}
        panjang={panjang}
        ringkas={ringkas}
        kirim={kirim}
        sudahMasuk={sudahMasuk}
        bawah={spacing.xl}
        onBukaHasil={bukaHasil}
        ikutiPosisi
        onBukaGardu={setGardu}
        kartuPeta={
          gardu && (
            <KartuGarduPeta
              tier={tier}
              gardu={gardu}
              hasil={hasil}
              onTutup={() => setGardu(null)}
              onCatat={() => catatGardu(gardu)}
            />
          )
        }
      />
      {tambah}
      <LembarDetailHasil
        hasil={dibuka}
        status={terakhirDibuka && statusHasil(kirim, terakhirDibuka.id)}
        onClose={() => setDipilih(null)}
        onKoreksi={({ id: hasilId }) => bukaForm(hasilId)}
        onHapus={(satu) => konfirmasiHapus(satu, { terkirim: statusHasil(kirim, satu.id) === null })}
      />
      <LembarSelesai
        {...akhir}
        tanggal={sesi.tanggalInspeksi}
        ringkas={ringkas}
        catatan={sesi.catatan}
        visible={lembar === 'selesai'}
        labelBatalkan={labelBatalkan(sesi)}
        onBatalkan={() => {
          onLembar(null);
          setelahSheetTertutup(() => onLembar('batal'));
        }}
        onTambah={() => bukaForm()}
      />
      <LembarBatalSesi
        {...akhir}
        kode={sesi.idLaporan}
        visible={lembar === 'batal' && hasil.length > 0}
        jumlahTemuanOpen={jumlahTemuanOpenSesi(hasil)}
        temuan={temuanTerbuka(detail)}
      />
      <LembarHapusSesi {...akhir} kode={sesi.idLaporan} visible={lembar === 'batal' && hasil.length === 0} />
    </View>
  );
});

/** A patrol runs on until it is finished, and all of its results count for the day on which it began. */
const pesanHariLain = (tanggal: string) =>
  `Patroli ${formatTanggalLengkap(tanggal)} masih berjalan: hasil baru tetap tercatat di tanggal itu. Untuk patroli hari ini, selesaikan dulu yang ini.`;

/** Once more than at the app's start, which may have had no answer: the measurements are made where there is no signal. */
function PenyiapAmbang(): null {
  useSiapkanAmbang();
  return null;
}

/** Asks before a result is taken out of the session. One with a finding stays once the server has it. */
function konfirmasiHapus(hasil: HasilInspeksi, { terkirim }: { terkirim: boolean }): void {
  const bertemuan = hasilTerkunciHapus(hasil);
  if (bertemuan && terkirim) {
    showDialog('Tidak bisa dihapus', PESAN_HASIL_TEMUAN);
    return;
  }
  const hapus = () => hapusHasil(hasil.id).catch((failure: unknown) => kabarkanGagal('Gagal menghapus', failure));
  showDialog(
    'Hapus hasil?',
    `${bertemuan ? 'Hasil dengan temuan' : 'Hasil Baik'} di segmen ${hasil.segmen} dihapus dari sesi ini.`,
    [
      { label: 'Batal', kind: 'cancel' },
      { label: 'Hapus', kind: 'destructive', onPress: () => void hapus() },
    ],
  );
}

const gaya = StyleSheet.create({
  layar: { flex: 1 },
  kabar: { gap: spacing.sm, paddingTop: spacing.sm, paddingHorizontal: TEPI },
});
