import { DeretFoto } from '@/components/detail/DeretFoto';
import { KartuDetail } from '@/components/detail/KartuDetail';
import { useBukaFoto } from '@/components/detail/LayarDetail';
import { FotoQueueBadge } from '@/components/sync/FotoQueueBadge';
import { PHOTO_WIDTH } from '@/shared/foto/alamat';
import type { FotoSlot } from '@/shared/laporan/foto-slot';
import { toProperCase } from '@/shared/util/teks';

type Panel = 'sebelum' | 'sesudah' | 'batang';

interface Props<G extends Panel> {
  laporanId: string;
  foto: FotoSlot<G | 'collage'>;
  /** The groups that stand side by side, above their collage. */
  panel: readonly G[];
  /** Width to height. */
  rasioKolase: number;
}

/** The photo card of a report on trees. */
export function KartuFotoSlot<G extends Panel>({
  laporanId,
  foto: { alamat, galeri, awal },
  panel,
  rasioKolase,
}: Props<G>) {
  const bukaFoto = useBukaFoto();
  const ubin = (grup: G | 'collage') => ({
    label: toProperCase(grup),
    uri: alamat(grup, PHOTO_WIDTH.TILE),
    onOpen: () => bukaFoto(galeri, awal[grup]),
  });
  return (
    <KartuDetail
      judul="Foto"
      keterangan={galeri.length > 0 ? `${galeri.length} foto` : undefined}
      kanan={<FotoQueueBadge laporanId={laporanId} />}
    >
      <DeretFoto foto={panel.map(ubin)} />
      {awal.collage >= 0 && <DeretFoto foto={[{ ...ubin('collage'), tanpaLabel: true }]} rasioAwal={rasioKolase} />}
    </KartuDetail>
  );
}
