import { router } from 'expo-router';
import Trash2 from 'lucide-react-native/icons/trash-2';
import { useMemo, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { LayarDetail } from '@/components/detail/LayarDetail';
import { TombolMenu } from '@/components/detail/MoreMenu';
import { NoteModal } from '@/components/detail/NoteModal';
import { normalizeError } from '@/shared/api/client';
import type { EditMode } from '@/shared/form/opening';
import type { FotoMetaRef } from '@/shared/foto/foto-meta';
import { statusLaporan } from '@/shared/laporan/rekaman';
import { usePolling } from '@/shared/network/polling';
import { resourceOfKind } from '@/shared/offline/server-record';
import { JudulDetail } from '@/shared/ui/header/JudulDetail';
import { KeadaanGagal, KeadaanKosong, KeadaanMemuat } from '@/shared/ui/Keadaan';
import { spacing } from '@/shared/ui/token';
import { useDebouncedValue } from '@/shared/util/use-debounced-value';
import { useSekarang } from '@/shared/util/use-sekarang';

import { alamatEdit } from '../alamat';
import { TombolBagikanWa } from '../bagikan/TombolBagikanWa';
import { CatatanPengaju, KabarSalinan } from './KabarLaporan';
import { TIDAK_DITEMUKAN, type Ragam } from './ragam';
import { SUDAH_DIHAPUS, useAksiLaporan } from './use-aksi-laporan';
import type { Detail, RekamanLaporan } from './use-detail-laporan';
import { masihMenungguFoto, MuatUlangLaporan } from './use-tunggu-foto';

const JEDA_TUNGGU_MS = 3000;
/** A new report is on the server by then. Any other has been deleted. */
const TUNGGU_TERLAMA_MS = 30_000;
const MENUNGGU = 'Menunggu sinkronisasi…\nLaporan baru dibuat — data sedang di-download dari server.';

interface DetailLaporanProps<Data extends RekamanLaporan> {
  detail: Detail<Data>;
  ragam: Ragam;
  /** For a module that edits in a dialog of this screen. Without it, the module's form opens. */
  onEdit?: (mode: EditMode) => void;
  /** The report's stored photos, which get blurred previews. */
  foto?: (data: Data) => readonly FotoMetaRef[];
  /** The cards. */
  children: (data: Data) => ReactNode;
}

/**
 * Draws everything of a report's screen except its cards: loading and failure, the header, the action bar, the menu and
 * their dialogs. A report that is at hand is always shown, also while it is read again.
 */
export function DetailLaporan<Data extends RekamanLaporan>(props: DetailLaporanProps<Data>) {
  const { detail, ragam } = props;
  const [terhapus, setTerhapus] = useState<keyof typeof SUDAH_DIHAPUS | null>(null);
  if (detail.data && !terhapus) {
    return <Halaman key={detail.data.laporan.id} {...props} data={detail.data} onTerhapus={setTerhapus} />;
  }
  return (
    <LayarDetail>
      {terhapus ? (
        <KeadaanKosong Icon={Trash2} pesan={SUDAH_DIHAPUS[terhapus]} />
      ) : (
        <BelumAda detail={detail} ragam={ragam} />
      )}
    </LayarDetail>
  );
}

function BelumAda({ detail: { isLoading, error, refresh }, ragam }: { detail: Detail; ragam: Ragam }) {
  // This is state, because each new read clears the error for a moment and the waiting text must not blink.
  const [menunggu, setMenunggu] = useState(false);
  const belumDikenal = ragam.tungguBila404 && normalizeError(error).status === 404;
  if (!isLoading && menunggu !== belumDikenal) setMenunggu(belumDikenal);
  usePolling(refresh, JEDA_TUNGGU_MS, { enabled: menunggu, pauseWhenBlurred: true });

  const terlaluLama = useDebouncedValue(menunggu, TUNGGU_TERLAMA_MS, false) && menunggu;

  if (terlaluLama) return <KeadaanGagal judul="Gagal memuat detail" pesan={TIDAK_DITEMUKAN} onCobaLagi={refresh} />;
  if (menunggu || isLoading) return <KeadaanMemuat pesan={menunggu ? MENUNGGU : 'Memuat detail...'} />;
  return <KeadaanGagal judul="Gagal memuat detail" pesan={ragam.pesanGagalBaca(error)} onCobaLagi={refresh} />;
}

interface HalamanProps<Data extends RekamanLaporan> extends DetailLaporanProps<Data> {
  data: Data;
  onTerhapus: (scope: keyof typeof SUDAH_DIHAPUS) => void;
}

function Halaman<Data extends RekamanLaporan>(props: HalamanProps<Data>) {
  const { detail, data, ragam, foto, onTerhapus, children } = props;
  const { laporan } = data;
  const { onEdit = (mode) => router.push(alamatEdit(detail.modul, laporan.id, mode)) } = props;
  const { mulai, sibuk, galat, tutupGalat, lembarAlasan, kunciAlasan } = useAksiLaporan({
    detail,
    laporan,
    ragam,
    onEdit,
    onTerhapus,
  });
  const [menuTerbuka, setMenuTerbuka] = useState(false);
  const metaFoto = useMemo(() => foto?.(data), [foto, data]);
  const fotoDitunggu = masihMenungguFoto(laporan, useSekarang()) && !detail.sudahTiada;

  const bilah = detail.tawaran.bilah.map((aksi) => ({ ...ragam.bilah[aksi], onPress: () => mulai(aksi) }));
  const menu = detail.tawaran.menu.map((aksi) => ({
    ...ragam.menu[aksi],
    onPress() {
      // The entries can still be hit while the sheet slides out.
      if (!menuTerbuka) return;
      setMenuTerbuka(false);
      mulai(aksi);
    },
  }));
  const kanan = (
    <View style={gaya.kanan}>
      <TombolBagikanWa jenis={resourceOfKind(detail.modul)} id={laporan.id} siap={detail.diServer} />
      {menu.length > 0 && <TombolMenu disabled={sibuk} onPress={() => setMenuTerbuka(true)} />}
    </View>
  );

  return (
    <>
      <LayarDetail
        judul={<JudulDetail id={laporan.idLaporan ?? ''} tanggal={laporan.tanggal} status={statusLaporan(laporan)} />}
        kanan={kanan}
        bilah={bilah}
        sibuk={sibuk}
        galat={galat && <ragam.Galat pesan={galat} onTutup={tutupGalat} />}
        foto={metaFoto}
        segar={{ berjalan: false, mulai: detail.refresh }}
      >
        <KabarSalinan bacaan={detail} />
        <MuatUlangLaporan value={fotoDitunggu ? detail.tengok : null}>
          <CatatanPengaju laporan={laporan} />
          {children(data)}
        </MuatUlangLaporan>
      </LayarDetail>
      <ragam.Menu visible={menuTerbuka} butir={menu} onClose={() => setMenuTerbuka(false)} />
      <NoteModal key={kunciAlasan} {...lembarAlasan} />
    </>
  );
}

const gaya = StyleSheet.create({
  kanan: { flexDirection: 'row', alignItems: 'center', gap: spacing.lg },
});
