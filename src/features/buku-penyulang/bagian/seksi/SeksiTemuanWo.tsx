/*
 * Shows the open findings of a feeder as figures, a list of the oldest and a table per segment,
 * followed by the running work orders. Two row builders turn a record into list texts; barisTemuan
 * also sets the tap, while for barisWo the component adds it. Findings are part of the book in
 * each case, but work orders may be null for a role without access, and the list then stays and
 * says so.
 */
import { router } from 'expo-router';

import { DeretStatistik } from '@/components/dasbor/DeretStatistik';
import { labelStatusTemuan } from '@/features/temuan/status';
import { jenisWo } from '@/features/work-order/jenis';
import { labelStatusWo } from '@/features/work-order/status';
import { fmtAngka } from '@/shared/util/angka';
import { namaRapi } from '@/shared/util/nama-rapi';
import { gabungTeks } from '@/shared/util/teks';

import { tahunBuku, tglPendek } from '../../format';
import type { BukuPenyulang } from '../../rekaman';
import { DaftarPadat, type IsiBarisPadat } from '../Padat';
import { TabelBuku } from './TabelBuku';

type Wo = NonNullable<BukuPenyulang['workOrder']>['terbaru'][number];

const n = fmtAngka;
/**
 * As the only column it also ranks the segments, the most open findings first.
 */
const KOLOM_TERBUKA = [{ judul: 'Terbuka', nilai: (baris: { n: number }) => baris.n }];
/**
 * Findings without a segment form a row of their own, which needs a name.
 */
const namaSegmen = ({ segmen }: { segmen: string | null }) => namaRapi(segmen) || 'Tanpa segmen';

function barisTemuan(satu: BukuPenyulang['temuan']['tertua'][number], tahun: string): IsiBarisPadat {
  const { id, idLaporan, status, segmen, item, jumlahItem, umurHari, tanggal } = satu;
  // Only the first item is named and the others are counted: ISOLATOR with 3 items reads "Isolator
  // +2". If no item is named, the count is dropped along with it.
  const lain = jumlahItem > 1 ? ` +${jumlahItem - 1}` : '';
  return {
    key: id,
    judul: idLaporan,
    keterangan: gabungTeks(' · ', [labelStatusTemuan(status), namaRapi(segmen), item && namaRapi(item) + lain]),
    kanan: umurHari === null ? '—' : `${n(umurHari)} hr`,
    kananBawah: tglPendek(tanggal, tahun),
    onPress: () => router.push({ pathname: '/temuan/[id]', params: { id } }),
  };
}

/** A work order that is due today isn't late yet. */
export function barisWo(satu: Wo, hariIni: string, tahun: string): Omit<IsiBarisPadat, 'onPress'> {
  // The deadline is cut to its first ten characters and compared with today as text, which works
  // because both are written year, month, day: 2024-06-14 is before 2024-06-15. A substation code
  // is preferred to the segment, and a module that jenisWo doesn't know shows its own tidied name.
  const { id, kode, modul, kodeGardu, segmen, status, tenggat } = satu;
  return {
    key: id,
    judul: kode,
    keterangan: gabungTeks(' · ', [
      jenisWo(modul)?.labelPendek ?? namaRapi(modul),
      kodeGardu || namaRapi(segmen),
      !!tenggat && tenggat.slice(0, 10) < hariIni && 'lewat tenggat',
    ]),
    kanan: labelStatusWo(status),
    kananBawah: tenggat ? `tenggat ${tglPendek(tenggat, tahun)}` : undefined,
  };
}

/** What was found on the feeder and is still open, and the work that is under way. */
export function SeksiTemuanWo({ buku }: { buku: BukuPenyulang }) {
  // Today comes from the book and not from the device, so the late marks in the rows rest on the
  // same day as the rest of the book.
  const { temuan, workOrder, hariIni } = buku;
  const { terbuka, vegetasi, perSegmen, jumlahSegmenBertemuan } = temuan;
  const tahun = tahunBuku(buku);
  // The table may hold only the top segments. If 10 are listed out of 14, the title adds "10
  // teratas dari 14"; if the numbers are equal, it adds nothing.
  const teratas =
    jumlahSegmenBertemuan > perSegmen.length
      ? ` · ${n(perSegmen.length)} teratas dari ${n(jumlahSegmenBertemuan)}`
      : '';
  // Is null without access and false if nothing is late. Both drop out when the heading is joined.
  const terlambat = workOrder && workOrder.terlambat > 0 && `${n(workOrder.terlambat)} lewat tenggat`;
  return (
    <>
      <DeretStatistik
        sel={[
          { label: 'terbuka', nilai: n(terbuka) },
          { label: 'vegetasi', nilai: n(vegetasi) },
          { label: 'dicatat', nilai: n(temuan.dicatatPeriode) },
          { label: 'selesai', nilai: n(temuan.selesaiPeriode) },
        ]}
      />
      <DaftarPadat
        judul="Temuan terbuka tertua"
        keterangan={`${n(terbuka)} terbuka · ${n(vegetasi)} vegetasi`}
        baris={temuan.tertua.map((satu) => barisTemuan(satu, tahun))}
        kosong="Tidak ada temuan terbuka."
      />
      <TabelBuku
        judul={`Temuan terbuka per segmen${teratas}`}
        label="Segmen"
        isi={perSegmen}
        nama={namaSegmen}
        kolom={KOLOM_TERBUKA}
        lebarKolom={56}
      />
      <DaftarPadat
        judul="Work Order berjalan"
        keterangan={workOrder ? gabungTeks(' · ', [`${n(workOrder.berjalan)} berjalan`, terlambat]) : 'tanpa akses'}
        baris={(workOrder?.terbaru ?? []).map((satu) => ({
          ...barisWo(satu, hariIni, tahun),
          onPress: () => router.push({ pathname: '/work-order/[id]', params: { id: satu.id } }),
        }))}
        kosong={workOrder ? 'Tidak ada WO berjalan.' : 'Peran Anda tidak membuka Work Order.'}
      />
    </>
  );
}
