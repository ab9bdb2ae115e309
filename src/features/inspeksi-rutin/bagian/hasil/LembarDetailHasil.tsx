import { router } from 'expo-router';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import Maximize2 from 'lucide-react-native/icons/maximize-2';
import Pencil from 'lucide-react-native/icons/pencil';
import Trash2 from 'lucide-react-native/icons/trash-2';
import { StyleSheet, View } from 'react-native';

import { DenganLightbox, useBukaFoto } from '@/components/detail/LayarDetail';
import { CachedImage } from '@/components/foto/CachedImage';
import { FotoQueueBadge } from '@/components/sync/FotoQueueBadge';
import { fotoKecil } from '@/shared/foto/foto-kecil';
import { warnaTransparan } from '@/shared/ui/kontras';
import { Sentuh } from '@/shared/ui/Sentuh';
import { setelahSheetTertutup } from '@/shared/ui/sheet/antrean-sheet';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { SheetScrollView } from '@/shared/ui/sheet/SheetScrollView';
import { useIsiTerakhir } from '@/shared/ui/sheet/use-isi-terakhir';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing, TARGET_SENTUH } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { HITAM, PUTIH } from '@/shared/ui/warna';

import type { StatusKirim } from '../../aturan/status-kirim';
import { fotoHasil, tanggalHasil, teksItem, type FotoHasil } from '../../aturan/teks-hasil';
import type { HasilInspeksi, TemuanHasil } from '../../rekaman';
import { PengukuranDetail } from '../PengukuranDetail';
import { ItemTemuanHasil } from './ItemTemuanHasil';
import { KondisiHasil } from './KartuHasil';
import { LencanaKirim } from './LencanaKirim';
import { SelHasil } from './SelHasil';

const LEBAR_FOTO = 400;
const SISI_EVIDEN = 64;

interface AksiHasil {
  /** Each puts its button at the foot of the sheet, and is called once the sheet has closed. */
  onKoreksi?: (hasil: HasilInspeksi) => void;
  onHapus?: (hasil: HasilInspeksi) => void;
}

interface LembarDetailHasilProps extends AksiHasil {
  /** Without a result the sheet is closed. */
  hasil: HasilInspeksi | null;
  /** How far the result has got, by `statusHasil`. Without it the sheet says nothing about that. */
  status?: StatusKirim | null;
  onClose: () => void;
}

/** Everything about one result. */
export function LembarDetailHasil({ hasil, onClose, ...isi }: LembarDetailHasilProps) {
  const tampil = useIsiTerakhir(hasil);
  return (
    <BottomSheet visible={hasil !== null} onClose={onClose} dragToClose="anywhere">
      {tampil && (
        // Another result closes the photo that is open.
        <DenganLightbox key={tampil.id}>
          <IsiHasil hasil={tampil} onClose={onClose} {...isi} />
        </DenganLightbox>
      )}
    </BottomSheet>
  );
}

function IsiHasil(props: LembarDetailHasilProps & { hasil: HasilInspeksi }) {
  const { hasil, status, onClose, onKoreksi, onHapus } = props;
  const { kondisi, items, catatan, pengukuran } = hasil;
  const foto = fotoHasil(hasil);
  const { utama, eviden, ukur } = foto;
  const semua = [...(utama ? [utama] : []), ...eviden, ...ukur];
  const bukaFoto = useBukaFoto();
  const lihat = (ke: number) => bukaFoto(semua, ke);

  const sesudahTutup = (lanjut: () => void) => {
    onClose();
    setelahSheetTertutup(lanjut);
  };
  const itemTemuan = kondisi === 'TEMUAN' ? items : [];
  return (
    <SheetScrollView contentContainerStyle={gaya.isi}>
      <Kepala hasil={hasil} status={status} onBuka={(id) => sesudahTutup(() => bukaTemuan(id))} />
      {itemTemuan.length > 0 && (
        <Text variant="judul" role="heading">
          {teksItem(itemTemuan)}
        </Text>
      )}
      {catatan ? <Text variant="isi">{catatan}</Text> : null}
      <FotoTempat foto={foto} onLihat={lihat} />
      {pengukuran?.length ? (
        <PengukuranDetail list={pengukuran} foto={ukur} onLihat={(ke) => lihat(semua.length - ukur.length + ke)} />
      ) : null}
      <SelHasil hasil={hasil} />
      {itemTemuan.length > 0 && <ItemTemuanHasil items={itemTemuan} />}
      {hasil.temuanDihapus && <Text variant="keterangan">Temuan dari hasil ini sudah dihapus.</Text>}
      {(onKoreksi || onHapus) && (
        <View style={gaya.aksi}>
          {onKoreksi && (
            <Tombol
              label="Koreksi"
              Icon={Pencil}
              rupa="garis"
              onPress={() => sesudahTutup(() => onKoreksi(hasil))}
              style={gaya.tombol}
            />
          )}
          {onHapus && (
            <Tombol
              label="Hapus"
              Icon={Trash2}
              rupa="garis"
              nada="bahaya"
              onPress={() => sesudahTutup(() => onHapus(hasil))}
              style={gaya.tombol}
            />
          )}
        </View>
      )}
    </SheetScrollView>
  );
}

