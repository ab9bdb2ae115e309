import Save from 'lucide-react-native/icons/save';
import Trash2 from 'lucide-react-native/icons/trash-2';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { JarakKaca, LayarKaca } from '@/components/daftar/LayarKaca';
import { useUnsavedGuard } from '@/components/form/use-unsaved-guard';
import { canCreateInModule } from '@/shared/auth/roles';
import { useAuth } from '@/shared/auth/store';
import { failureMessage } from '@/shared/monitoring/log';
import { isOnline } from '@/shared/network/net';
import { useSiapkanLayar } from '@/shared/ui/alamat';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { LayarHeader } from '@/shared/ui/header/LayarHeader';
import { jalankanAksi } from '@/shared/ui/jalankan-aksi';
import { KeadaanGagal, KeadaanKosong, KeadaanMemuat } from '@/shared/ui/Keadaan';
import { setelahSheetTertutup } from '@/shared/ui/sheet/antrean-sheet';
import { useIsiTerakhir } from '@/shared/ui/sheet/use-isi-terakhir';
import { StatusBarTema } from '@/shared/ui/StatusBarTema';
import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';
import { useBukaSekali } from '@/shared/ui/use-buka-sekali';
import { jelaskanPenuh } from '@/shared/util/penuh';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';
import { useHariIniWita } from '@/shared/util/use-hari-ini-wita';
import { formatTanggalLengkap } from '@/shared/util/wita';

import { alamatFormSusulan, ruteBeranda } from '../alamat';
import { teksRingkasSesi } from '../aturan/cakupan';
import { akunSusulan, periksaTanggalSusulan, periksaWilayahHasilSusulan, wilayahSusulan } from '../aturan/susulan';
import { IsiSusulan } from '../bagian/susulan/IsiSusulan';
import { LembarSimpanSusulan, PILIH_ULP } from '../bagian/susulan/LembarSimpanSusulan';
import { TandaOffline } from '../bagian/TandaOffline';
import { TombolAksi } from '../bagian/TombolAksi';
import { useSusulanDraft, type DrafSusulan } from '../data/draf-susulan';
import { simpanDrafSusulan } from '../kirim/draf-susulan';

/** Records a patrol of an earlier day, which no phone took along. */
export function CatatSusulanScreen() {
  const userId = useAuth(({ user }) => user?.id);
  const berhak = useAuth(({ user }) => canCreateInModule(user?.role, 'inspeksi-rutin'));
  const draft = useSusulanDraft((toko) => (toko.siap && toko.userId === userId ? toko.draft : null));
  const [galat, setGalat] = useState<string | null>(null);
  useSiapkanLayar('/inspeksi-rutin/hasil');
  const muat = useFungsiStabil(() => {
    if (!userId || !berhak) return;
    setGalat(null);
    useSusulanDraft
      .getState()
      .pastikan(userId)
      .catch((failure: unknown) => setGalat(jelaskanPenuh(failureMessage(failure))));
  });
  useEffect(muat, [muat, userId, berhak]);

  // A draft that was just saved stays in view until the screen is gone.
  const tampil = useIsiTerakhir(draft);
  if (berhak && tampil) return <CatatSusulan draft={tampil} />;
  return (
    <LayarKaca header={<LayarHeader judul="Catat Susulan" kembaliKe={ruteBeranda(1)} />}>
      <StatusBarTema />
      <JarakKaca>
        {!berhak ? (
          <KeadaanKosong pesan="Peran Anda tidak dapat mencatat inspeksi penyulang." />
        ) : galat === null ? (
          <KeadaanMemuat pesan="Memuat draf…" />
        ) : (
          <KeadaanGagal judul="Draf belum bisa dibuka" pesan={galat} onCobaLagi={muat} />
        )}
      </JarakKaca>
    </LayarKaca>
  );
}

