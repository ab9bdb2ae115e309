import Trash2 from 'lucide-react-native/icons/trash-2';
import { StyleSheet, View } from 'react-native';

import { modePengajuan } from '@/features/aset-gardu-request/ragam';
import { isTakenOut } from '@/shared/foto-queue/queue/baris';
import { spacing } from '@/shared/ui/token';

import { barisFoto, barisMutasi, TEKS_TERTAHAN, teksKemajuan, type BarisAntrean } from '../../aturan/baris-antrean';
import { orphanKey } from '../../data/list';
import type { Antrean } from '../../data/use-status-antrean';
import type { AksiAntrean } from '../../perbaikan/aksi-antrean';
import { SectionCard } from '../SectionCard';
import { QueueRowView } from './QueueRowView';

interface Props {
  antrean: Antrean;
  aksi: AksiAntrean;
}

function propsBaris(id: string, baris: BarisAntrean, { sekarang, fotoTertahan, milikLain }: Antrean) {
  const { status, title, subtitle, lastError, mutationType, penjelasan, thumbnailUri } = baris;
  const kemajuan = fotoTertahan.has(id) ? TEKS_TERTAHAN : teksKemajuan(baris, sekarang);
  const pemilik = milikLain.get(id);
  return { id, status, title, subtitle, lastError, mutationType, penjelasan, thumbnailUri, kemajuan, pemilik };
}

/** The changes that are being sent or were refused, and how many more wait for their turn. */
export function KartuMutasi({ antrean, aksi }: Props) {
  const { mutasi, mutasiMenunggu, milikLain } = antrean;
  if (mutasi.length === 0 && mutasiMenunggu === 0) return null;
  const milikSaya = mutasi.filter(({ id }) => !milikLain.has(id));
  // A row that is being sent is listed only for a moment. Nothing is wrong with it, so it is never deleted in bulk.
  const ditolak = milikSaya.filter(({ status }) => status !== 'in_flight').map(({ id }) => id);
  const hapusSemua = () => aksi.hapusSemuaMutasi(ditolak, mutasi.length - milikSaya.length);
  const tombol =
    ditolak.length > 0
      ? ({ actionLabel: 'Hapus Semua', actionIcon: Trash2, actionTone: 'danger', onAction: hapusSemua } as const)
      : mutasiMenunggu > 0 && { actionLabel: 'Kirim', onAction: aksi.bangunkanPekerja };
  return (
    <SectionCard
      title="Antrian data"
      subtitle={mutasiMenunggu > 0 ? `${mutasiMenunggu} data menunggu giliran kirim` : 'Laporan dan perubahannya'}
      {...tombol}
    >
      {mutasi.length > 0 && (
        <View role="list" style={gaya.daftar}>
          {mutasi.map((row) => (
            <QueueRowView
              key={row.id}
              {...propsBaris(row.id, barisMutasi(row), antrean)}
              tulisan={antrean.tulisan.get(row.id)}
              onRetry={aksi.ulangiMutasi}
              onEdit={row.can_become_draft && !milikLain.has(row.id) ? aksi.perbaikiLaporan : undefined}
              onOpen={modePengajuan(row.resource_type) && !milikLain.has(row.id) ? aksi.bukaPengajuan : undefined}
              onRemove={aksi.hapusMutasi}
            />
          ))}
        </View>
      )}
    </SectionCard>
  );
}

export function KartuFoto({ antrean, aksi, orphanKeys }: Props & { orphanKeys: ReadonlySet<string> }) {
  const { foto, milikLain } = antrean;
  if (foto.length === 0) return null;
  const adaYangGagal = foto.some(
    (row) => row.status === 'failed' && !milikLain.has(row.id) && !isTakenOut(row) && !orphanKeys.has(orphanKey(row)),
  );
  return (
    <SectionCard
      title="Antrian foto"
      subtitle="Dikirim setelah laporannya masuk"
      actionLabel="Retry semua"
      onAction={adaYangGagal ? aksi.ulangiSemuaFoto : undefined}
    >
      <View role="list" style={gaya.daftar}>
        {foto.map((row) => (
          <QueueRowView
            key={row.id}
            {...propsBaris(row.id, barisFoto(row), antrean)}
            tulisan={antrean.tulisan.get(row.id)}
            orphan={orphanKeys.has(orphanKey(row))}
            onRetry={aksi.ulangiFoto}
            onRemove={aksi.hapusFoto}
          />
        ))}
      </View>
    </SectionCard>
  );
}

const gaya = StyleSheet.create({
  // The rows reach the card's edges.
  daftar: { marginHorizontal: -14, marginBottom: -spacing.xl },
});