const bukaTemuan = (id: string) => router.push({ pathname: '/temuan/[id]', params: { id } });

interface KepalaProps extends Pick<LembarDetailHasilProps, 'status'> {
  hasil: HasilInspeksi;
  onBuka: (temuanId: string) => void;
}

function Kepala({ hasil, status, onBuka }: KepalaProps) {
  return (
    <View style={gaya.kepala}>
      <Text variant="subjudul">
        <KondisiHasil kondisi={hasil.kondisi} />
      </Text>
      {hasil.pengukuran?.length ? <Text variant="keterangan">Tier 2</Text> : null}
      <Text variant="keterangan" numberOfLines={1} style={gaya.waktu}>
        {tanggalHasil(hasil)}
      </Text>
      {status !== undefined && <LencanaKirim status={status} />}
      <FotoQueueBadge laporanId={hasil.id} />
      {hasil.temuan.map((temuan) => (
        <TautanTemuan key={temuan.id} temuan={temuan} onPress={() => onBuka(temuan.id)} />
      ))}
    </View>
  );
}

function TautanTemuan({ temuan: { idLaporan }, onPress }: { temuan: TemuanHasil; onPress: () => void }) {
  return (
    <Sentuh role="link" aria-label={`Buka temuan ${idLaporan ?? ''}`} onPress={onPress} style={gaya.tautan}>
      <Text variant="label" warna="aksen" style={gaya.tebal}>
        {idLaporan || 'Buka temuan'}
      </Text>
      <ChevronRight size={14} color={useWarna().aksen} />
    </Sentuh>
  );
}

/** The result's own photo, and under it the other evidence of its findings. */
function FotoTempat({ foto: { utama, eviden }, onLihat }: { foto: FotoHasil; onLihat: (ke: number) => void }) {
  return (
    <>
      {utama && (
        <Sentuh aria-label="Lihat foto — bisa diperbesar dan diunduh" onPress={() => onLihat(0)} style={gaya.foto}>
          <CachedImage uri={fotoKecil(utama.url, LEBAR_FOTO)} style={StyleSheet.absoluteFill} />
          <View style={gaya.lencana}>
            <Maximize2 size={16} color={PUTIH} />
          </View>
        </Sentuh>
      )}
      {eviden.length > 0 && (
        <View style={gaya.eviden}>
          <Text variant="keterangan" style={gaya.penuh}>{`Eviden lain (${eviden.length})`}</Text>
          {eviden.map(({ url }, ke) => (
            <Sentuh
              key={ke}
              aria-label={`Eviden lain ${ke + 1}`}
              onPress={() => onLihat((utama ? 1 : 0) + ke)}
              style={gaya.ubin}
            >
              <CachedImage uri={fotoKecil(url, SISI_EVIDEN)} style={StyleSheet.absoluteFill} />
            </Sentuh>
          ))}
        </View>
      )}
    </>
  );
}

const gaya = StyleSheet.create({
  isi: { gap: spacing.lg, paddingHorizontal: spacing.xl },
  kepala: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: spacing.md },
  waktu: { flexGrow: 1 },
  tautan: { minHeight: TARGET_SENTUH, flexDirection: 'row', alignItems: 'center', gap: 2 },
  tebal: { fontWeight: '700' },
  foto: { width: '100%', height: 220, overflow: 'hidden', borderRadius: radius.lg },
  lencana: {
    position: 'absolute',
    right: spacing.md,
    bottom: spacing.md,
    padding: spacing.md,
    borderRadius: radius.md,
    backgroundColor: warnaTransparan(HITAM, 0.55),
  },
  eviden: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  penuh: { width: '100%' },
  ubin: { width: SISI_EVIDEN, height: SISI_EVIDEN, overflow: 'hidden', borderRadius: radius.md },
  aksi: { flexDirection: 'row', gap: spacing.md },
  tombol: { flex: 1 },
});