function CatatSusulan({ draft }: { draft: DrafSusulan }) {
  const user = useAuth((auth) => auth.user);
  const hariIni = useHariIniWita();
  const buka = useBukaSekali();
  const [lembarSimpan, setLembarSimpan] = useState(false);
  const [menyimpan, setMenyimpan] = useState(false);
  // What is being saved must not change, so nobody leaves for the form meanwhile.
  const { leaveBack } = useUnsavedGuard({ dirty: false, busy: menyimpan });
  const tinggalkan = () => leaveBack(ruteBeranda(1));

  const { hasil, tanggalInspeksi, up3 = null, ulp = null } = draft;
  const akun = akunSusulan(user ?? {}, draft);
  const wilayah = wilayahSusulan(akun, { up3, ulp });
  const ulpHasil = hasil.map(({ segmen, ulpSegmen }) => ({ segmen, ulp: ulpSegmen }));
  const periksa = {
    tanggal: tanggalInspeksi ? periksaTanggalSusulan(tanggalInspeksi, hariIni) : null,
    wilayah: wilayah && periksaWilayahHasilSusulan(wilayah, ulpHasil),
  };

  async function simpan(catatan: string): Promise<void> {
    if (!wilayah) throw new Error(PILIH_ULP);
    setMenyimpan(true);
    await simpanDrafSusulan(draft, wilayah, catatan).finally(() => setMenyimpan(false));
  }
  function selesai(): void {
    setelahSheetTertutup(tinggalkan);
    const nanti = isOnline() ? '' : ' — terkirim otomatis saat ada sinyal';
    const tanggal = formatTanggalLengkap(tanggalInspeksi);
    showDialog('Susulan tersimpan', `${hasil.length} hasil tanggal ${tanggal} masuk antrean kirim${nanti}.`);
  }
  return (
    <LayarKaca
      header={
        <LayarHeader
          judul="Catat Susulan"
          subjudul={`${teksRingkasSesi(hasil)} · draf`}
          kembaliKe={ruteBeranda(1)}
          aksi={<AksiSusulan draft={draft} onBuang={tinggalkan} onSimpan={() => setLembarSimpan(true)} />}
        />
      }
    >
      <StatusBarTema />
      <JarakKaca>
        <IsiSusulan draft={draft} akun={akun} hariIni={hariIni} periksa={periksa} berwilayah={wilayah !== null} />
      </JarakKaca>
      <LembarSimpanSusulan
        visible={lembarSimpan}
        onClose={() => setLembarSimpan(false)}
        draft={draft}
        wilayah={wilayah}
        simpan={simpan}
        galat={periksa.tanggal ?? periksa.wilayah}
        onSelesai={selesai}
        onTambah={() => buka(alamatFormSusulan())}
      />
    </LayarKaca>
  );
}

interface AksiSusulanProps {
  draft: DrafSusulan;
  onBuang: () => void;
  onSimpan: () => void;
}

function AksiSusulan({ draft: { hasil, tanggalInspeksi, catatan }, onBuang, onSimpan }: AksiSusulanProps) {
  const { bahaya, aksen } = useWarna();
  const buang = async () => {
    if (await jalankanAksi(useSusulanDraft.getState().buang, 'Draf gagal dibuang')) onBuang();
  };
  const konfirmasiBuang = () =>
    showDialog(
      'Buang draf susulan?',
      hasil.length > 0
        ? `${hasil.length} hasil di draf ini dihapus dari HP. Tidak ada yang terkirim.`
        : 'Draf ini dihapus dari HP.',
      [
        { label: 'Batal', kind: 'cancel' },
        { label: 'Buang', kind: 'destructive', onPress: () => void buang() },
      ],
    );
  return (
    <View style={gaya.aksi}>
      <TandaOffline />
      {(hasil.length > 0 || tanggalInspeksi || catatan) && (
        <TombolAksi teks="Buang" label="Buang draf susulan" Icon={Trash2} color={bahaya} onPress={konfirmasiBuang} />
      )}
      <TombolAksi teks="Simpan susulan" Icon={Save} color={aksen} onPress={onSimpan} />
    </View>
  );
}

const gaya = StyleSheet.create({
  aksi: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, marginRight: -spacing.sm },
});
