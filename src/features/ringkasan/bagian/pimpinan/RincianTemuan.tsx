/*
 * Lays out the findings of one period as a column of cards, from the status bar down to the load
 * of each team. `modeUlp` decides whether the comparison is between units or between feeders; both
 * kinds are brought to one row shape first, so a single table serves them. The cards for trend and
 * teams disappear when their lists are empty, while the others are always there.
 */
import { KartuDetail } from '@/components/detail/KartuDetail';
import { useWarna } from '@/shared/ui/tema';
import { fmtAngka, fmtDesimal } from '@/shared/util/angka';

import { MIN_SAMPEL_KECEPATAN, modeUlp, TANPA_ANGKA, terbuka, titel } from '../../aturan/angka';
import type { Kecepatan, RingkasanTemuan } from '../../rekaman';
import { WARNA_BATANG } from '../../warna';
import { BarisAngka } from '../Baris';
import { BatangBerlegenda } from '../Batang';
import { Tabel } from '../Tabel';
import { GrafikTren } from './GrafikTren';

/**
 * Applied after sorting, so the rows cut off are those with the fewest open findings.
 */
const MAKS_BARIS = 15;

/**
 * A role that isn't listed here is shown by its raw key.
 */
const LABEL_PERAN = new Map([
  ['HAR_ROW', 'HAR ROW'],
  ['HAR_KONSTRUKSI', 'HAR Konstruksi'],
  ['YANTEK', 'YANTEK'],
  ['LAINNYA', 'Tanpa tim'],
]);

/**
 * A median of too few cases says little, so it is shown only from `MIN_SAMPEL_KECEPATAN` cases on.
 * The card's caption names the same limit.
 */
const teksKecepatan = ({ median, n }: Kecepatan) =>
  median === null || n < MIN_SAMPEL_KECEPATAN ? TANPA_ANGKA : `${fmtDesimal(median, 1)} hr`;

function barisPembanding(temuan: RingkasanTemuan) {
  // Both branches add the same `kunci`, `nama`, `buka` and `umur`. A unit's open count is computed
  // and its age is an average; a feeder brings its own open count and a median age. The feeder key
  // includes the unit, so equal feeder names in two units stay apart.
  const baris = modeUlp(temuan)
    ? temuan.perUlp.map((satu) => ({
        ...satu,
        kunci: satu.ulpKey,
        nama: satu.ulp,
        buka: terbuka(satu),
        umur: satu.umurRata,
      }))
    : temuan.perPenyulang.map((satu) => ({
        ...satu,
        kunci: `${satu.ulpKey}|${satu.penyulang}`,
        nama: satu.penyulang,
        buka: satu.terbuka,
        umur: satu.umurTengah,
      }));
  // Sorting in place is fine here, because `map` has made a new array and `temuan` stays
  // untouched.
  return baris.sort((a, b) => b.buka - a.buka).slice(0, MAKS_BARIS);
}

interface RincianTemuanProps {
  temuan: RingkasanTemuan;
  /** A row of the comparison is tapped. */
  onBuka: () => void;
}

/** How the findings of a period stand: by status, unit or feeder, age, month, speed and team. */
export function RincianTemuan({ temuan, onBuka }: RincianTemuanProps) {
  const { teks, bahaya, slate } = useWarna();
  const { status, umur, tren, kecepatan, perPeran } = temuan;
  // The same test as in `barisPembanding`, so the titles agree with the rows.
  const antarUlp = modeUlp(temuan);
  // Cancelled findings are taken off the total in the first caption. In the comparison, "Belum"
  // turns red from 80% of the open ones: 8 of 10 is red, 7 of 10 isn't, and `buka > 0` keeps out a
  // division by zero. The age is tested before rounding, so 90.4 days reads "90h" and is red.
  // `onBuka` isn't told which row was tapped.
  return (
    <>
      <KartuDetail judul="Status temuan" keterangan={`${fmtAngka(status.total - status.batal)} masuk`}>
        <BatangBerlegenda
          bagian={[
            { label: 'Belum', nilai: status.belum, warna: WARNA_BATANG.kuning },
            { label: 'Ditugaskan', nilai: status.ditugaskan, warna: WARNA_BATANG.utama },
            { label: 'Menunggu', nilai: status.menunggu, warna: WARNA_BATANG.menunggu },
            { label: 'Selesai', nilai: status.selesai, warna: WARNA_BATANG.selesai },
          ]}
        />
      </KartuDetail>
      <KartuDetail judul={antarUlp ? 'Perbandingan ULP' : 'Penyulang terbanyak'} keterangan="urut terbuka">
        <Tabel
          kolomPertama={antarUlp ? 'ULP' : 'Penyulang'}
          kolom={['Buka', 'Belum', 'Tugas', 'Sls', 'Umur'].map((judul) => ({ judul }))}
          baris={barisPembanding(temuan).map(({ kunci, nama, buka, belum, ditugaskan, selesai, umur: hari }) => ({
            kunci,
            nama: titel(nama),
            onPress: onBuka,
            sel: [
              { teks: fmtAngka(buka), warna: teks },
              { teks: fmtAngka(belum), warna: buka > 0 && belum / buka >= 0.8 && bahaya },
              { teks: fmtAngka(ditugaskan) },
              { teks: fmtAngka(selesai) },
              {
                teks: hari === null ? TANPA_ANGKA : `${fmtAngka(Math.round(hari))}h`,
                warna: hari !== null && hari > 90 && bahaya,
              },
            ],
          }))}
        />
      </KartuDetail>
      <KartuDetail judul="Umur temuan terbuka">
        <BatangBerlegenda
          bagian={[
            { label: '< 7 hari', nilai: umur.lt7, warna: slate[300] },
            { label: '7–30 hari', nilai: umur.d7_30, warna: WARNA_BATANG.muda },
            { label: '31–90 hari', nilai: umur.d31_90, warna: WARNA_BATANG.kuning },
            { label: '> 90 hari', nilai: umur.gt90, warna: WARNA_BATANG.bahaya },
          ]}
        />
      </KartuDetail>
      {tren.length > 0 && (
        <KartuDetail judul="Masuk vs selesai" keterangan="biru masuk · hijau selesai">
          <GrafikTren tren={tren} />
        </KartuDetail>
      )}
      <KartuDetail judul="Kecepatan" keterangan={`median · — bila sampel < ${MIN_SAMPEL_KECEPATAN}`}>
        <BarisAngka label="Sampai ditugaskan" nilai={teksKecepatan(kecepatan.tugas)} />
        <BarisAngka label="Sampai dikerjakan" nilai={teksKecepatan(kecepatan.kerja)} />
        <BarisAngka label="Sampai disetujui" nilai={teksKecepatan(kecepatan.setuju)} />
      </KartuDetail>
      {perPeran.length > 0 && (
        <KartuDetail judul="Beban pelaksana">
          <Tabel
            kolomPertama="Tim"
            kolom={[{ judul: 'Aktif' }, { judul: 'Tunggu', lebar: 44 }, { judul: 'Selesai', lebar: 44 }]}
            baris={perPeran.map(({ peran, ditugaskan, menunggu, selesai }) => ({
              kunci: peran,
              nama: LABEL_PERAN.get(peran) ?? peran,
              sel: [ditugaskan, menunggu, selesai].map((nilai) => ({ teks: fmtAngka(nilai) })),
            }))}
          />
        </KartuDetail>
      )}
    </>
  );
}
