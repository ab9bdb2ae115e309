import CircleAlert from 'lucide-react-native/icons/circle-alert';
import Clock from 'lucide-react-native/icons/clock';
import Ghost from 'lucide-react-native/icons/ghost';
import LoaderCircle from 'lucide-react-native/icons/loader-circle';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import User from 'lucide-react-native/icons/user';
import X from 'lucide-react-native/icons/x';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { useBukaFoto } from '@/components/detail/LayarDetail';
import { isGalatTautanWorkOrder } from '@/features/work-order/tautan';
import { Image } from '@/platform/image';
import { UbinIkon } from '@/shared/ui/BarisItem';
import { Lencana } from '@/shared/ui/Chip';
import { buatGaya } from '@/shared/ui/gaya';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { Tombol, TombolIkon } from '@/shared/ui/Tombol';
import { gabungTeks } from '@/shared/util/teks';

import { teksGalat, type BarisAntrean } from '../../aturan/baris-antrean';
import { KUNING_TUA, LATAR_TANDA_FOTO } from '../../warna';
import { gayaMono } from '../SectionCard';

const SISI_GAMBAR = 40;

const TANDA = {
  orphan: { Icon: Ghost, nada: 'pending' },
  in_progress: { Icon: LoaderCircle, nada: 'aksen' },
  failed: { Icon: CircleAlert, nada: 'bahaya' },
  pending: { Icon: Clock, nada: 'netral' },
  success: { Icon: Clock, nada: 'netral' },
} as const;

interface Props extends Pick<
  BarisAntrean,
  'status' | 'title' | 'subtitle' | 'lastError' | 'mutationType' | 'penjelasan' | 'thumbnailUri'
> {
  id: string;
  /** The line of a row on its way. It comes as text, so that a row is drawn again only when its countdown changes. */
  kemajuan: string | null;
  /** The report of this photo or change is deleted. */
  orphan?: boolean;
  /** By what the user knows his own change again, or the record of a photo. */
  tulisan?: string;
  /** The name of the other account that it belongs to. Such a row waits for its owner and has no buttons. */
  pemilik?: string;
  onRetry: (id: string) => void;
  /** Opens a refused new report as a draft. */
  onEdit?: (id: string) => void;
  /** Opens the record, where no list leads to it. */
  onOpen?: (id: string) => void;
  /** Gets what the row is called too: the list may have moved under the finger. */
  onRemove: (id: string, sebutan: string) => void;
}

