import { router } from 'expo-router';
import ImageIcon from 'lucide-react-native/icons/image';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { KartuDetail } from '@/components/detail/KartuDetail';
import { KotakGagal } from '@/components/detail/keadaan';
import { useBukaFoto } from '@/components/detail/LayarDetail';
import { CachedImage } from '@/components/foto/CachedImage';
import { useEksekusiRowList, type Eksekusi } from '@/features/eksekusi/data';
import { buildFotoRowUrl, PHOTO_WIDTH, versiFoto } from '@/shared/foto/alamat';
import { belumDihapus } from '@/shared/laporan/baris-daftar';
import { tanpaJawaban } from '@/shared/network/tanpa-jawaban';
import { Lencana } from '@/shared/ui/Chip';
import { buatGaya } from '@/shared/ui/gaya';
import { Kartu } from '@/shared/ui/Kartu';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, radius, spacing } from '@/shared/ui/token';
import { stripUlpPrefix } from '@/shared/wilayah/scope';

import { LENCANA_PANGKAS } from '../warna';

/** The whole day is read: the server doesn't begin with this ULP. */
const BATAS_LAPORAN = 10_000;

const sama = (a?: string | null, b?: string | null) =>
  (a ?? '').trim().toUpperCase() === (b ?? '').trim().toUpperCase();

const tempat = ({ segmen, zona, penyulang }: Eksekusi) => [segmen, zona].filter(Boolean).join(' · ') || penyulang;

/** The photo that says most about a report, for its tile and for the viewer. */
function fotoTerbaik(row: Eksekusi): { list: string; full: string } | null {
  const tersimpan = {
    thumbnail: row.thumbnailUrl,
    collage: row.collageUrl,
    sesudah: row.fotoSesudahUrls[0],
    sebelum: row.fotoSebelumUrls[0],
  };
  const [grup, alamat] = Object.entries(tersimpan).find(([, satu]) => satu) ?? [];
  if (!grup) return null;
  const version = versiFoto(alamat);
  return {
    list: buildFotoRowUrl(row.id, grup, { width: PHOTO_WIDTH.LIST, version }),
    full: buildFotoRowUrl(row.id, grup, { width: grup === 'thumbnail' ? undefined : PHOTO_WIDTH.FULL, version }),
  };
}

interface Props {
  tanggal: string;
  up3?: string | null;
  ulp: string;
}

/** The ROW reports of the same day and ULP, which show the approver what was really done. */
export function RowEksekusiSection({ tanggal, up3, ulp }: Props) {
  const palet = useWarna();
  const bukaFoto = useBukaFoto();
  const kueri = useEksekusiRowList({ from: tanggal, to: tanggal, limit: BATAS_LAPORAN });
  const { data, refetch } = kueri;
  const gagal = tanpaJawaban(kueri);
  const hariItu = (row: Eksekusi) => row.tanggal?.slice(0, 10) === tanggal;
  const rows = (data?.laporan ?? []).filter(
    (row) => belumDihapus(row) && hariItu(row) && sama(row.ulp, ulp) && (!up3 || sama(row.up3, up3)),
  );
  const galeri = rows.flatMap((row) => {
    const foto = fotoTerbaik(row);
    return foto ? [{ id: row.id, url: foto.full, label: tempat(row) || row.id }] : [];
  });

  return (
    <KartuDetail judul="Eksekusi ROW" keterangan={data && `${rows.length} laporan`}>
      <Text variant="keterangan">{`Laporan eksekusi tanggal ${tanggal} · ULP ${stripUlpPrefix(ulp)}`}</Text>
      {!data && !gagal && <ActivityIndicator color={palet.aksen} />}
      {/* An approver would take an empty list for work that wasn't done. */}
      {gagal && <KotakGagal pesan="Laporan ROW hari itu belum bisa dimuat." onUlang={() => void refetch()} />}
      {data && rows.length === 0 && (
        <KotakPesan nada="netral" Icon={null} pesan="Belum ada laporan ROW di tanggal & ULP yang sama" />
      )}
      {rows.length > 0 && (
        <View style={gayaUbin(palet).kisi}>
          {rows.map((row) => (
            <RowEksekusiCard
              key={row.id}
              row={row}
              onPreviewFoto={() =>
                bukaFoto(
                  galeri,
                  galeri.findIndex(({ id }) => id === row.id),
                )
              }
            />
          ))}
        </View>
      )}
    </KartuDetail>
  );
}

function RowEksekusiCard({ row, onPreviewFoto }: { row: Eksekusi; onPreviewFoto: () => void }) {
  const palet = useWarna();
  const gaya = gayaUbin(palet);
  const foto = fotoTerbaik(row);
  return (
    <Kartu style={gaya.ubin}>
      {foto ? (
        <Sentuh aria-label={`Foto ${tempat(row) ?? ''}`} onPress={onPreviewFoto}>
          <CachedImage uri={foto.list} style={gaya.foto} />
        </Sentuh>
      ) : (
        <View style={[gaya.foto, gaya.tanpaFoto]}>
          <ImageIcon size={22} color={palet.pudar} />
        </View>
      )}
      <Sentuh onPress={() => router.push({ pathname: '/eksekusi-row/[id]', params: { id: row.id } })} style={gaya.teks}>
        <View style={gaya.baris}>
          <Text variant="keterangan" warna="teks" numberOfLines={1} style={gaya.jenis}>
            {row.jenisPohon || '—'}
          </Text>
          {row.eksekusi === 'PANGKAS' && (
            <Lencana
              label="P"
              warna={LENCANA_PANGKAS.teks}
              style={[gaya.lencana, { backgroundColor: LENCANA_PANGKAS.latar }]}
              gayaLabel={gaya.kecil}
            />
          )}
          {row.eksekusi === 'TEBANG' && (
            <Lencana label="T" nada="pending" style={gaya.lencana} gayaLabel={gaya.kecil} />
          )}
          {typeof row.jumlah === 'number' && <Text variant="keterangan">{`×${row.jumlah}`}</Text>}
        </View>
        <Text variant="keterangan" numberOfLines={1} style={gaya.kecil}>
          {tempat(row) || '—'}
        </Text>
      </Sentuh>
    </Kartu>
  );
}

const gayaUbin = buatGaya((palet) =>
  StyleSheet.create({
    kisi: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
    ubin: {
      width: '31.5%',
      padding: 0,
      borderRadius: radius.lg,
      backgroundColor: palet.permukaanMuda,
      overflow: 'hidden',
    },
    foto: { width: '100%', aspectRatio: 1 },
    tanpaFoto: { alignItems: 'center', justifyContent: 'center', backgroundColor: palet.kanvas },
    teks: { justifyContent: 'center', paddingHorizontal: spacing.sm },
    baris: { flexDirection: 'row', alignItems: 'center', gap: 3 },
    jenis: { flexShrink: 1, fontWeight: '700' },
    lencana: { paddingHorizontal: spacing.xs, paddingVertical: 0, borderRadius: radius.sm },
    kecil: { fontSize: fontSize.badge, lineHeight: 14 },
  }),
);
