import { useMemo } from 'react';

import { useKendaliLayar } from '@/components/daftar/konteks-layar';
import type { Segar } from '@/components/daftar/segar';
import { TAB_REKAP } from '@/components/daftar/TabBar';
import type { BarisSebaran } from '@/components/dasbor/BarisTabel';
import { ChipSaringAktif } from '@/components/dasbor/ChipSaringAktif';
import { DashboardSkeleton } from '@/components/dasbor/DashboardSkeleton';
import { DeretStatistik } from '@/components/dasbor/DeretStatistik';
import { GrafikBatang } from '@/components/dasbor/GrafikBatang';
import { GulirDasbor } from '@/components/dasbor/GulirDasbor';
import { PanelRingkas } from '@/components/dasbor/PanelRingkas';
import { pilihanTab } from '@/components/dasbor/Sebaran';
import { TabelSebaran } from '@/components/dasbor/TabelSebaran';
import { useDasbor } from '@/components/dasbor/use-dasbor';
import { CatatanSumber } from '@/features/aset-jtm/bagian/daftar/CatatanSumber';
import type { useAsetJtmLines } from '@/features/aset-jtm/data/lines';
import { kmDariMeter } from '@/features/aset-jtm/format';
import { WARNA_PERHATIAN } from '@/features/aset-jtm/warna';
import { fmtAngka } from '@/shared/util/angka';

import { porsi, ringkasPenyulang } from '../../aturan';
import {
  DIMENSI_PENYULANG,
  KELOMPOK_PEMETAAN,
  sebaranPenyulang,
  segmenPerUlp,
  type BarisPenyulang,
} from '../../daftar';
import { JtmTakTersedia } from './JtmTakTersedia';
import { KosongPenyulang } from './KosongPenyulang';

const KARTU_BELUM = [
  { key: 'belum:segmen', label: 'Segmen belum dipetakan' },
  { key: 'belum:penyulang', label: 'Penyulang belum lengkap' },
].map((kartu) => ({ ...kartu, warna: WARNA_PERHATIAN, keterangan: 'Ketuk untuk melihat daftarnya' }));

const GOLONGAN = { kelompok: KELOMPOK_PEMETAAN, sebutan: 'Pemetaan' };
const KOLOM = ['Segmen', 'Dipetakan', '%'];

const selTabel = ({ nilai: [segmen = 0, terpetakan = 0] }: BarisSebaran) => [
  fmtAngka(segmen),
  fmtAngka(terpetakan),
  porsi(terpetakan, segmen),
];

interface DasborPenyulangProps {
  rows: readonly BarisPenyulang[];
  memuat: boolean;
  gagal: boolean;
  segar: Segar;
  jtm: ReturnType<typeof useAsetJtmLines>;
  /** Is called before a tap on a card opens the recap, so that it lists only feeders that aren't drawn in full. */
  onLihatBelum: () => void;
}

/** The tab "Dashboard" of the feeders. A tap on a figure, bar or row filters the other blocks. */
export function DasborPenyulang({ rows, memuat, gagal, segar, jtm, onLihatBelum }: DasborPenyulangProps) {
  if (rows.length === 0) {
    return (
      <GulirDasbor segar={memuat ? undefined : segar}>
        {memuat ? <DashboardSkeleton /> : <KosongPenyulang gagal={gagal} />}
      </GulirDasbor>
    );
  }
  return (
    <GulirDasbor segar={segar}>
      <Isi rows={rows} jtm={jtm} onLihatBelum={onLihatBelum} />
      <CatatanSumber disimpan={jtm.disimpan} objek="Aset JTM" />
    </GulirDasbor>
  );
}

function Isi({ rows, jtm, onLihatBelum }: Pick<DasborPenyulangProps, 'rows' | 'jtm' | 'onLihatBelum'>) {
  const kendali = useKendaliLayar();
  const d = useDasbor(rows, DIMENSI_PENYULANG, GOLONGAN);
  const seluruh = useMemo(() => ringkasPenyulang(rows.map(({ p }) => p)), [rows]);
  const total = useMemo(() => ringkasPenyulang(d.tersaring.map(({ p }) => p)), [d.tersaring]);
  const banyakUlp = useMemo(() => new Set(rows.map(({ ulp }) => ulp)).size > 1, [rows]);
  const { perUlp, perPenyulang } = useMemo(
    () => ({
      perUlp: banyakUlp ? segmenPerUlp(d.kecuali('ulp')) : [],
      perPenyulang: sebaranPenyulang(d.kecuali('penyulang'), { banyakUlp }),
    }),
    [d, banyakUlp],
  );

  function pilih(key: string): void {
    if (!KARTU_BELUM.some((kartu) => kartu.key === key)) return d.panel.onPilih(key);
    onLihatBelum();
    kendali?.pindahTab(TAB_REKAP.key);
  }

  return (
    <>
      <PanelRingkas
        {...d.panel}
        kpi={[
          { label: 'Penyulang', nilai: fmtAngka(total.penyulang), onPress: d.reset },
          { label: 'Segmen', nilai: fmtAngka(total.segmen) },
          { label: 'JTM km', nilai: kmDariMeter(total.panjangMeter) },
        ]}
        kartu={KARTU_BELUM}
        jumlahKartu={[seluruh.belumSegmen, seluruh.belumPenyulang]}
        onPilih={pilih}
      />
      <ChipSaringAktif {...d.chips} />
      <JtmTakTersedia jtm={jtm} />
      <DeretStatistik
        sel={[
          { label: 'Zona', nilai: fmtAngka(total.zona) },
          { label: 'Dipetakan', nilai: fmtAngka(total.terpetakan) },
          { label: 'Porsi', nilai: porsi(total.terpetakan, total.segmen) },
          { label: 'Tiang', nilai: fmtAngka(total.jumlahTiang) },
        ]}
      />
      <GrafikBatang
        judul="Segmen per penyulang"
        satuan="segmen"
        legendaIsi={['Dipetakan', 'Belum dipetakan']}
        data={perPenyulang.map(({ label, nilai: [segmen = 0, isi] }) => ({ kunci: label, nilai: segmen, isi }))}
        aktif={d.pilihan('penyulang')}
        onPilih={(nama) => d.alih('penyulang', nama)}
      />
      <TabelSebaran
        dimensi={[
          { ...pilihanTab(d, 'ulp'), label: 'ULP', baris: perUlp },
          { ...pilihanTab(d, 'penyulang'), label: 'Penyulang', baris: perPenyulang },
        ].filter(({ baris }) => baris.length > 0)}
        kolom={KOLOM}
        sel={selTabel}
        lebarKolom={54}
      />
    </>
  );
}
