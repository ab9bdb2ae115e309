/*
 * Shows the maintenance reports as three totals, a table by module and, for more than one unit, a
 * table of units against modules. The totals come from all modules together, while each table row
 * or cell is worked out from the data of its own module. A module without data stays in both
 * tables with placeholders, so that a missing figure isn't read as zero.
 */
import { router } from 'expo-router';

import { KartuDetail } from '@/components/detail/KartuDetail';
import { denganPeriode, type PeriodeHitungan } from '@/shared/dashboard/periode-alamat';
import { useWarna } from '@/shared/ui/tema';
import { fmtAngka } from '@/shared/util/angka';

import { angkaAtauStrip, pct, TANPA_ANGKA, titel } from '../aturan/angka';
import { jumlahPemeliharaan, laporanUlp, statusLaporan, type ModulBerdata } from '../aturan/modul';
import type { UnitUlp } from '../rekaman';
import { teksPerhatian } from '../warna';
import { KisiKpi, Kpi } from './Kpi';
import { Tabel } from './Tabel';

/**
 * The order must match the cells built for each module below, since `Tabel` pairs titles and cells
 * by index. The length also sets how many placeholders a module without data gets.
 */
const KOLOM = ['Total', 'Setuju', 'Tunggu', 'Draf', 'Tolak'];

interface TabPemeliharaanProps {
  modul: readonly ModulBerdata[];
  /** What the reports were counted for. */
  periode: PeriodeHitungan;
  /** The units to compare, when there are several. */
  ulp?: readonly UnitUlp[];
}

/** The maintenance reports by module, and by unit and module, so that a unit which hasn't reported stands out. */
export function TabPemeliharaan({ modul, periode, ulp = [] }: TabPemeliharaanProps) {
  const palet = useWarna();
  const { teks, bahaya } = palet;
  // May be empty, hence the `?.` and the placeholders below. The waiting tile is highlighted only
  // for a count other than zero, not for a missing one.
  const jumlah = jumlahPemeliharaan(modul);
  return (
    <>
      <KisiKpi>
        <Kpi label="Laporan" nilai={angkaAtauStrip(jumlah?.total)} />
        <Kpi label="Disetujui" nilai={jumlah ? pct(jumlah.selesai, jumlah.total) : TANPA_ANGKA} />
        <Kpi label="Menunggu" nilai={angkaAtauStrip(jumlah?.menunggu)} nada={!!jumlah?.menunggu && 'perhatian'} />
      </KisiKpi>
      <KartuDetail judul="Per modul" keterangan={`${angkaAtauStrip(jumlah?.ditolak)} ditolak`}>
        <Tabel
          kolomPertama="Modul"
          kolom={KOLOM.map((judul) => ({ judul }))}
          baris={modul.map(({ modul: kunci, label, rute, data }) => {
            const s = data && statusLaporan(data);
            return {
              kunci,
              nama: label,
              // The counted period goes along in the address of the module's own screen.
              onPress: () => router.navigate(denganPeriode(rute, periode)),
              sel: s
                ? [
                    { teks: fmtAngka(s.total), warna: teks },
                    { teks: pct(s.selesai, s.total) },
                    { teks: fmtAngka(s.menunggu), warna: s.menunggu !== 0 && teksPerhatian(palet) },
                    { teks: fmtAngka(s.draft) },
                    { teks: fmtAngka(s.ditolak), warna: s.ditolak !== 0 && bahaya },
                  ]
                : KOLOM.map(() => ({ teks: TANPA_ANGKA })),
            };
          })}
        />
      </KartuDetail>
      {ulp.length > 1 && (
        <KartuDetail judul="ULP × modul" keterangan="merah = belum melapor">
          <Tabel
            kolomPertama="ULP"
            kolom={modul.map(({ pendek }) => ({ judul: pendek }))}
            baris={ulp.map(({ key, label }) => ({
              kunci: key,
              nama: titel(label),
              sel: modul.map(({ data }) => {
                // Without data nothing is known about the unit, so the cell is neither a zero nor
                // red.
                if (!data) return { teks: TANPA_ANGKA };
                const laporan = laporanUlp(data, key);
                // Red needs a zero here and reports elsewhere in the module: 0 of 12 is red, but
                // with a module total of 0 no unit stands out.
                return { teks: fmtAngka(laporan), warna: laporan === 0 && data.total > 0 && bahaya };
              }),
            }))}
          />
        </KartuDetail>
      )}
    </>
  );
}
