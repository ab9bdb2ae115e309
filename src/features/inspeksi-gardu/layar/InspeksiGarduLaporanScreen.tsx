import { CreateFAB } from '@/components/daftar/CreateFAB';
import { LayarDaftar } from '@/components/daftar/LayarDaftar';
import { TombolSegarkan } from '@/components/daftar/segar';
import { TAB_DASHBOARD, TAB_REKAP } from '@/components/daftar/TabBar';
import { usePeriode } from '@/components/daftar/use-periode';
import { useDasbor } from '@/components/dasbor/use-dasbor';
import { useUlpScope } from '@/shared/dashboard/use-ulp-scope';
import { fmtAngka } from '@/shared/util/angka';
import { gabungTeks } from '@/shared/util/teks';

import { alamatCatat } from '../alamat';
import { TabDashboard } from '../bagian/daftar/TabDashboard';
import { TabRekap } from '../bagian/daftar/TabRekap';
import { aktif, DIMENSI_INSPEKSI } from '../daftar';
import { useDaftarLaporanGardu, type DaftarInspeksi } from '../data/daftar';
import { judulModul, type Tier } from '../rekaman';

function ringkas({ rows, antre, total }: DaftarInspeksi): string | undefined {
  // Without an answer or a copy nobody knows how many there are.
  const diketahui = total !== null || rows.length > 0;
  const bagian = gabungTeks(' · ', [
    diketahui && `${fmtAngka(rows.filter(aktif).length)} laporan`,
    antre > 0 && `${antre} menunggu kirim`,
    total !== null && total > rows.length && `${fmtAngka(rows.length)} dari ${fmtAngka(total)} ditampilkan`,
  ]);
  return bagian || undefined;
}

/** The inspections of one tier, as a dashboard and day by day. One filter narrows both. */
export function InspeksiGarduLaporanScreen({ tier }: { tier: Tier }) {
  const periode = usePeriode('BULAN_INI');
  const daftar = useDaftarLaporanGardu(tier, periode.rentang);
  const { isUp3Level: tingkatUp3 } = useUlpScope();
  const d = useDasbor(daftar.rows, DIMENSI_INSPEKSI[tingkatUp3 ? 'up3' : 'ulp']);
  const bersama = { tier, daftar, d };
  return (
    <LayarDaftar
      header={{ judul: judulModul(tier), subjudul: ringkas(daftar), aksi: <TombolSegarkan segar={daftar.segar} /> }}
      periode={periode}
      tab={[
        { ...TAB_DASHBOARD, isi: <TabDashboard {...bersama} periode={periode} tingkatUp3={tingkatUp3} /> },
        { ...TAB_REKAP, label: 'Rekap', isi: <TabRekap {...bersama} periode={periode.label} /> },
      ]}
      fab={(menyusut) => (
        <CreateFAB
          moduleKey="inspeksi-gardu-laporan"
          label="Catat inspeksi"
          ringkas={menyusut}
          href={alamatCatat(tier)}
        />
      )}
    />
  );
}
