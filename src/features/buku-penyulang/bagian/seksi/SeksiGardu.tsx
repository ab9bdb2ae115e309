/*
 * Counts the substations per load class in one card, with the measured share in its heading and a
 * note on gaps in the data below. Nothing is drawn for a book without the block.
 */
import { KartuDetail, KisiData, SelData } from '@/components/detail/KartuDetail';
import { Text } from '@/shared/ui/Text';
import { fmtAngka } from '@/shared/util/angka';
import { gabungTeks } from '@/shared/util/teks';

import type { BukuPenyulang } from '../../rekaman';

const n = fmtAngka;

/** How the feeder's substations are loaded. */
export function SeksiGardu({ buku: { gardu } }: { buku: BukuPenyulang }) {
  if (!gardu) return null;
  const { total, terukur, beban, tidakSeimbang, unbalanceDihitung, tanpaKapasitas } = gardu;
  // Substations without a measurement: 3 in total with 2 measured leaves 1, which the note names.
  const belum = total - terukur;
  // A gap of 0 adds no part. With neither gap the text is empty and the note is left out, full
  // stop included.
  const catatan = gabungTeks(' · ', [
    belum > 0 && `${n(belum)} gardu belum punya pengukuran`,
    tanpaKapasitas > 0 && `${n(tanpaKapasitas)} terukur tanpa kapasitas di master`,
  ]);
  return (
    <KartuDetail judul="Beban gardu" keterangan={`${n(terukur)} dari ${n(total)} terukur`}>
      <KisiData>
        <SelData label="Super overload > 100%" nilai={n(beban.super)} />
        <SelData label="Overload 80–100%" nilai={n(beban.over)} />
        <SelData label="Normal 30–80%" nilai={n(beban.normal)} />
        <SelData label="Underload < 30%" nilai={n(beban.under)} />
        <SelData
          label="Unbalance > 20%"
          nilai={`${n(tidakSeimbang)} dari ${n(unbalanceDihitung)} gardu 3 fasa terukur`}
          penuh
        />
      </KisiData>
      {catatan && <Text variant="keterangan">{`${catatan}.`}</Text>}
    </KartuDetail>
  );
}
