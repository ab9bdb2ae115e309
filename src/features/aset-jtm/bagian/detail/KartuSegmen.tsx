import { useMemo, type PropsWithChildren } from 'react';
import { StyleSheet, View } from 'react-native';

import { KartuDetail, KisiData } from '@/components/detail/KartuDetail';
import { teksBerwarnaTema } from '@/shared/ui/kontras';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { fmtAngka } from '@/shared/util/angka';

import { beroperasi, formatPanjang, labelStatusOperasi, namaSegmen, rangkai } from '../../format';
import type { JtmLine } from '../../rekaman';
import type { JtmSegmenDetail } from '../../rekaman-segmen';
import type { JalurSegmen, Ukuran } from '../../rincian';
import { warnaStatusOperasi } from '../../warna';
import { JalurMap } from '../JalurMap';

type Segmen = JtmLine | JtmSegmenDetail;

interface SelProps extends Ukuran {
  label: string;
  penuh?: boolean;
  warna?: string;
}

/** A cell of `KisiData`. Unlike a report's, an empty one keeps its place and shows a dash. */
export function Sel({ label, nilai, sub, penuh = false, warna }: SelProps) {
  const { gelap, teks, redup } = useWarna();
  const kosong = !nilai || nilai === '—';
  const color = kosong ? redup : warna ? teksBerwarnaTema(warna, gelap) : teks;
  return (
    <View style={penuh ? gaya.penuh : gaya.separuh}>
      <Text variant="keterangan" numberOfLines={1}>
        {label}
      </Text>
      <Text variant="isi" selectable numberOfLines={penuh ? undefined : 2} style={[!kosong && gaya.nilai, { color }]}>
        {kosong ? '—' : nilai}
      </Text>
      {!kosong && sub ? (
        <Text variant="keterangan" numberOfLines={2}>
          {sub}
        </Text>
      ) : null}
    </View>
  );
}

export function KartuSegmen({ segmen: s, keterangan }: { segmen: Segmen; keterangan: string }) {
  return (
    <KartuDetail judul="Segmen" keterangan={keterangan}>
      <KisiData>
        <Sel label="Segmen" nilai={s.segmen} penuh />
        <Sel label="Penyulang" nilai={s.penyulang} />
        <Sel label="Zona" nilai={s.zona} />
        <Sel label="Wilayah" nilai={rangkai([s.up3, s.ulp])} />
        <Sel
          label="Status operasi"
          nilai={labelStatusOperasi(s.statusOperasi)}
          warna={warnaStatusOperasi(s.statusOperasi)}
        />
      </KisiData>
    </KartuDetail>
  );
}

interface KartuJalurProps extends JalurSegmen {
  segmen: Segmen;
  warnaGaris: string;
}

export function KartuJalur({ segmen, coords, titik, warnaGaris, keterangan, kosong }: KartuJalurProps) {
  const { id, statusOperasi, tanpaKoordinat } = segmen;
  const garis = useMemo(
    () => [{ id, coords, color: warnaGaris, dashed: !beroperasi(statusOperasi) }],
    [id, coords, warnaGaris, statusOperasi],
  );
  return (
    <KartuDetail judul="Jalur" keterangan={keterangan}>
      {tanpaKoordinat > 0 && (
        <KotakPesan
          nada="pending"
          judul="Koordinat belum lengkap."
          pesan={`${tanpaKoordinat} tiang di segmen ini belum berkoordinat. Garis melompatinya, jadi panjang yang tampil lebih pendek dari kawat sebenarnya.`}
        />
      )}
      {kosong ? (
        <Text variant="keterangan">{kosong}</Text>
      ) : (
        // A line that was just redrawn in the editor gets a map that fits it.
        <JalurMap
          key={[coords[0], coords.at(-1)].join()}
          garis={garis}
          titik={titik}
          height={200}
          judul={namaSegmen(segmen) || id}
        />
      )}
    </KartuDetail>
  );
}

/** The children are further cells. */
export function KartuUkuran({ segmen, children }: PropsWithChildren<{ segmen: Segmen }>) {
  return (
    <KartuDetail judul="Ukuran">
      <KisiData>
        <Sel label="Panjang" nilai={formatPanjang(segmen.panjangMeter)} />
        <Sel label="Tiang" nilai={fmtAngka(segmen.jumlahTiang)} />
        {children}
      </KisiData>
    </KartuDetail>
  );
}

const gaya = StyleSheet.create({
  separuh: { width: '50%', paddingRight: spacing.md },
  penuh: { width: '100%' },
  nilai: { fontWeight: '600', fontVariant: ['tabular-nums'] },
});
