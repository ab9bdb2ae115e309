/*
 * Draws the feeder's map and, under it, a card with how much of the network has been mapped. The
 * figures come straight from the book, and catatanPemetaan adds a sentence where lines are still
 * lacking.
 */
import { KartuDetail, KisiData, SelData } from '@/components/detail/KartuDetail';
import { Text } from '@/shared/ui/Text';
import { fmtAngka } from '@/shared/util/angka';

import { fmtKm } from '../../format';
import type { BukuPenyulang } from '../../rekaman';
import { PetaBuku } from '../PetaBuku';

/**
 * Nothing mapped is tested first, because the other sentence speaks of further segments besides
 * the drawn ones. With 4 in the master, 3 drawn gives a note about 1, and 4 drawn gives null.
 */
function catatanPemetaan({ segmenMaster, segmenTerpetakan }: BukuPenyulang['jaringan']): string | null {
  if (segmenTerpetakan === 0) return 'Jalur JTM penyulang ini belum dipetakan.';
  const belum = segmenMaster - segmenTerpetakan;
  return belum > 0 ? `${fmtAngka(belum)} segmen lain di master belum punya garis.` : null;
}

/** The map, and how much of the network is drawn. */
export function SeksiJaringan({ buku }: { buku: BukuPenyulang }) {
  // Without a mapped segment the length is a dash and not 0 km. The substation cell disappears if
  // the book has no such block.
  const { jaringan, gardu } = buku;
  const { segmenMaster, segmenTerpetakan, panjangMeter, jumlahTiang } = jaringan;
  const catatan = catatanPemetaan(jaringan);
  return (
    <>
      <PetaBuku buku={buku} />
      <KartuDetail judul="Jaringan JTM" keterangan={`${fmtAngka(segmenMaster)} segmen di master`}>
        <KisiData>
          <SelData label="Panjang terpetakan" nilai={segmenTerpetakan > 0 ? fmtKm(panjangMeter) : '—'} />
          <SelData label="Segmen bergaris" nilai={`${fmtAngka(segmenTerpetakan)} dari ${fmtAngka(segmenMaster)}`} />
          <SelData label="Tiang" nilai={fmtAngka(jumlahTiang)} />
          {gardu && <SelData label="Gardu berkoordinat" nilai={fmtAngka(gardu.titik.length)} />}
        </KisiData>
        {catatan && <Text variant="keterangan">{catatan}</Text>}
      </KartuDetail>
    </>
  );
}
