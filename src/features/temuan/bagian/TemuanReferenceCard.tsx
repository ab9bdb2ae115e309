import { router } from 'expo-router';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import MapPin from 'lucide-react-native/icons/map-pin';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { StyleSheet, View } from 'react-native';

import { Keterangan } from '@/components/form/FormSection';
import { CachedImage } from '@/components/foto/CachedImage';
import { bantuanSalahPilih } from '@/components/laporan/form/salah-pilih';
import { buildFotoTemuanUrl, PHOTO_WIDTH } from '@/shared/foto/alamat';
import type { TemuanItem } from '@/shared/schemas/temuan';
import { buatGaya } from '@/shared/ui/gaya';
import { Kartu } from '@/shared/ui/Kartu';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, radius, spacing } from '@/shared/ui/token';
import { PUTIH, TIRAI_DIALOG } from '@/shared/ui/warna';
import { gabungTeks } from '@/shared/util/teks';
import { formatDateTime } from '@/shared/util/wita';

import type { TemuanRecord } from '../rekaman';

const ITEM_TAMPIL = 3;

function teksItems(items: readonly TemuanItem[]): string {
  const tampil = items.slice(0, ITEM_TAMPIL).map(({ kategori, jenis, jumlah }) => {
    const nama = gabungTeks(' · ', [kategori, jenis]) || '—';
    return typeof jumlah === 'number' ? `${nama} (${jumlah})` : nama;
  });
  return gabungTeks(' · ', [...tampil, items.length > ITEM_TAMPIL ? `+${items.length - ITEM_TAMPIL}` : null]);
}

/** Opens a finding's detail. */
export const pembukaTemuan = (id: string) => () => router.push(`/temuan/${encodeURIComponent(id)}`);

interface TemuanReferenceCardProps {
  temuan: TemuanRecord;
  tanpaTautan?: boolean;
  /** The report is there already, and its finding can't be changed. */
  tetap?: boolean;
}

/** Reminds the officer, on a report's form, which finding the report answers. */
export function TemuanReferenceCard({ temuan, tanpaTautan, tetap }: TemuanReferenceCardProps) {
  const palet = useWarna();
  const gaya = gayaKartu(palet);
  const { id, idLaporan, klasifikasi, tanggalTemuan, deskripsi, items } = temuan;
  const buka = tanpaTautan ? undefined : pembukaTemuan(id);
  const jumlahFoto = temuan.fotoUrls?.length ?? 0;
  return (
    <Kartu onPress={buka} style={gaya.kartu}>
      <View style={gaya.baris}>
        <TriangleAlert size={13} color={palet.redup} />
        <Text variant="rubrik" style={gaya.rubrik}>
          REFERENSI TEMUAN
        </Text>
        {buka && (
          <>
            <Text variant="rubrik" warna="aksen" style={gaya.lihat}>
              Lihat
            </Text>
            <ChevronRight size={14} color={palet.aksen} />
          </>
        )}
      </View>
      <View style={gaya.isi}>
        {jumlahFoto > 0 && (
          <View style={gaya.foto}>
            <CachedImage uri={buildFotoTemuanUrl(id, 0, { width: PHOTO_WIDTH.LIST })} style={StyleSheet.absoluteFill} />
            {jumlahFoto > 1 && <Text style={gaya.lainnya}>{`+${jumlahFoto - 1}`}</Text>}
          </View>
        )}
        <View style={gaya.info}>
          {idLaporan || klasifikasi ? (
            <Text variant="label" numberOfLines={1} style={gaya.kode}>
              {idLaporan}
              {klasifikasi ? <Text variant="keterangan" style={gaya.tebal}>{`  ·  ${klasifikasi}`}</Text> : null}
            </Text>
          ) : null}
          {tanggalTemuan ? (
            <Text warna="petunjuk" style={gaya.kecil}>
              {formatDateTime(tanggalTemuan)}
            </Text>
          ) : null}
          {deskripsi ? (
            <Text variant="keterangan" warna="sekunder" numberOfLines={2} style={gaya.deskripsi}>
              {deskripsi}
            </Text>
          ) : null}
          <View style={gaya.baris}>
            <MapPin size={11} color={palet.redup} />
            <Text warna="redup" numberOfLines={2} style={gaya.kecil}>
              {gabungTeks(' · ', [temuan.up3, temuan.ulp, temuan.penyulang, temuan.zona, temuan.segmen])}
            </Text>
          </View>
          {items?.length ? (
            <Text warna="redup" numberOfLines={2} style={[gaya.kecil, gaya.tebal]}>
              {teksItems(items)}
            </Text>
          ) : null}
        </View>
      </View>
      {tetap && <Keterangan>{bantuanSalahPilih('temuan')}</Keterangan>}
    </Kartu>
  );
}

const gayaKartu = buatGaya((palet) =>
  StyleSheet.create({
    kartu: { gap: spacing.md, padding: spacing.lg, borderRadius: radius.lg },
    baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
    rubrik: { flex: 1, fontSize: fontSize.rubric, letterSpacing: 0.5 },
    lihat: { fontSize: fontSize.hint, letterSpacing: 0 },
    isi: { flexDirection: 'row', alignItems: 'flex-start', gap: 10 },
    foto: {
      width: 64,
      height: 64,
      overflow: 'hidden',
      borderWidth: 1,
      borderRadius: radius.md,
      borderColor: palet.garis,
      backgroundColor: palet.abu[100],
    },
    lainnya: {
      position: 'absolute',
      right: 0,
      bottom: 0,
      paddingHorizontal: spacing.xs,
      paddingVertical: 1,
      borderTopLeftRadius: radius.sm,
      fontSize: fontSize.axis,
      fontWeight: '800',
      color: PUTIH,
      backgroundColor: TIRAI_DIALOG,
    },
    info: { flex: 1, gap: spacing.xs },
    kode: { fontWeight: '800' },
    tebal: { fontWeight: '600' },
    deskripsi: { lineHeight: 16 },
    kecil: { flexShrink: 1, fontSize: fontSize.rubric, lineHeight: 14 },
  }),
);
