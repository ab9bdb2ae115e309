import ChevronRight from 'lucide-react-native/icons/chevron-right';
import FileSearch from 'lucide-react-native/icons/file-search';
import { useEffect } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { AlasanDibuka } from '@/features/temuan/bagian/AlasanDibuka';
import { useTemuanDetail } from '@/features/temuan/data';
import type { ItemTemuanRecord, TemuanRecord } from '@/features/temuan/rekaman';
import { buildFotoTemuanUrl } from '@/shared/foto/alamat';
import { Lencana } from '@/shared/ui/Chip';
import { Kartu } from '@/shared/ui/Kartu';
import type { Palet } from '@/shared/ui/palet';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { GaleriFotoWo, type FotoGaleriWo } from './GaleriFotoWo';

const LEBAR_FOTO = 800;

interface KartuTemuanWoProps {
  temuanId: string;
  onBuka: () => void;
  /** A number that the page raises whenever the user reloads. */
  muatUlangKe?: number;
}

/** The finding that a work order is to resolve. It reads the finding itself, so the work order never waits for it. */
export function KartuTemuanWo({ temuanId, onBuka, muatUlangKe = 0 }: KartuTemuanWoProps) {
  const { aksen } = useWarna();
  const { data, isLoading, refetch } = useTemuanDetail(temuanId);
  const muatUlang = useFungsiStabil(() => refetch());
  useEffect(() => {
    if (muatUlangKe > 0) void muatUlang();
  }, [muatUlangKe, muatUlang]);

  return (
    <Kartu style={gaya.kartu}>
      <Sentuh role="link" aria-label="Buka temuan sumber Work Order ini" onPress={onBuka} style={gaya.baris}>
        <FileSearch size={20} color={aksen} />
        <View style={gaya.melebar}>
          <Text variant="subjudul">Temuan</Text>
          <Text variant="keterangan" numberOfLines={1}>
            {data?.idLaporan ?? 'Buka untuk melihat'}
          </Text>
        </View>
        <Text variant="label" warna="aksen">
          Buka
        </Text>
        <ChevronRight size={16} color={aksen} />
      </Sentuh>
      {isLoading ? (
        <View style={gaya.baris}>
          <ActivityIndicator size="small" color={aksen} />
          <Text variant="keterangan">Memuat isi temuan…</Text>
        </View>
      ) : data ? (
        <IsiTemuan temuan={data} />
      ) : (
        <Text variant="keterangan">
          Isi temuan belum bisa dimuat — biasanya karena tidak ada sinyal. Tarik layar ke bawah untuk mencoba lagi.
        </Text>
      )}
    </Kartu>
  );
}

function fotoGrup(id: string, tag: string, daftar: readonly string[] | null | undefined): FotoGaleriWo[] {
  const grup = tag.toLowerCase();
  return (daftar ?? []).map((_, ke) => ({
    kecil: buildFotoTemuanUrl(id, ke, { grup, width: LEBAR_FOTO }),
    besar: buildFotoTemuanUrl(id, ke, { grup }),
    label: `Foto ${grup} ${ke + 1}`,
    tag,
  }));
}

function IsiTemuan({ temuan }: { temuan: TemuanRecord }) {
  const { id, idLaporan, items, deskripsi, fotoUrls, fotoEvidenUrls } = temuan;
  const urut = [...(items ?? [])].sort((a, b) => (a.urutan ?? 0) - (b.urutan ?? 0));
  return (
    <>
      <AlasanDibuka temuan={temuan} />
      {urut.map((item, ke) => (
        <BarisTemuan key={item.id ?? ke} item={item} />
      ))}
      {deskripsi?.trim() ? (
        <Text variant="isi" warna="sekunder" numberOfLines={5}>
          {deskripsi.trim()}
        </Text>
      ) : null}
      <GaleriFotoWo
        judul="Foto temuan"
        foto={[...fotoGrup(id, 'Kondisi', fotoUrls), ...fotoGrup(id, 'Eviden', fotoEvidenUrls)]}
        meta={idLaporan ?? undefined}
      />
    </>
  );
}

function warnaPrioritas({ merah, kuning, slate }: Palet, prioritas: string) {
  const teks = prioritas.trim().toUpperCase();
  if (teks.startsWith('P1')) return { latar: merah[100], warna: merah[700] };
  if (teks.startsWith('P2')) return { latar: kuning[100], warna: kuning[700] };
  return { latar: slate[100], warna: slate[600] };
}

function BarisTemuan({ item: { jenis, kategori, prioritas, jumlah } }: { item: ItemTemuanRecord }) {
  const { latar, warna } = warnaPrioritas(useWarna(), prioritas ?? '');
  return (
    <View style={gaya.baris}>
      <View style={gaya.melebar}>
        <Text variant="label" numberOfLines={2} style={gaya.tebal}>
          {jenis || '-'}
        </Text>
        {kategori ? <Text variant="keterangan">{kategori}</Text> : null}
      </View>
      {prioritas ? (
        <Lencana label={prioritas} warna={warna} style={[gaya.prioritas, { backgroundColor: latar }]} />
      ) : null}
      {typeof jumlah === 'number' && <Text variant="label">{`×${jumlah}`}</Text>}
    </View>
  );
}

const gaya = StyleSheet.create({
  kartu: { gap: spacing.lg },
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  melebar: { flex: 1 },
  tebal: { fontWeight: '700' },
  prioritas: { maxWidth: 110 },
});
