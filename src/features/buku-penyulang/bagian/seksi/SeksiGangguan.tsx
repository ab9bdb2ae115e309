/*
 * Turns the outages of a book into a row of figures, a monthly chart, four tables and a list of
 * the latest ones. The component hands the book's own lists to TabelBuku, together with column and
 * name functions that live at module level because the table memoizes on their identity.
 * barisGangguan builds the texts of a list row, and the component adds the tap that opens the
 * outage.
 */
import { router } from 'expo-router';

import { DeretStatistik } from '@/components/dasbor/DeretStatistik';
import { bakukanIndikasi, formatDurasi, menitPadam } from '@/features/gangguan/aturan/dasar';
import { semantic } from '@/shared/ui/token';
import { fmtAngka, fmtDesimal } from '@/shared/util/angka';
import { namaRapi } from '@/shared/util/nama-rapi';
import { gabungTeks } from '@/shared/util/teks';
import { hariWita, jamWita } from '@/shared/util/wita';

import { namaBarisZona, namaZona, tahunBuku, tglPendek } from '../../format';
import type { BukuPenyulang } from '../../rekaman';
import { GrafikBulanan } from '../GrafikBulanan';
import { DaftarPadat, type IsiBarisPadat } from '../Padat';
import { TabelBuku } from './TabelBuku';

type Gangguan = NonNullable<BukuPenyulang['gangguan']>;

const n = fmtAngka;
const KEJADIAN = { judul: 'Kejadian', nilai: (baris: { n: number }) => baris.n };
const KOLOM_KEJADIAN = [KEJADIAN];
/**
 * The number of outages comes first and so ranks the zones; the hours without power are only shown
 * beside it.
 */
const KOLOM_ZONA = [
  KEJADIAN,
  {
    judul: 'Jam padam',
    // Stays in minutes as a number and becomes hours only as text: 90 is divided by 60 and shown
    // as one and a half, with one decimal.
    nilai: (baris: Gangguan['perZona'][number]) => baris.menit,
    teks: (menit: number) => fmtDesimal(menit / 60, 1),
  },
];
const namaKategori = ({ nama }: { nama: string }) => namaRapi(nama);
const namaIndikasi = ({ label }: { label: string }) => label;
/**
 * Where tidying leaves nothing of the label, the row still gets a name, so its outages don't stand
 * beside a blank.
 */
const namaCuaca = ({ label }: { label: string }) => namaRapi(label) || 'Tidak dicatat';

/**
 * The zone appears once: in the title if there is no segment, otherwise in the line below. Day and
 * time are both taken in WITA, eight hours ahead of UTC, so 20:05 UTC on 31 December reads as
 * 04.05 on 1 January. Parts without a value drop out of the joined text. An unknown duration is a
 * dash, since 0 would claim that the power was back at once.
 */
export function barisGangguan(satu: Gangguan['terbaru'][number], tahun: string): Omit<IsiBarisPadat, 'onPress'> {
  const { id, kategoriNama, segmen, zona, waktuKejadian, rincianSebab, indikasi, jumlahFoto } = satu;
  const menit = menitPadam(satu);
  const hari = hariWita(waktuKejadian);
  return {
    key: id,
    judul: gabungTeks(' · ', [namaRapi(kategoriNama), segmen ? namaRapi(segmen) : zona && namaZona(zona)]),
    keterangan: gabungTeks(' · ', [
      hari && `${tglPendek(hari, tahun)} ${jamWita(waktuKejadian).replace(':', '.')}`,
      namaRapi(rincianSebab),
      segmen && zona && namaZona(zona),
      bakukanIndikasi(indikasi).join(', '),
    ]),
    kanan: menit === null ? '—' : formatDurasi(menit),
    kananBawah: `${n(jumlahFoto)} foto`,
  };
}

/** The outages of the period: how many, why, where, and the latest of them. */
export function SeksiGangguan({ buku }: { buku: BukuPenyulang }) {
  const { gangguan } = buku;
  // A book without the block shows nothing, whereas a block with 0 outages still gets its figures
  // and the list's empty text.
  if (!gangguan) return null;
  const { total, totalMenit, menungguEviden, tanpaIndikasi, perKategori, perZona, perIndikasi, perCuaca } = gangguan;
  // An outage can carry several indications, so the counts in that table may add up to more than
  // the total. The title says so, unless some outages have none: that number then takes its place.
  const relay = tanpaIndikasi > 0 ? `${n(tanpaIndikasi)} belum diisi` : 'bisa lebih dari satu';
  return (
    <>
      <DeretStatistik
        sel={[
          { label: 'kejadian', nilai: n(total) },
          { label: 'jam padam', nilai: fmtDesimal(totalMenit / 60, 0) },
          { label: 'belum berfoto', nilai: n(menungguEviden) },
          { label: 'tanpa indikasi', nilai: n(tanpaIndikasi) },
        ]}
      />
      <GrafikBulanan
        buku={buku}
        judul="Gangguan per bulan"
        satuan="kejadian"
        warna={semantic.danger}
        nilai={(bulan) => bulan.gangguan}
      />
      <TabelBuku
        judul={`Penyebab gangguan · ${n(total)} kejadian`}
        label="Penyebab"
        isi={perKategori}
        nama={namaKategori}
        kolom={KOLOM_KEJADIAN}
      />
      <TabelBuku judul="Zona paling sering padam" label="Zona" isi={perZona} nama={namaBarisZona} kolom={KOLOM_ZONA} />
      <TabelBuku
        judul={`Indikasi relay · ${relay}`}
        label="Indikasi"
        isi={perIndikasi}
        nama={namaIndikasi}
        kolom={KOLOM_KEJADIAN}
      />
      <TabelBuku judul="Cuaca saat gangguan" label="Cuaca" isi={perCuaca} nama={namaCuaca} kolom={KOLOM_KEJADIAN} />
      <DaftarPadat
        judul="Gangguan terbaru"
        keterangan={
          menungguEviden > 0 ? `${n(menungguEviden)} dari ${n(total)} menunggu eviden` : `${n(total)} kejadian`
        }
        baris={gangguan.terbaru.map((satu) => ({
          ...barisGangguan(satu, tahunBuku(buku)),
          onPress: () => router.push({ pathname: '/gangguan/[id]', params: { id: satu.id } }),
        }))}
        kosong="Tidak ada gangguan pada periode ini."
      />
    </>
  );
}
