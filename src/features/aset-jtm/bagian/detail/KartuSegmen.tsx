import { useMemo, type PropsWithChildren } from 'react';

import { KartuDetail, KisiData, Sel } from '@/components/detail/KartuDetail';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { Text } from '@/shared/ui/Text';
import { fmtAngka } from '@/shared/util/angka';

import { beroperasi, formatPanjang, labelStatusOperasi, namaSegmen, rangkai } from '../../format';
import type { JtmLine } from '../../rekaman';
import type { JtmSegmenDetail } from '../../rekaman-segmen';
import type { JalurSegmen } from '../../rincian';
import { warnaStatusOperasi } from '../../warna';
import { JalurMap } from '../JalurMap';

type Segmen = JtmLine | JtmSegmenDetail;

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
      {tanpaKoordinat > 0 && <PeringatanKoordinat jumlah={tanpaKoordinat} />}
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

function PeringatanKoordinat({ jumlah }: { jumlah: number }) {
  return (
    <KotakPesan
      nada="pending"
      judul="Koordinat belum lengkap."
      pesan={`${jumlah} tiang di segmen ini belum berkoordinat. Garis melompatinya, jadi panjang yang tampil lebih pendek dari kawat sebenarnya.`}
    />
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
