/*
 * Shows the maintenance work of the period: a chart and a zone table for ROW, then a card with a
 * line for each kind of work. The card stands even if the blocks are missing, in which case its
 * cells get no text. Three helpers each squeeze a block into one line; teksInspeksi takes the
 * whole book because its date is shortened against the book's year.
 */
import { KartuDetail, KisiData, SelData } from '@/components/detail/KartuDetail';
import { semantic } from '@/shared/ui/token';
import { fmtAngka, fmtDesimal } from '@/shared/util/angka';
import { gabungTeks } from '@/shared/util/teks';

import { labelPeriodeData, namaBarisZona, tahunBuku, tglPendek } from '../../format';
import type { BukuPenyulang } from '../../rekaman';
import { GrafikBulanan } from '../GrafikBulanan';
import { TabelBuku } from './TabelBuku';

const n = fmtAngka;
const km = (nilai: number) => fmtDesimal(nilai, 1);

/**
 * The first column ranks the zones, so the order follows the reports and not the trees.
 */
const KOLOM_ROW = [
  { judul: 'Laporan', nilai: (baris: { laporan: number }) => baris.laporan },
  { judul: 'Pohon', nilai: (baris: { pohon: number }) => baris.pohon },
];

/**
 * The rejected reports are named even at 0, the waiting ones only above 0. With 2, 1, 0 and 1 the
 * line is "Pangkas 2 · Tebang 1 laporan · ditolak 0 · menunggu 1".
 */
function teksRow({ laporanPangkas, laporanTebang, ditolak, menunggu }: NonNullable<BukuPenyulang['row']>): string {
  return gabungTeks(' · ', [
    `Pangkas ${n(laporanPangkas)}`,
    `Tebang ${n(laporanTebang)} laporan`,
    `ditolak ${n(ditolak)}`,
    menunggu > 0 && `menunggu ${n(menunggu)}`,
  ]);
}

/**
 * Unlike in teksRow, a rejected count of 0 is left out here: 5 reports, 7 trees and 2 waiting give
 * "5 laporan · 7 pohon · menunggu 2".
 */
function teksP0({ laporan, pohon, ditolak, menunggu }: NonNullable<BukuPenyulang['p0']>): string {
  return gabungTeks(' · ', [
    `${n(laporan)} laporan`,
    `${n(pohon)} pohon`,
    ditolak > 0 && `ditolak ${n(ditolak)}`,
    menunggu > 0 && `menunggu ${n(menunggu)}`,
  ]);
}

/**
 * Without the block the result is null and not a line of zeros. The last visit is added only if
 * there is one; 2024-03-05 in a book of 2024 becomes "terakhir 5 Mar".
 */
function teksInspeksi(buku: BukuPenyulang): string | null {
  const { inspeksi } = buku;
  if (!inspeksi) return null;
  const { sesi, segmenDikunjungi, hasilTemuan, terakhir } = inspeksi;
  return gabungTeks(' · ', [
    `${n(sesi)} sesi`,
    `${n(segmenDikunjungi)} segmen`,
    `${n(hasilTemuan)} titik bertemuan`,
    terakhir && `terakhir ${tglPendek(terakhir.tanggal, tahunBuku(buku))}`,
  ]);
}

/** The work on the feeder in the period, as far as the user's role opens it. */
export function SeksiPemeliharaan({ buku }: { buku: BukuPenyulang }) {
  // The three blocks can be missing independently, so each cell tests its own. The chart and the
  // table hang on the ROW block alone and not on its counts: a block full of zeros still brings
  // the chart.
  const { row, p0, kms } = buku;
  return (
    <>
      {row && (
        <>
          <GrafikBulanan
            buku={buku}
            judul="Pohon ROW per bulan"
            satuan="pohon"
            warna={semantic.success}
            nilai={(bulan) => bulan.pohonRow}
          />
          <TabelBuku
            judul="Laporan ROW per zona"
            label="Zona"
            isi={row.perZona}
            nama={namaBarisZona}
            kolom={KOLOM_ROW}
            lebarKolom={56}
          />
        </>
      )}
      <KartuDetail judul="Pemeliharaan" keterangan={labelPeriodeData(buku)}>
        <KisiData>
          <SelData label="ROW" nilai={row && teksRow(row)} penuh />
          <SelData
            label="Pohon ROW"
            nilai={row && `${n(row.pohon)} (pangkas ${n(row.pohonPangkas)} · tebang ${n(row.pohonTebang)})`}
            penuh
          />
          <SelData label="P0" nilai={p0 && teksP0(p0)} penuh />
          <SelData
            label="KMS"
            nilai={
              kms &&
              `realisasi ${km(kms.realisasiKms)} dari rencana ${km(kms.rencanaKms)} kms (${n(kms.laporan)} laporan)`
            }
            penuh
          />
          <SelData label="Inspeksi" nilai={teksInspeksi(buku)} penuh />
        </KisiData>
      </KartuDetail>
    </>
  );
}