/** One photo or change that has not arrived, with the reason and what can be done about it. */
export const QueueRowView = memo(function QueueRowView(props: Props) {
  const { id, status, title, subtitle, lastError, mutationType, kemajuan, orphan, tulisan, pemilik } = props;
  const { onRetry, onEdit, onOpen, onRemove } = props;
  const gaya = gayaBaris(useWarna());
  const gagal = status === 'failed';
  const bisaDiulang = gagal && !orphan && !pemilik;
  const galat = orphan ? null : teksGalat(props);
  const tautanWo = isGalatTautanWorkOrder(lastError, mutationType);
  return (
    <View role="listitem" style={[gaya.baris, orphan && gaya.yatim]}>
      <Gambar tanda={orphan ? 'orphan' : status} uri={props.thumbnailUri} judul={title} bisaDibuka={!pemilik} />
      <View style={gaya.teks}>
        {/* The buttons stand beside these two lines only, so that the reason below has the whole width. */}
        <View style={gaya.kepala}>
          <View style={gaya.teks}>
            <Text variant="label" numberOfLines={1}>
              {title}
            </Text>
            <Text variant="keterangan" numberOfLines={1} style={gayaMono}>
              {subtitle}
            </Text>
          </View>
          {bisaDiulang && (
            <TombolIkon
              Icon={RefreshCw}
              label={`Coba ulang ${title}`}
              rupa="lembut"
              nada="aksen"
              sisi={40}
              ukuranIkon={17}
              onPress={() => onRetry(id)}
            />
          )}
          {!pemilik && (
            <TombolIkon
              Icon={X}
              label={`Hapus ${title}`}
              nada="bahaya"
              sisi={40}
              ukuranIkon={18}
              style={gaya.hapus}
              onPress={() => onRemove(id, gabungTeks('\n', [title, tulisan?.split('\n')[0]]))}
            />
          )}
        </View>
        {pemilik ? <Lencana Icon={User} nada="info" label={`Milik ${pemilik}`} style={gaya.pemilik} /> : null}
        {tulisan ? (
          <Text variant="isi" selectable>
            {tulisan}
          </Text>
        ) : null}
        {orphan && (
          <Text variant="keterangan" style={gaya.teksYatim}>
            Laporan sudah dihapus — antrian ini tidak akan pernah sukses.
          </Text>
        )}
        {props.penjelasan ? <Text variant="keterangan">{props.penjelasan}</Text> : null}
        {galat ? (
          <Text variant="keterangan" numberOfLines={tautanWo ? 6 : 2} style={gagal ? gaya.gagal : gaya.tertunda}>
            {galat}
          </Text>
        ) : null}
        {bisaDiulang && tautanWo && (
          <Text variant="keterangan">
            Laporan ini belum masuk server karena tautan Work Order. Ketuk coba ulang — server kini menyimpannya tanpa
            tautan Work Order. Coba ulang juga baris lanjutannya (mis. kirim) bila ikut dibatalkan.
          </Text>
        )}
        {onEdit && (
          <Tombol
            label="Edit Laporan"
            aria-label={`Edit ${title}`}
            rupa="garis"
            nada="bahaya"
            ukuran="kecil"
            style={gaya.edit}
            onPress={() => onEdit(id)}
          />
        )}
        {gagal && onOpen && (
          <Tombol
            label="Lihat Isi"
            aria-label={`Lihat isi ${title}`}
            rupa="garis"
            nada="netral"
            ukuran="kecil"
            style={gaya.edit}
            onPress={() => onOpen(id)}
          />
        )}
        {kemajuan ? <Text variant="keterangan">{kemajuan}</Text> : null}
      </View>
    </View>
  );
});

interface GambarProps {
  tanda: keyof typeof TANDA;
  uri?: string;
  judul: string;
  /** A tap shows the photo in full. */
  bisaDibuka: boolean;
}

function Gambar({ tanda, uri, judul, bisaDibuka }: GambarProps) {
  const bukaFoto = useBukaFoto();
  const palet = useWarna();
  const gaya = gayaBaris(palet);
  const { Icon, nada } = TANDA[tanda];
  if (!uri) return <UbinIkon Icon={Icon} nada={nada} sisi={SISI_GAMBAR} bulat />;
  const foto = (
    <>
      <Image uri={uri} contentFit="cover" style={gaya.foto} />
      <View style={gaya.tandaFoto}>
        <Icon size={12} color={palet.teksDiAksen} />
      </View>
    </>
  );
  if (!bisaDibuka) return <View>{foto}</View>;
  return (
    <Sentuh aria-label={`Foto ${judul}`} onPress={() => bukaFoto([{ url: uri, label: judul }], 0)} style={gaya.gambar}>
      {foto}
    </Sentuh>
  );
}

const gayaBaris = buatGaya((palet) =>
  StyleSheet.create({
    baris: {
      flexDirection: 'row',
      alignItems: 'flex-start',
      gap: spacing.md,
      paddingVertical: 10,
      paddingHorizontal: 14,
      borderTopWidth: 1,
      borderTopColor: palet.garisHalus,
    },
    yatim: { backgroundColor: palet.kuning[50] },
    kepala: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
    teks: { flex: 1, gap: 2 },
    pemilik: { alignSelf: 'flex-start', maxWidth: '100%' },
    edit: { alignSelf: 'flex-start', marginTop: spacing.sm },
    teksYatim: { color: palet.kuning[700] },
    gagal: { color: palet.merah[700] },
    tertunda: { color: palet.gelap ? palet.kuning[700] : KUNING_TUA },
    hapus: { marginRight: -spacing.md },
    gambar: { width: SISI_GAMBAR, height: SISI_GAMBAR },
    foto: { width: SISI_GAMBAR, height: SISI_GAMBAR, borderRadius: radius.md, backgroundColor: palet.abu[100] },
    tandaFoto: {
      position: 'absolute',
      right: -4,
      bottom: -4,
      padding: 3,
      borderRadius: radius.full,
      backgroundColor: LATAR_TANDA_FOTO,
    },
  }),
);
