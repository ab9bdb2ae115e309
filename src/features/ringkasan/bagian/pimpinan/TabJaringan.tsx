import { router } from 'expo-router';
import { useMemo } from 'react';

import { KartuDetail } from '@/components/detail/KartuDetail';
import { canAccessModule, type Role } from '@/shared/auth/roles';
import { denganPeriode, type PeriodeHitungan } from '@/shared/dashboard/periode-alamat';
import { fmtAngka } from '@/shared/util/angka';
import { BULAN_PENDEK, toInstant } from '@/shared/util/wita';

import { TANPA_ANGKA, titel } from '../../aturan/angka';
import { ringkasGangguan, type RingkasanGangguan } from '../../aturan/gangguan';
import type { DataRingkasan } from '../../aturan/perhatian';
import { WARNA_BATANG } from '../../warna';
import { TautanModul } from '../Baris';
import { BarisBatang, DeretBatang } from '../Batang';
import { KisiKpi, Kpi } from '../Kpi';
import { Tabel } from '../Tabel';

const TAUTAN = [
  { judul: 'Gangguan Penyulang', izin: 'gangguan', rute: '/gangguan' },
  { judul: 'Inspeksi Tier 1', izin: 'inspeksi-rutin', rute: '/inspeksi-rutin' },
  { judul: 'Inspeksi Tier 2', izin: 'inspeksi-tier-2', rute: '/inspeksi-tier-2' },
  { judul: 'KMS ROW', izin: 'kms-row', rute: '/kms-row' },
] as const;

interface TabJaringanProps {
  data: DataRingkasan;
  periode: PeriodeHitungan;
  ulp: string | undefined;
  role: Role;
}

/** The outages of the period, and the ways to the modules of the network. */
export function TabJaringan({ data: { gangguan }, periode, ulp, role }: TabJaringanProps) {
  const ringkas = useMemo(() => gangguan && ringkasGangguan(gangguan, ulp), [gangguan, ulp]);
  return (
    <>
      {ringkas && <Gangguan {...ringkas} />}
      <KartuDetail>
        {TAUTAN.filter(({ izin }) => canAccessModule(role, izin)).map(({ judul, rute }) => (
          <TautanModul key={rute} judul={judul} onPress={() => router.navigate(denganPeriode(rute, periode))} />
        ))}
      </KartuDetail>
    </>
  );
}

/** "5 Mar" on the phone's calendar. */
function hariKejadian(waktu: string): string {
  const tanggal = toInstant(waktu);
  const bulan = BULAN_PENDEK[tanggal.getMonth()];
  return bulan ? `${tanggal.getDate()} ${bulan}` : TANPA_ANGKA;
}

function Gangguan({ kejadian, penyulangTerdampak, berulang, perSebab }: RingkasanGangguan) {
  return (
    <>
      <KisiKpi>
        <Kpi label="Kejadian" nilai={fmtAngka(kejadian.length)} />
        <Kpi label="Penyulang" nilai={fmtAngka(penyulangTerdampak)} />
        <Kpi label="Trip berulang" nilai={fmtAngka(berulang.length)} nada={berulang.length > 0 && 'perhatian'} />
      </KisiKpi>
      {perSebab.length > 0 && (
        <KartuDetail judul="Penyebab terbanyak">
          <DeretBatang kelompok={perSebab.slice(0, 6)} />
        </KartuDetail>
      )}
      {berulang.length > 0 && (
        <KartuDetail judul="Penyulang trip berulang">
          {berulang.slice(0, 8).map(({ label, n }) => (
            <BarisBatang
              key={label}
              label={titel(label)}
              nilai={n}
              maks={berulang[0]!.n}
              warna={WARNA_BATANG.kuning}
              teks={`${fmtAngka(n)}×`}
            />
          ))}
        </KartuDetail>
      )}
      {kejadian.length > 0 && (
        <KartuDetail judul="Kejadian terbaru">
          <Tabel
            kolomPertama="Penyulang"
            kolom={[
              { judul: 'Sebab', lebar: 130 },
              { judul: 'Tanggal', lebar: 58 },
            ]}
            baris={kejadian.slice(0, 6).map(({ id, penyulang, kategoriNama, waktuKejadian }) => ({
              kunci: id,
              nama: titel(penyulang),
              sel: [{ teks: kategoriNama }, { teks: hariKejadian(waktuKejadian) }],
            }))}
          />
        </KartuDetail>
      )}
    </>
  );
}
